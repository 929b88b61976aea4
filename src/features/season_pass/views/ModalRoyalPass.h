/*
 * Declares the season's main window and the definition it is opened with. The definition carries
 * the scroll place from one showing to the next, while the window's own two private fields serve
 * the check that Tick makes once a second. Widgets are named again in FIELDS and click handlers in
 * METHODS, so a change to one list of names has to be made in the other too.
 */
#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "features/season_pass/SeasonData.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// A declaration is enough for the Ref fields below; code that calls the widget needs its full
// header.
class TimeLeft;

struct ModalRoyalPassDefinition : ModalDialogDefinition {
    ModalRoyalPassDefinition() : ModalDialogDefinition("RoyalPassMainUI") {}

    std::optional<engine::Vec2> TrackPlace; // where the player left it, when something was stacked on it
};

// The season: its quests one after the other, the rewards of each, and what the gold pass adds.
class ModalRoyalPass : public ModalView<ModalRoyalPassDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(ModalRoyalPass, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> SeasonName, SpeedBoost, EnergyBoost, StorageBoost;
    engine::Ref<engine::Object> Art;
    engine::Ref<TimeLeft> SeasonEnd;
    engine::Ref<engine::StateSwitch> GoldPass; // "Buy", "Owned"

    // ShowTrack sets the width of its content to fit the number of quests.
    engine::Ref<engine::ScrollView> QuestView;
    engine::Ref<engine::Slider> Track;
    // ShowTrack destroys the children of this object and makes new ones, so nothing else should be
    // kept in it.
    engine::Ref<engine::Object> Markers;
    // Row 0 belongs to quest 1.
    engine::Ref<engine::ListView> Quests;

    engine::Ref<engine::StateSwitch> Side; // "Beacon", or "Teaser"
    engine::Ref<engine::Object> Teaser;
    engine::Ref<engine::Picture> BeaconPicture;
    engine::Ref<engine::Label> BeaconWords;
    engine::Ref<engine::Badge> BeaconBadge;

    engine::Ref<engine::StateSwitch> QuestState; // "Runs", "Waits", "Finished"
    engine::Ref<engine::Picture> QuestIcon;
    engine::Ref<engine::Label> QuestWords, QuestProgress, FinishPrice;
    engine::Ref<engine::Slider> QuestBar;
    engine::Ref<TimeLeft> NextQuest;
    // Shown to owners of the gold pass while a quest runs.
    engine::Ref<engine::Object> FinishNow;
    FIELDS(ModalRoyalPass, SeasonName, SpeedBoost, EnergyBoost, StorageBoost, Art, SeasonEnd, GoldPass,
           QuestView, Track, Markers, Quests, Side, Teaser, BeaconPicture, BeaconWords, BeaconBadge,
           QuestState, QuestIcon, QuestWords, QuestProgress, FinishPrice, QuestBar, NextQuest, FinishNow)

    void OnActivateClicked();
    void OnBeaconClicked();
    void OnQuestInfoClicked();
    void OnFinishNowClicked();
    // These three pass their own label along, because the tooltip is placed where the label
    // stands.
    void ShowToolTipForSpeedBuff() { ShowToolTip(SeasonQuestRewardType::SpeedBoost, SpeedBoost); }
    void ShowToolTipForCompassBuff() { ShowToolTip(SeasonQuestRewardType::EnergyBoost, EnergyBoost); }
    void ShowToolTipForStorageBuff() { ShowToolTip(SeasonQuestRewardType::StorageBoost, StorageBoost); }
    void OnCloseClicked();
    METHODS(ModalRoyalPass, OnActivateClicked, OnBeaconClicked, OnQuestInfoClicked, OnFinishNowClicked,
            ShowToolTipForSpeedBuff, ShowToolTipForCompassBuff, ShowToolTipForStorageBuff, OnCloseClicked)

    void Tick() override;

protected:
    void Fill(const ModalRoyalPassDefinition& definition) override;

private:
    void ShowHeader(const RoyalPassConfig& season);
    void ShowTrack(const SeasonQuests& season);
    void ShowBeacon(const RoyalPassConfig& season);
    // The one part that Tick draws again while the window is open.
    void ShowQuest();
    void CelebrateNewQuest();
    void ShowToolTip(SeasonQuestRewardType boost, engine::Label* label);

    // The id of the quest in the panel, 0 if none runs.
    int m_shownQuest = 0;
    // In seconds of RealNow; starting at 0 makes the first Tick check at once.
    double m_nextCheck = 0;
};

} // namespace game
