#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/beacons/BeaconMissionManager.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct BeaconUpgradeDefinition : ModalDialogDefinition {
    explicit BeaconUpgradeDefinition(FeatureBeaconType type);

    FeatureBeaconType Type;
};

// A beacon's mission, and what the beacon needs to grow.
class Modal_BeaconUpgrade : public ModalView<BeaconUpgradeDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_BeaconUpgrade, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> Subtitle, LevelLabel, RewardCount, SkipLabel, MissionProgressLabel,
        DPProgressLabel;
    engine::Ref<engine::ListView> Tasks;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardIcon;
    engine::Ref<engine::StateSwitch> Ways; // "Claim", or "Skip"
    engine::Ref<engine::Picture> BeaconPicture;
    engine::Ref<engine::Slider> MissionProgress, DPProgress;
    engine::Ref<engine::StateSwitch> Growth; // "Grows", or "Highest"
    engine::Ref<engine::Button> UpgradeButton;
    engine::Ref<engine::Object> PortalButton;
    FIELDS(Modal_BeaconUpgrade, Subtitle, LevelLabel, RewardCount, SkipLabel, MissionProgressLabel,
           DPProgressLabel, Tasks, RewardIcon, Ways, BeaconPicture, MissionProgress, DPProgress, Growth,
           UpgradeButton, PortalButton)

    void OnComplete();
    void OnSkip();
    void OnUpgrade();
    void OnInfo();
    void OnEventRewards();
    void OnClose();
    METHODS(Modal_BeaconUpgrade, OnComplete, OnSkip, OnUpgrade, OnInfo, OnEventRewards, OnClose)

    static void Show(FeatureBeaconType type); // nothing without missions
    void Give(int task);

protected:
    void Fill(const BeaconUpgradeDefinition& definition) override;

private:
    void ShowMission();
    void ShowLevel();
    FeatureBeaconType Type() const { return static_cast<const BeaconUpgradeDefinition&>(*m_definition).Type; }
};

// One task of the mission.
class Modal_BeaconUpgradeTask : public engine::Component {
    COMPONENT(Modal_BeaconUpgradeTask, engine::Component)
public:
    engine::Ref<engine::Label> Words, ProgressLabel, Joiner;
    engine::Ref<engine::Slider> ProgressSlider;
    engine::Ref<Component_UGUI_DrawnObjectIcon> TargetIcon;
    engine::Ref<engine::StateSwitch> End; // "Nothing", "Give", "Done"
    engine::Ref<engine::Badge> GiveNumber;
    FIELDS(Modal_BeaconUpgradeTask, Words, ProgressLabel, Joiner, ProgressSlider, TargetIcon, End, GiveNumber)

    void GivePressed();
    METHODS(Modal_BeaconUpgradeTask, GivePressed)

    // The joiner stands between it and the next one: a term, or none.
    void SetData(Modal_BeaconUpgrade& popup, int index, const SaveData_BeaconMissionTask& task,
                 const std::string& joiner);

private:
    engine::Ref<Modal_BeaconUpgrade> m_popup;
    int m_index = 0;
};

} // namespace game
