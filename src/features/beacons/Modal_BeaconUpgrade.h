#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/beacons/BeaconMissionManager.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

struct BeaconUpgradeDefinition : ModalDialogDefinition {
    explicit BeaconUpgradeDefinition(FeatureBeaconType type);

    FeatureBeaconType Type;
    std::optional<BeaconMissionManager::Reward> Prize; // given while a question lay over the window
    bool WasOpened = false;                            // it comes back after each question
};

// A beacon's mission, and what the beacon needs to grow.
class Modal_BeaconUpgrade : public ModalView<BeaconUpgradeDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_BeaconUpgrade, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::StateSwitch> Panels; // "Mission", "Prize" after a claim, "Waiting" for another one
    engine::Ref<engine::Label> Subtitle, RewardName, RewardCount, SkipLabel, FinishLabel;
    engine::Ref<engine::ListView> Tasks;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardIcon;
    engine::Ref<engine::StateSwitch> Ways; // "Claim", "Skip" for gems, or "Options": finish, or another one
    engine::Ref<engine::Button> SwapButton;
    engine::Ref<TimeLeft> SwapTime; // until the button works again

    engine::Ref<Component_UGUI_DrawnObjectIcon> PrizeIcon;
    engine::Ref<engine::Label> PrizeName;

    engine::Ref<TimeLeft> WaitingTime;
    engine::Ref<engine::StateSwitch> HurryWays; // "Video", "Gems"
    engine::Ref<engine::Label> HurryHint, HurryLabel;

    engine::Ref<engine::Label> LevelLabel, MissionProgressLabel, DPProgressLabel;
    engine::Ref<engine::Picture> BeaconPicture;
    engine::Ref<engine::Slider> MissionProgress, DPProgress;
    engine::Ref<engine::StateSwitch> Growth; // "Grows", or "Highest"
    engine::Ref<engine::Button> UpgradeButton;
    engine::Ref<engine::Object> WayToSeason;
    engine::Ref<engine::Object> ClaimArrow, UpgradeArrow; // until the player has done it once
    FIELDS(Modal_BeaconUpgrade, Panels, Subtitle, RewardName, RewardCount, SkipLabel, FinishLabel, Tasks,
           RewardIcon, Ways, SwapButton, SwapTime, PrizeIcon, PrizeName, WaitingTime, HurryWays, HurryHint,
           HurryLabel, LevelLabel, MissionProgressLabel, DPProgressLabel, BeaconPicture, MissionProgress,
           DPProgress, Growth, UpgradeButton, WayToSeason, ClaimArrow, UpgradeArrow)

    void OnComplete();
    void OnSkip();
    void OnFinishForGems();
    void OnSwap();
    void OnHurryForGems();
    void OnHurryForVideo();
    void OnUpgrade();
    void OnInfo();
    void OnEventRewards();
    void OnSeason();
    void OnClose();
    METHODS(Modal_BeaconUpgrade, OnComplete, OnSkip, OnFinishForGems, OnSwap, OnHurryForGems, OnHurryForVideo,
            OnUpgrade, OnInfo, OnEventRewards, OnSeason, OnClose)

    struct Answers {
        const char *yes, *no; // as statistics know them in the events' window
    };

    static void Show(FeatureBeaconType type); // nothing without missions
    void Give(int task);

    void Tick() override;

protected:
    void Fill(const BeaconUpgradeDefinition& definition) override;
    void OnClosed() override;

private:
    void ShowAll();
    void ShowMission();
    void ShowWays(const SaveData_BeaconMission& mission);
    void ShowWaiting();
    void ShowLevel();
    void ShowPrize(const BeaconMissionManager::Reward& reward);
    void Ask(const char* title, const char* text, int price, const Answers& answers,
             std::function<void()> confirmed);
    bool IsOfSeason() const { return Type() == FeatureBeaconType::Season; }
    BeaconUpgradeDefinition& Definition() const {
        return static_cast<BeaconUpgradeDefinition&>(*m_definition);
    }
    FeatureBeaconType Type() const { return Definition().Type; }

    double m_prizeUntil = 0, m_nextUpdate = 0;
};

} // namespace game
