/*
 * Declares two popups about the den's chest and the card that pictures one of its two versions.
 * The reward popup is made from a definition that carries the level and the chest's object on the
 * board. Fill receives that definition, and both open buttons end in one private Open with a flag
 * for the premium version. The button handlers take no arguments, so the popup has its own fields
 * for the chest and its level.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class DrawnObject;
class TimeLeft;

void ShowClaimedDenChest(int level); // where it is now

// How the chest works.
class Modal_DenChestInfo : public UGUI_UpgradedModalDialog {
    COMPONENT(Modal_DenChestInfo, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> InfoText;
    engine::Ref<TimeLeft> Time;
    FIELDS(Modal_DenChestInfo, InfoText, Time)

    void Event_Button_Close() { Hide(); }
    METHODS(Modal_DenChestInfo, Event_Button_Close)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

// A chest in the camp was tapped: it can be opened as it is, or with twice as much in it for gems.
struct DenChestRewardDefinition : ModalDialogDefinition {
    DenChestRewardDefinition(int level, DrawnObject& chest);
    int DenChestLevel;
    engine::Ref<DrawnObject> OwnerChestObject;
};
class Modal_DenChestReward : public ModalView<DenChestRewardDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_DenChestReward, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Object> Normal, Premium;
    engine::Ref<engine::Label> Price;
    FIELDS(Modal_DenChestReward, Normal, Premium, Price)

    void OnOpenNormal() { Open(false); }
    void OnOpenPremium() { Open(true); }
    void OnClose() { Hide(); }
    METHODS(Modal_DenChestReward, OnOpenNormal, OnOpenPremium, OnClose)

protected:
    void Fill(const DenChestRewardDefinition& definition) override;
    void OnClosed() override;

private:
    void Open(bool isPremium);

    engine::Ref<DrawnObject> m_chest;
    // Levels count from 1. DenChestRewardSystem has no contents for 0, so a chest can't be opened
    // with this initial value.
    int m_level = 0;
};

// One of the two.
class DenChestCard : public engine::Component {
    COMPONENT(DenChestCard, engine::Component)
public:
    engine::Ref<engine::Picture> Chest;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Reward;
    engine::Ref<engine::Label> RewardName, RewardCount, Eggs, Items;
    FIELDS(DenChestCard, Chest, Reward, RewardName, RewardCount, Eggs, Items)

    void Show(int level, bool isPremium);
};

} // namespace game
