#include "features/events/EventPopups.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/time/ITimerService.h"
#include "data/time/Timer.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"

namespace game {

using Manager = VGEventManager;

static constexpr const char* k_portal = "ModalEventPortal_UGUI";

static void Say(const std::string& title, const char* text, Action closed = {}) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           title, text, "Script/Button_Okay", true, std::move(closed)),
                       PopupAdditionMode::STACK);
}

static std::string WindowOf(const VGEventDefinition& event) {
    const bool isComing = event.GetEventState() == EventState::Countdown;
    const bool hasPortal =
        event.GetEventType() == VGEventType::Grinding && k_basicCampExperiment->EventPortalUXRevampEnabled;
    if (event.HasCompetition())
        return isComing ? "ModalEventEntry_DenEvent" : "ModalDialog_LiveEvent_DenEvent";
    if (isComing) return hasPortal ? k_portal : "ModalEventEntry";
    const BeaconPtr beacon = BeaconData::Of(EventPrizes::BeaconOf(event.GetEventType()));
    if (!event.IsMultiReward() || !beacon || beacon->Levels.empty()) return "ModalDialog_LiveEvent";
    if (Manager::CheckIfUsingQuickEvent()) return "ModalQuickEventEntry_Beacon";
    return hasPortal ? k_portal : "ModalEventEntry_Beacon";
}

void EventPopups::ShowEvent(PopupAdditionMode mode) {
    const EventPtr event = Manager::GetCurrentEvent();
    if (event)
        PopupManager::Show(ModalDialogDefinition::Create(WindowOf(*event))->SetExternalTapClose(false), mode);
}

void EventPopups::ShowDenInfo() {
    EventAnalytics::SendFunnel("confirm_info");
    PopupManager::Show("ModalDialog_LiveEvent_DenEventInfo", PopupAdditionMode::STACK);
}

void EventPopups::ShowPortal() {
    PopupManager::Show(ModalDialogDefinition::Create(k_portal)->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
}
void EventPopups::ShowPortalOrMissions(FeatureBeaconType type) {
    VGAnalyticsHelper::SendUIEvent("Camp", "mission_confirm_" + engine::EnumName(type));
    if (k_basicCampExperiment->EventPortalUXRevampEnabled)
        ShowPortal();
    else
        Modal_BeaconUpgrade::Show(type);
}

static bool IsOffline(const VGEventDefinition& event) {
    return VGServices::GetTimerService()->IsRemoteTimeDirty() && !event.IsInCamp();
}
static bool SaysThatItIsOffline(const VGEventDefinition& event) {
    if (!IsOffline(event)) return false;
    EventAnalytics::SendFunnel("offline");
    Say(event.EventName(), "Script/Event_Offline_Popup_Desc");
    return true;
}

void EventPopups::OpenFromBar() {
    VGAnalyticsHelper::SendUIEvent("event", "event_info");
    const EventPtr event = Manager::GetCurrentEvent();
    if (event && !SaysThatItIsOffline(*event)) ShowEvent(PopupAdditionMode::STACK);
}

void EventPopups::OpenEvent() {
    const EventPtr event = Manager::GetCurrentEvent();
    if (!event || SaysThatItIsOffline(*event)) return;
    VGAnalyticsHelper::SendUIEvent(Game::CurrentLevel() ? "level" : "world_map", "event_info");
    EventAnalytics::SendFunnel("click");
    const EventState state = event->GetEventState();
    if (state == EventState::Finished) {
        EventAnalytics::SendFunnel("over");
        return Say(event->EventName(), "Script/Event_Event_Over_Popup_Desc");
    }
    if (state == EventState::Countdown) EventAnalytics::SendFunnel("pre_event");
    if (Manager::Status() == EventFetchStatus::ClientNeedsUpdate)
        EventAnalytics::SendFunnel("client_needs_update");
    if (state == EventState::Live && !Manager::HasPermission()) {
        EventAnalytics::SendFunnel("permission_denied");
        return Say(event->EventName(), "Dialogs/Den_Event_Cannot_Play_Now");
    }
    ShowEvent(PopupAdditionMode::STACK);
}

// --- What opens by itself ---

static bool HasTeaserPicture(const VGEventDefinition& event) {
    return event.teaserTexture || event.GetExternalResourcePath("teaser").empty();
}
static bool IsTeaserOnItsWay() {
    const EventPtr event = Manager::GetCurrentEvent();
    return event && event->GetEventState() == EventState::Countdown && !HasTeaserPicture(*event);
}

// Once for each event: that it is coming, and that it has begun.
static bool TryAnnounce() {
    const EventPtr event = Manager::GetCurrentEvent();
    SaveData_Event* record = Manager::GetEventSaveDataForCurrentEvent();
    if (!record || !Manager::IsEventLoaded() || !Manager::DoesCurrentAndActiveEventExist() ||
        !Manager::HasPermission())
        return false;
    const EventState state = event->GetEventState();
    const bool isComing =
        state == EventState::Countdown && !record->m_hasTeaserBeenShown && HasTeaserPicture(*event);
    const bool hasBegun = state == EventState::Live && !record->m_hasUserStartedEvent &&
                          !record->m_hasEventStartedBeenShown &&
                          Manager::Status() == EventFetchStatus::Success;
    if (!isComing && !hasBegun) return false;
    (isComing ? record->m_hasTeaserBeenShown : record->m_hasEventStartedBeenShown) = true;
    if (isComing) EventAnalytics::SendFunnel("pre_event");
    EventPopups::ShowEvent(PopupAdditionMode::ENQUEUE);
    return true;
}
static const ArrivalPopup s_eventNews({.turn = ArrivalTurn::News,
                                       .order = 2,
                                       .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InWorldMap},
                                       .tryShow = TryAnnounce,
                                       .isComing = IsTeaserOnItsWay});

// --- The button ---

static bool HasButton() {
    const EventPtr event = Manager::GetCurrentEvent();
    if (!event || !Manager::IsEventLoaded() || !Manager::CanSeeEventPopup()) return false;
    const EventState state = event->GetEventState();
    if (state != EventState::Countdown && state != EventState::Live) return false;
    if (state == EventState::Countdown && !HasTeaserPicture(*event)) return false;
    static std::string s_seen; // the analytics hear of it once
    if (std::exchange(s_seen, event->EventId()) != event->EventId()) EventAnalytics::SendFunnel("visible");
    return true;
}
static double SecondsOfButton() {
    const EventPtr event = Manager::GetCurrentEvent();
    if (!event) return 0;
    return (event->GetEventState() == EventState::Live ? event->GetTimeUntilEventEnds()
                                                       : event->GetTimeUntilEventStarts())
        .TotalSeconds();
}
static const HudButton
    s_eventButton({.look = "hud/Event",
                   .group = HudGroup::Now,
                   .order = 1,
                   .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InWorldMap},
                   .applies = HasButton,
                   .caption = []() -> HudCaption {
                       const EventPtr event = Manager::GetCurrentEvent();
                       if (event && IsOffline(*event))
                           return {Localization::Translate("Script/Event_Camp_Side_Button_Offline")};
                       return {Timer::GetDisplayString(engine::TimeSpan::FromSeconds(SecondsOfButton()), 2),
                               event && event->GetEventState() == EventState::Live};
                   },
                   .secondsLeft = SecondsOfButton,
                   .clicked = EventPopups::OpenEvent});

} // namespace game
