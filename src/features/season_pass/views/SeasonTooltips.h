#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "features/season_pass/SeasonData.h"
#include "ui/tooltips/UGUITooltip.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

// What one of the season's boosts does, and how far it can grow.
class Component_UGUI_BoostInfoTooltip final : public UGUITooltip {
    COMPONENT(Component_UGUI_BoostInfoTooltip, UGUITooltip)
public:
    engine::Ref<engine::Label> LabelBoostName, LabelDescription, LabelBoost;
    std::vector<engine::Ref<engine::Label>> LabelBoostPercent; // along the bar
    engine::Ref<engine::Slider> ProgressBar;
    engine::Ref<engine::Object> ContentGoldPassInactive;
    FIELDS(Component_UGUI_BoostInfoTooltip, LabelBoostName, LabelDescription, LabelBoost, LabelBoostPercent,
           ProgressBar, ContentGoldPassInactive)

    void OnClickGoldPass();
    METHODS(Component_UGUI_BoostInfoTooltip, OnClickGoldPass)

    // The same one again hides it.
    void Show(SeasonQuestRewardType boost, float x, float y, RectTransformPresets alignment);

private:
    std::optional<SeasonQuestRewardType> m_shown;
};

// A reward of the season that can't be claimed now.
class Component_UGUI_ItemRewardTooltip final : public UGUITooltip {
    COMPONENT(Component_UGUI_ItemRewardTooltip, UGUITooltip)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Label> LabelTitle, LabelDescription, LabelLevel;
    engine::Ref<engine::Object> ContainerRequiresGoldPass;
    FIELDS(Component_UGUI_ItemRewardTooltip, Icon, LabelTitle, LabelDescription, LabelLevel,
           ContainerRequiresGoldPass)

    void Show(const SeasonQuestRewardData& reward, bool isGold, int boostBefore);
};

} // namespace game
