#include "features/events/VGEventManager.h"

#include "analytics/AppsFlyerEvents.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObjectLists.h"
#include "config/AXOManager.h"
#include "data/Globals.h"
#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventContent.h"
#include "features/events/EventExperiment.h"
#include "features/events/EventFlags.h"
#include "features/events/EventPoints.h"
#include "features/events/EventPrizes.h"
#include "features/events/LiveEventCheck.h"
#include "features/events/VGEventRerunManager.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/events/offers/EventLands.h"
#include "features/shop/UberShop.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"

#include <algorithm>

namespace game {

using Manager = VGEventManager;

static const PlayerSection s_eventRecords("live events", &SaveData_PlayerData::eventsData,
                                          Manager::userEventData);

static struct {
    EventFetchStatus status = EventFetchStatus::NotInitialized;
    EventPtr current, main, quick;
    std::string document;   // that came last
    bool isAllowed = false; // to earn points
} s_liveEvent;

// --- Getting it ---

static constexpr const char* k_goodDocument = "live_event_document"; // the last one that could be played

static void Finish(EventFetchStatus status) {
    s_liveEvent.status = status;
    if (status != EventFetchStatus::Success && status != EventFetchStatus::ClientNeedsUpdate)
        s_liveEvent.current = s_liveEvent.main = s_liveEvent.quick = nullptr;
    const EventPtr& event = s_liveEvent.current;
    ErrorReporting::RecordLog(engine::FormatText(
        "[EventManager] FinalizeEventResponse: result={0}, name={1}, level={2}", engine::EnumName(status),
        event ? event->EventName() : "", event ? event->GetLevelId() : ""));
    ErrorReporting::RecordKey("event_fetch_status", engine::EnumName(status));
}

void Manager::Init() {
    VGEventRerunManager::LoadRerunEventData();
    s_liveEvent.status = EventFetchStatus::Initialized;
    LoadEvent();
}

void Manager::ReloadFromSave() {
    EventPoints::Forget();
    VGEventRerunManager::LoadRerunEventData();
    if (s_liveEvent.main) HandleEventResponseJson(VGServices::GetDB()->GetString(k_goodDocument));
}

void Manager::LoadEvent() {
    if (s_liveEvent.status == EventFetchStatus::NotInitialized) return; // without tables no event is good
    EventFlags::TellOfTest();
    const Level* here = Game::CurrentLevel();
    if (s_liveEvent.current && here && here->Data->IsEventLevel()) return; // he leaves that one first
    const std::optional<std::string> document = FindEventDocument();
    if (!document) return; // the one that runs goes on to its end
    const bool isSettled = s_liveEvent.current || s_liveEvent.status == EventFetchStatus::Error ||
                           s_liveEvent.status == EventFetchStatus::BundleFailed;
    if (document != s_liveEvent.document || !isSettled) HandleEventResponseJson(*document);
}
static void OnExperimentsChanged(const SystemEvent&) {
    Manager::LoadEvent();
}
static const bool s_eventsFollowExperiments =
    (SystemEventManager::Instance().Subscribe(SystemEventType::AxoUpdated, &OnExperimentsChanged), true);

void Manager::TryLoadEvent() {
    LoadEvent();
    const bool isOver = s_liveEvent.current &&
                        s_liveEvent.current->GetTimeUntilEventEnds() < -engine::TimeSpan::FromMinutes(1);
    if (!s_liveEvent.current || isOver) AXOManager::ReFetchAssignments();
    if (!s_liveEvent.isAllowed) AskForPermission(); // the server may answer now
}

static VGLiveEventResponse ReadDocument(const std::string& document) {
    constexpr engine::JsonRules k_anyCase{.ignoreCase = true};
    return engine::FromJson<VGLiveEventResponse>(engine::ParseJson(document), k_anyCase);
}

// A broken answer takes no event away that a good one has brought, nor at the next start.
bool Manager::GoOnWithGoodDocument() {
    if (s_liveEvent.current) return true;
    const std::string good = VGServices::GetDB()->GetString(k_goodDocument);
    if (good.empty()) return false;
    try {
        HandleEventResponse(ReadDocument(good));
    } catch (const std::exception& error) {
        engine::Log::Error(std::string("Nor is the last good event played: ") + error.what());
    }
    return s_liveEvent.current != nullptr;
}

void Manager::HandleEventResponseJson(const std::string& document) {
    s_liveEvent.document = document;
    const auto keep = [](const std::string& good) {
        if (VGServices::GetDB()->GetString(k_goodDocument) != good)
            VGServices::GetDB()->SetString(k_goodDocument, good, true);
    };
    if (engine::Trim(document) == "{}") {
        keep("");
        return Finish(EventFetchStatus::Holdout);
    }
    try {
        HandleEventResponse(ReadDocument(document));
        keep(document);
    } catch (const std::exception& error) {
        engine::Log::Error(std::string("Failed to parse event data from server: ") + error.what());
        const bool isIncomplete = dynamic_cast<const MissingKind*>(&error) != nullptr; // that is reported
        const auto fault = isIncomplete ? EventFetchStatus::BundleFailed : EventFetchStatus::Error;
        if (isIncomplete)
            EventAnalytics::SendFeatureState("", engine::EnumName(fault));
        else
            ErrorReporting::RecordException(error);
        if (!GoOnWithGoodDocument()) Finish(fault);
    }
}

static void KeepWonThresholds(VGEventDefinition& event) {
    const SaveData_Event* record = Manager::GetEventSaveDataForCurrentEvent();
    if (!record || !record->m_mainEventUnlocked || !record->m_rewardProgressThresholds) return;
    std::vector<int> won = *record->m_rewardProgressThresholds;
    won.resize(std::size_t(EventPrizes::TiersReached(*record)));
    event.KeepThresholds(won);
}

void Manager::HandleEventResponse(VGLiveEventResponse document) {
    if (engine::DateTime::FromUnixSeconds(document.EndDateTimestamp) < VGDate::ServerUtcNow())
        return Finish(EventFetchStatus::Expired);
    const auto main = std::make_shared<VGEventDefinition>(std::move(document));
    s_liveEvent.main = main;
    KeepWonThresholds(*main);
    s_liveEvent.isAllowed = !main->HasCompetition();
    if (const auto& order = main->Custom().shopOrderOverride) VGShopOrderOverrideManager::Add(*order);
    if (!main->GetLevelId().empty() && !main->GetLevelBaseId().empty()) {
        VGEventRerunManager::Add(main->GetLevelBaseId(), main->GetLevelId());
        ErrorReporting::LeaveBreadcrumb("Rerun event data create. Event level " + main->GetLevelId() +
                                        " from base level " + main->GetLevelBaseId());
    }
    EventContent::AddShouts(*main);
    s_liveEvent.quick = EventContent::LoadQuickEvent(*main);
    Choose();
    Finish(main->GetLevelId().empty() ? EventFetchStatus::ClientNeedsUpdate : EventFetchStatus::Success);
    EventContent::Fetch(main);
    SaveEventData();
    AskForPermission();
    EventAnalytics::SendFeatureState(main->EventId(), engine::EnumName(s_liveEvent.status));
}

EventFetchStatus Manager::Status() {
    return s_liveEvent.status;
}
bool Manager::IsEventLoaded() {
    return s_liveEvent.status == EventFetchStatus::Success ||
           s_liveEvent.status == EventFetchStatus::ClientNeedsUpdate;
}
EventPtr Manager::GetCurrentEvent() {
    return s_liveEvent.current;
}
EventPtr Manager::GetCurrentMainEvent() {
    return s_liveEvent.main;
}
EventPtr Manager::GetCurrentQuickEvent() {
    return s_liveEvent.quick;
}

// --- The main one, or the small one ---

bool Manager::UsingBeaconV5() {
    return EventFlags::AreQuickEventsOn() && BeaconMissionManager::MissionsLoaded();
}

bool Manager::HasReachedMainEvent() {
    return s_liveEvent.main &&
           DrawnObjectLists::GetCampDragonPower() >= s_liveEvent.main->GetDragonPowerThreshold();
}

bool Manager::CheckIfUsingQuickEvent() {
    return s_liveEvent.quick && s_liveEvent.current == s_liveEvent.quick;
}

void Manager::Choose() {
    const SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    const bool isMainOpen = record ? record->m_mainEventUnlocked : HasReachedMainEvent();
    s_liveEvent.current =
        s_liveEvent.quick && UsingBeaconV5() && !isMainOpen ? s_liveEvent.quick : s_liveEvent.main;
}

// The main event takes the points of the small one over. Prizes that they are worth there, and that didn't
// come in the small one, come now.
static void OpenMainEvent() {
    const SaveData_Event& record = *Manager::GetEventSaveDataForCurrentEvent();
    const VGEventDefinition& main = *s_liveEvent.main;
    const int reached = main.GetEventProgress(record.m_eventProgress).level;
    const int given = Manager::CheckIfUsingQuickEvent()
                          ? s_liveEvent.quick->GetEventProgress(record.m_eventProgress).level
                          : reached;
    EventPrizes::GoodsOf(main, given, reached).Give([&] {
        SaveData_Event& opened = *Manager::GetEventSaveDataForCurrentEvent();
        if (opened.m_rewardMap && int(opened.m_rewardMap->size()) > given)
            opened.m_rewardMap->resize(std::size_t(given)); // what was won; the others are the main event's
        opened.m_mainEventUnlocked = true;
        EventPrizes::Remember(main, opened);
        return true;
    });
}

// Not in the middle of the small one: its level would be gone from under the player.
void Manager::Update() {
    static double s_nextLook = 0;
    if (!s_liveEvent.main || engine::Time::RealNow() < s_nextLook || IsPlayerInEventLevelAndEventIsPlayable())
        return;
    s_nextLook = engine::Time::RealNow() + 1;
    const SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (record && !record->m_mainEventUnlocked && HasReachedMainEvent()) OpenMainEvent();
    const EventPtr before = s_liveEvent.current;
    Choose();
    if (s_liveEvent.current == before) return;
    SaveCurrentEventRewards();
    if (before && before == s_liveEvent.quick)
        EventLands::Close(before->GetLevelId()); // nobody comes there again
}

// --- Who may play ---

bool Manager::AreEventsUnlockedForPlayer(VGEventType type) {
    const EventPtr event = GetCurrentEvent();
    if (event && event->GetEventType() == type &&
        DrawnObjectLists::GetCampDragonPower() >= event->GetDragonPowerThreshold())
        EventFlags::Unlock(type);
    return EventFlags::IsUnlocked(type);
}
bool Manager::AreEventsUnlockedForPlayer() {
    const EventPtr event = GetCurrentEvent();
    return event && AreEventsUnlockedForPlayer(event->GetEventType());
}
bool Manager::CanSeeEventPopup() {
    const EventPtr event = GetCurrentEvent();
    return event && DrawnObjectLists::GetCampDragonPower() >= event->GetTeaserDragonPowerThreshold();
}
bool Manager::DoesCurrentAndActiveEventExist() {
    return CanSeeEventPopup() && !VGServices::GetTimerService()->IsRemoteTimeDirty() &&
           GetCurrentEvent()->GetEventState() != EventState::Finished;
}
bool Manager::HasPermission() {
    const SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    return s_liveEvent.current && s_liveEvent.isAllowed &&
           (!s_liveEvent.main->HasCompetition() ||
            (record && VGNakamaGroupService::IsMyGroup(record->m_denEventGroupId)));
}
void Manager::AskForPermission() {
    if (!s_liveEvent.main || !s_liveEvent.main->HasCompetition()) return;
    static int s_asked = 0;
    const engine::Promise<RpcResponseCode> answer = VGNakamaCompetition::RegisterCompetitionAsync();
    answer.OnSettled([answer, event = s_liveEvent.main, turn = ++s_asked] {
        if (s_liveEvent.main != event) return;
        const bool isAllowed = !answer.IsRejected() && answer.Value() == RpcResponseCode::Success;
        // An earlier question that nobody heard takes nothing away.
        if (isAllowed || turn == s_asked) s_liveEvent.isAllowed = isAllowed;
    });
}
static void AskWithNewDen(RpcResponseCode code, const VGNakamaGroupService::Group*) {
    if (code != RpcResponseCode::Success) return;
    Manager::AskForPermission();
    AXOManager::ReFetchAssignments(); // some events are for some dens
}
// Nobody counts what he does there without his den.
static void LeaveLevelOfDens(RpcResponseCode code, const std::string&) {
    if (code != RpcResponseCode::Success || Game::InAHomeArea()) return;
    if (Manager::IsPlayerInEventLevelAndEventIsPlayable() && s_liveEvent.current->HasCompetition())
        Game::Request_LoadWorldMap();
}
static const bool s_densOpenEvents = (VGNakamaGroupService::Event_CreatedGroup += AskWithNewDen,
                                      VGNakamaGroupService::Event_JoinedGroup += AskWithNewDen,
                                      VGNakamaGroupService::Event_LeftGroup += LeaveLevelOfDens, true);

void Manager::EnterEvent() {
    const EventPtr event = GetCurrentEvent();
    const LevelData* level = event ? LevelDataManager::Find(event->GetLevelId()) : nullptr;
    if (!level || !AreEventsUnlockedForPlayer() || event->GetEventState() != EventState::Live) return;
    ErrorReporting::LeaveBreadcrumb("EnterEvent");
    VGCloudSaveLogging::AddBreadcrumb("EnterEvent");
    AppsFlyerEvents::OnEventEntered(event->GetEventType(), event->EventId());
    if (event->HasCompetition()) AppsFlyerEvents::OnDenEventEntered(event->EventId());
    if (SaveData_Event* record = GetEventSaveDataForCurrentEvent()) record->m_hasUserStartedEvent = true;
    VGSaveLoad::TryDropOutdatedLevel(*level);
    Game::LoadLevel(level->LevelID);
}

bool Manager::IsPlayerInEventLevelAndEventIsPlayable() {
    const Level* level = Game::CurrentLevel();
    const EventPtr event = GetCurrentEvent();
    return level && event && IsEventLoaded() && level->ID == event->GetLevelId() &&
           event->GetEventState() == EventState::Live && AreEventsUnlockedForPlayer(event->GetEventType());
}

bool Manager::IsEventItemShopUnlocked() {
    const EventPtr event = GetCurrentEvent();
    const Board* board = Board::Instance();
    return event && board && int(board->LivingCells().size()) > event->Custom().shopUnlockThreshold;
}

static const bool s_shopOpensWithLand = (UberShop::IsOpenInEvent = Manager::IsEventItemShopUnlocked, true);

} // namespace game
