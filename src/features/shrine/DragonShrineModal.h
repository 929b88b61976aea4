/*
 * Declares the shrine's window, the slot for one gift in its list and the tooltip that explains a
 * gift. The window is shown for a DragonShrineDefinition, whose flag picks the view it opens in
 * and follows the view while it is open. Its slots are filled by the window, and a press on a slot
 * hands the gift it keeps to the tooltip.
 */
#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "features/shrine/DragonShrineManager.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/tooltips/UGUITooltip.h"

namespace game {

// Declared and not included, as only references to them are held here; the source file includes
// what it needs to call them.
class Component_NGUI_DragonPowerUnlockMeter;
class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

struct DragonShrineDefinition : ModalDialogDefinition {
    DragonShrineDefinition() : ModalDialogDefinition("ModalDragonShrine") { CloseWithExternalTap = false; }

    bool IsPreview = false; // of what it gives when it has grown
};

// The shrine's track with its gifts, its chest, and what it would give if it grew.
class DragonShrineModal : public ModalView<DragonShrineDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(DragonShrineModal, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> InfoText, GemsCostText;
    engine::Ref<engine::Slider> EventPointsProgressBar; // wishes
    engine::Ref<engine::Label> EventPointsText;
    engine::Ref<TimeLeft> Timer; // of a full track
    engine::Ref<Component_NGUI_DragonPowerUnlockMeter> DragonPower;
    engine::Ref<engine::ListView> RewardList;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Chest;
    engine::Ref<engine::StateSwitch> View; // "Current", "Preview"
    engine::Ref<engine::Button> PayGems, Upgrade, Confirm;
    FIELDS(DragonShrineModal, InfoText, GemsCostText, EventPointsProgressBar, EventPointsText, Timer,
           DragonPower, RewardList, Chest, View, PayGems, Upgrade, Confirm)

    void PayGemsIsPressed();
    // Changes nothing in the shrine; the upgrade itself waits for OnConfirmUpgradePressed.
    void OnUpgradePressed() { ShowView(true); }
    void OnCancelUpgradePressed() { ShowView(false); }
    void OnConfirmUpgradePressed();
    void OnClose() { Hide(); }
    METHODS(DragonShrineModal, PayGemsIsPressed, OnUpgradePressed, OnCancelUpgradePressed,
            OnConfirmUpgradePressed, OnClose)

protected:
    void Fill(const DragonShrineDefinition& definition) override;

private:
    void ShowView(bool isPreview);
    // Reached gifts below seenLevel are drawn quietly, those from it on with a burst and a flight.
    // It also sets the hint and the upgrade buttons, which depend on the view.
    void ShowRewards(bool isPreview, int seenLevel);
    // Covers the bar, its text, the timer, the pay button and the chest, but not the gifts. Call
    // it when the shrine's state has changed, not for a mere change of view.
    void ShowProgress();
    void ShowWishes(const DragonShrineManager::RewardProgress& progress);
};

// One gift of the track.
class DragonShrineRewardSlot : public engine::Component {
    COMPONENT(DragonShrineRewardSlot, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardIcon;
    engine::Ref<engine::Label> RewardAmountText;
    engine::Ref<engine::Object> RewardUpgradeIcon, Next, Reached;
    FIELDS(DragonShrineRewardSlot, RewardIcon, RewardAmountText, RewardUpgradeIcon, Next, Reached)

    void SetData(const SaveData_RewardCount& reward, bool isBetter, bool isReached, bool isNext);

    void ShowInfoForItem();
    METHODS(DragonShrineRewardSlot, ShowInfoForItem)

private:
    // A copy of what SetData got last, so the tooltip tells of the gift shown in this slot, be it
    // from the current list or the preview.
    SaveData_RewardCount m_reward;
};

// What a gift is.
class DragonShrineRewardPopup : public UGUITooltip {
    COMPONENT(DragonShrineRewardPopup, UGUITooltip)
public:
    engine::Ref<engine::Label> LabelName, LabelRarity, LabelDescription;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardImage;
    FIELDS(DragonShrineRewardPopup, LabelName, LabelRarity, LabelDescription, RewardImage)

    void Show(const SaveData_RewardCount& reward, const engine::Vec2& position);
};

} // namespace game
