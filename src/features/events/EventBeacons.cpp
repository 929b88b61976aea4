/*
 * Lets beacons in the camp lead to live events. The shared base looks up the current event of the
 * beacon's type and derives from it whether the beacon is live and what power it needs; a tap then
 * opens the event, says that none is on, or shows the missing power. The grinding beacon also has
 * two stages, kept in m_isMain: it can start with quick events and grow into one for main events,
 * which OnPlaced sets up and a routine completes. Hooks set at start-up let the general beacon
 * code reach the events.
 */
#include "features/events/EventBeacons.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/DrawnObjectLists.h"
#include "engine/object/Register.h"
#include "features/beacons/BeaconEvents.h"
#include "features/beacons/BeaconHooks.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/BeaconTutorialManager.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/events/EventPopups.h"
#include "features/events/VGEventManager.h"
#include "features/events/views/EventBar.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(EventBeacon)
REGISTER_COMPONENT(CampEventBeacon)
REGISTER_COMPONENT(GrindingEventBeacon)

static const bool s_eventsAtBeacons = [] {
    BeaconHooks::WereEventsOpen = [] {
        return VGEventManager::AreEventsUnlockedForPlayer(VGEventType::Grinding);
    };
    BeaconHooks::ShowEventRewards = EventPopups::ShowPortal;
    // The type is ignored: an upgrade of whichever beacon saves the current event's rewards and
    // shows the bar anew.
    BeaconMissionManager::Upgraded() += [](FeatureBeaconType) {
        VGEventManager::SaveCurrentEventRewards();
        EventBar::ShowAnew();
    };
    return true;
}();

// An event of another type counts as none, so a beacon doesn't react to events that belong to a
// different one.
static EventPtr EventOfType(VGEventType type) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    return event && event->GetEventType() == type ? event : nullptr;
}

// Either is enough: events of this type being open to the player, or the general rule for beacons.
bool EventBeacon::IsFeatureUnlocked() const {
    return VGEventManager::AreEventsUnlockedForPlayer(EventType()) || FeatureBeacon::IsFeatureUnlocked();
}
bool EventBeacon::IsFeatureLive() const {
    const EventPtr event = EventOfType(EventType());
    // No event is treated like a finished one. A countdown counts as live below, so a tap can open
    // the event before it starts.
    const EventState state = event ? event->GetEventState() : EventState::Finished;
    return state == EventState::Countdown || state == EventState::Live;
}
// The current event's own threshold goes before the general one of the beacon.
int EventBeacon::FeatureDPThreshold() const {
    const EventPtr event = EventOfType(EventType());
    return event ? event->GetDragonPowerThreshold() : FeatureBeacon::FeatureDPThreshold();
}

void EventBeacon::ShowMissingPower(const char* popup, int needed) const {
    PopupManager::Show(std::make_shared<UnlockDPFeatureDefinition>(popup, needed), PopupAdditionMode::STACK);
}

// --- Events in the camp ---

VGEventType CampEventBeacon::EventType() const {
    return VGEventType::CampAndChill;
}

void CampEventBeacon::OnTap() {
    // Being unlocked comes first: while the beacon is locked, even a live event is reported as
    // "locked" and leads to the missing power.
    const bool isLive = IsUnlocked() && IsFeatureLive();
    BeaconEvents::SendFunnelEvent(Type(), isLive ? "click" : IsUnlocked() ? "inactive" : "locked");
    if (isLive)
        EventPopups::OpenEvent();
    else if (IsUnlocked())
        PopupFactory::ShowMessage("Dialogs/Beacon_CampChill_Event_Title",
                                  "Dialogs/Beacon_No_CampChill_Event_Live");
    else
        ShowMissingPower("Canvas-Camp_Event_Unlock", FeatureDPThreshold());
}

// --- Events with a level ---

static constexpr const char* k_missionsExplained = "GrindingBeaconTutorialSeen";
static constexpr const char* k_mainEventsSeen = "MainGrindingBeaconUnlockSeen";

VGEventType GrindingEventBeacon::EventType() const {
    return VGEventType::Grinding;
}
// With V5 this is the bar for quick events only; the one for main events comes from
// MainFeatureDpThreshold.
int GrindingEventBeacon::FeatureDPThreshold() const {
    constexpr int k_forQuickEvents = 25;
    return VGEventManager::UsingBeaconV5() ? k_forQuickEvents : EventBeacon::FeatureDPThreshold();
}
int GrindingEventBeacon::MainFeatureDpThreshold() const {
    // The main event is asked for explicitly, since the current one may be a quick event with
    // another threshold. Without a main event of this type the beacon's own data decides.
    const EventPtr event = VGEventManager::GetCurrentMainEvent();
    return event && event->GetEventType() == EventType() ? event->GetDragonPowerThreshold()
                                                         : m_data->DpThreshold;
}
// Without V5 there is no quick stage, so the answer is yes. If the beacon is live and there is a
// quick event, it depends on which of the two the player is using, whatever his power. Otherwise
// power decides: with a threshold of 60, 59 is too little and 60 is enough.
bool GrindingEventBeacon::MainEventUnlocked() const {
    if (!VGEventManager::UsingBeaconV5()) return true;
    if (IsFeatureLive() && VGEventManager::GetCurrentQuickEvent())
        return !VGEventManager::CheckIfUsingQuickEvent();
    return DrawnObjectLists::GetCampDragonPower() >= MainFeatureDpThreshold();
}

const char* GrindingEventBeacon::UnlockTerm() const {
    return m_isMain ? "Dialogs/Celebration_Grinding_Event_Title" : "Dialogs/QuickEvents_UnlockBanner";
}
std::string GrindingEventBeacon::Look() const {
    return m_isMain ? EventBeacon::Look() : IsUnlocked() ? quickSprite : quickLockedSprite;
}

void GrindingEventBeacon::OnPlaced() {
    StartRoutine(BeaconTutorialManager::WaitForRewardTutorial(Type()));
    StartRoutine(BeaconTutorialManager::WaitForUpgradeTutorial(Type()));
    BeaconTutorialManager::UpdateBeaconArrow(Type());
    // With V5, enough power alone doesn't make it the main beacon: until the flag is stored it
    // stays small, so that the celebration can come first. Without V5 both parts are true and no
    // waiting starts.
    m_isMain = MainEventUnlocked() &&
               (!VGEventManager::UsingBeaconV5() || VGServices::GetDB()->GetBool(k_mainEventsSeen));
    // Has to follow the line above, as Look() chooses by m_isMain.
    UpdateLook();
    if (!m_isMain) StartRoutine(WaitForMainEvents());
}

// Looks once a second until the beacon and the main events are both unlocked, then celebrates and
// plays the intro, one after the other.
engine::Routine GrindingEventBeacon::WaitForMainEvents() {
    while (!IsUnlocked() || !MainEventUnlocked()) co_await engine::Seconds{1};
    // Stored before the celebration, so if the game is closed in the middle, it isn't played again
    // the next time the beacon is placed.
    VGServices::GetDB()->SetBool(k_mainEventsSeen, true, true);
    // Handed to Celebrate as a callback, so the beacon changes its look as part of the
    // celebration.
    const std::function<void()> grow = [this] {
        m_isMain = true;
        UpdateLook();
    };
    co_await Celebrate("Dialogs/QuickEvents_MainEvents_BannerTitle", grow);
    co_await BeaconTutorialManager::PlayBeaconIntroTutorial(Type());
}

void GrindingEventBeacon::OnTap() {
    VGAnalyticsHelper::SendUIEvent("Camp", "beacon_" + engine::EnumName(Type()));
    if (!IsUnlocked()) {
        BeaconEvents::SendFunnelEvent(Type(), "locked");
        return ShowMissingPower(VGEventManager::UsingBeaconV5() ? "Canvas-Grinding_Quick_Event_Unlock"
                                                                : "Canvas-Grinding_Event_Unlock",
                                FeatureDPThreshold());
    }
    // A live event goes before everything below, even if main events are still locked.
    if (IsFeatureLive()) {
        BeaconEvents::SendFunnelEvent(Type(), "click");
        return EventPopups::OpenEvent();
    }
    BeaconEvents::SendFunnelEvent(Type(), "inactive");
    // The beacon is open but nothing is live. A player still short of main events learns what
    // power they need; otherwise missions are shown if loaded, or else a plain message.
    if (!MainEventUnlocked())
        ShowMissingPower("ModalDialog_QuickBeaconRewardDescription", MainFeatureDpThreshold());
    else if (BeaconMissionManager::MissionsLoaded())
        ShowMissions();
    else
        PopupFactory::ShowMessage("Dialogs/Beacon_Grinding_Event_Title", "Dialogs/Beacon_No_Event_Live");
}

// The first time it is explained what they are good for.
void GrindingEventBeacon::ShowMissions() {
    // Captures the type by value and not the beacon, since a popup may run it later.
    const Action showMissions([type = Type()] { EventPopups::ShowPortalOrMissions(type); });
    if (VGServices::GetDB()->GetBool(k_missionsExplained)) return Run(showMissions);
    // Marked as seen before the popup appears, so it is explained once, however the popup is
    // closed.
    VGServices::GetDB()->SetBool(k_missionsExplained, true, true);
    PopupManager::Show(
        ModalDialogDefinition::Create("ModalDialog_BeaconRewardDescription")->SetCallbacks(showMissions, {}),
        PopupAdditionMode::STACK);
}

} // namespace game
