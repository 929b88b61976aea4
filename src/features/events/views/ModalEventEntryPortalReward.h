#pragma once

#include "engine/object/Component.h"
#include "features/events/EventPrizes.h"
#include "ui/tooltips/UGUITooltip.h"

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct PrizeMarks {
    bool isClaimed = false;
    bool isNext = false;   // or the spinning light rests on it
    bool isBetter = false; // than the one that the player gets now
};

// One prize in a row. Without a kind it stands for those of the player's den.
class ModalEventEntryPortalReward : public engine::Component {
    COMPONENT(ModalEventEntryPortalReward, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardImage;
    engine::Ref<engine::Label> CounterText;
    engine::Ref<engine::Object> ClaimedMarker, UpgradeMarker, CurrentLight, DenMark;
    FIELDS(ModalEventEntryPortalReward, RewardImage, CounterText, ClaimedMarker, UpgradeMarker, CurrentLight,
           DenMark)

    void ShowInfoForItem();
    METHODS(ModalEventEntryPortalReward, ShowInfoForItem)

    void SetData(const EventPrizes::Reward& reward, PrizeMarks marks = {});

private:
    EventPrizes::Reward m_reward;
};

// What a prize is.
class ModalEventEntryPortalRewardPopup final : public UGUITooltip {
    COMPONENT(ModalEventEntryPortalRewardPopup, UGUITooltip)
public:
    engine::Ref<engine::Label> LabelPrefabName, LabelRarity, LabelDescription;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardImage;
    FIELDS(ModalEventEntryPortalRewardPopup, LabelPrefabName, LabelRarity, LabelDescription, RewardImage)

    void Show(const EventPrizes::Reward& reward, engine::Vec2 place); // at a point of the UI's world
};

} // namespace game
