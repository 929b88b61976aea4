#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/object/Routine.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_NGUI_DragonPowerUnlockMeter;
class TimeLeft;
struct EventWindowWords;
struct SaveData_Event;

// The live event: how long it runs, how far the player is, what there is to win, and the way in. All windows
// of events are this one; their templates leave out what they don't need. Without an event it shows the last
// one.
class ModalEventEntryPortal : public UGUI_UpgradedModalDialog {
    COMPONENT(ModalEventEntryPortal, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> Title, Description, Hint, Steps, NextRewardText, BeaconLevel, BeaconWords,
        NextLevelText;
    engine::Ref<engine::Button> BeaconButton;
    engine::Ref<engine::Picture> Teaser, TeaserEnd; // upright its middle is left out
    engine::Ref<engine::Picture> BeaconPicture;
    engine::Ref<TimeLeft> Time;
    engine::Ref<engine::Object> Beacon, Progress, NextLevel; // parts that may be missing
    engine::Ref<engine::Object> TeaserArrow;                 // something to do at the beacon is new
    engine::Ref<engine::Object> Up, Down;                    // to the prizes of other levels
    engine::Ref<engine::Slider> Bar;
    engine::Ref<engine::Object> Markers;
    engine::Ref<engine::ListView> Rewards, NextRewards;
    engine::Ref<engine::StateSwitch> Footer; // "Play", "Update", "Dragons", or "None"
    engine::Ref<engine::Label> NeedDragons;  // how strong he must be to play
    engine::Ref<Component_NGUI_DragonPowerUnlockMeter> Power;
    FIELDS(ModalEventEntryPortal, Title, Description, Hint, Steps, NextRewardText, BeaconLevel, BeaconWords,
           BeaconButton, NextLevelText, Teaser, TeaserEnd, BeaconPicture, Time, Beacon, Progress, NextLevel,
           TeaserArrow, Up, Down, Bar, Markers, Rewards, NextRewards, Footer, NeedDragons, Power)

    void OnUpgradeClick();
    void OnPlayButtonClick();
    void OnUpdateClick();
    void OnGetDragonsClick();
    void OnCancelClick();
    void OnUpArrowClick();
    void OnDownArrowClick();
    METHODS(ModalEventEntryPortal, OnUpgradeClick, OnPlayButtonClick, OnUpdateClick, OnGetDragonsClick,
            OnCancelClick, OnUpArrowClick, OnDownArrowClick)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

    void TellOfPrizeInfo() const; // the player wants to know what a prize is

private:
    void TellTap(const char* EventWindowWords::* button) const;
    void ShowHeader();
    void ShowTitle();
    void ShowDescription();
    std::string HintText() const; // "": none
    void ShowTime();
    FeatureBeaconType BeaconType() const; // with which its prizes grow
    void ShowBeacon();
    void ShowProgress();
    void ShowPoints(float points);
    void ShowRewards();
    engine::Routine ScrollTo(float share); // of all prizes
    // Of an event that is over, or of none in particular.
    void ShowPast(engine::ListView& row, const std::vector<EventPrizes::Reward>& prizes, int reached) const;
    void ShowNextLevel(int levelsAbove);
    void ShowGreatEvent(const VGEventDefinition& event);
    void ShowFooter();

    EventPtr m_event;                         // null: none is on
    const SaveData_Event* m_record = nullptr; // only while the window is filled
    EventState m_state = EventState::Pending;
    float m_shownPoints = 0, m_points = 0; // the bar grows from where the player last saw it
    int m_levelsAbove = 1;
};

} // namespace game
