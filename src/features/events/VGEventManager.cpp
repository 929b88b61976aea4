#include "features/events/VGEventManager.h"

#include "analytics/AppsFlyerEvents.h"
#include "assets/IAssetBundleService.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "config/AXOManager.h"
#include "config/experiments/NoteAssignments.h"
#include "data/Globals.h"
#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/store/Files.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventFlags.h"
#include "features/events/EventPrizes.h"
#include "features/events/LiveEventCheck.h"
#include "features/events/VGEventRerunManager.h"
#include "features/events/offers/EventLands.h"
#include "features/social/dens/VGNakamaCompetition.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "net/ImageDownloader.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "presentation/Shouts.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"

#include <algorithm>
#include <set>

namespace game {

using Manager = VGEventManager;

static const PlayerSection s_eventRecords("live events", &SaveData_PlayerData::eventsData,
                                          Manager::userEventData);

static struct {
    EventFetchStatus status = EventFetchStatus::NotInitialized;
    EventPtr current, main, quick;
    std::string document;   // that was read last
    bool isAllowed = false; // to earn points
} s_liveEvent;

// --- Getting it ---

static constexpr const char* k_eventExperiment = "axo_event_experiment";

static void NoteExperiment(const SaveData_Experiment* found, bool isIncomplete) {
    const std::string before = VGServices::GetDB()->GetString(k_eventExperiment),
                      now = found ? found->Id : "";
    constexpr const char* k_missingData = "MISSING_DATA";
    if (!found && isIncomplete)
        ErrorReporting::RecordException("AxoEventException", k_missingData, {{"axo_error", k_missingData}});
    if (found) NoteAssignment("event", found->Variant);
    if (now == before) return;
    VGServices::GetDB()->SetString(k_eventExperiment, now, true);
    EventAnalytics::SendExperiment(found ? "entered" : isIncomplete ? "load_failed" : "no_data", found);
}

// The player may be left out of an event, to compare with. Of several he stays in his own.
static std::string FindDocument() {
    if (AXOManager::All().IsEmpty()) return ""; // nobody has answered yet
    const std::string mine = VGServices::GetDB()->GetString(k_eventExperiment);
    const SaveData_Experiment* found = nullptr;
    bool isIncomplete = false;
    for (const auto& [id, experiment] : AXOManager::All()) {
        const std::string& variant = experiment.Variant;
        if (id.find("hc_event") == std::string::npos || variant == "holdout" || variant == "control")
            continue;
        if (experiment.GetStringOrDefault("data").empty())
            isIncomplete |= !variant.empty();
        else if (!found || id == mine)
            found = &experiment;
    }
    NoteExperiment(found, isIncomplete);
    return found ? found->GetStringOrDefault("data") : "";
}

static void Finish(EventFetchStatus status) {
    s_liveEvent.status = status;
    if (status == EventFetchStatus::BundleFailed)
        EventAnalytics::SendFeatureState("", engine::EnumName(status));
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
    VGEventRerunManager::LoadRerunEventData();
    if (s_liveEvent.main) HandleEventResponseJson(s_liveEvent.document);
}

void Manager::LoadEvent() {
    if (s_liveEvent.status == EventFetchStatus::NotInitialized) return; // without tables no event is good
    EventFlags::TellOfTest();
    const Level* here = Game::CurrentLevel();
    if (s_liveEvent.current && here && here->Data->IsEventLevel()) return; // he leaves that one first
    const std::string document = FindDocument();
    if (document.empty()) return; // the one that runs goes on to its end
    const bool isSettled = s_liveEvent.current || s_liveEvent.status == EventFetchStatus::Error ||
                           s_liveEvent.status == EventFetchStatus::BundleFailed;
    if (document != s_liveEvent.document || !isSettled) HandleEventResponseJson(document);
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

void Manager::HandleEventResponseJson(const std::string& document) {
    s_liveEvent.document = document;
    if (engine::Trim(document) == "{}") return Finish(EventFetchStatus::Holdout);
    try {
        constexpr engine::JsonRules k_anyCase{.ignoreCase = true};
        HandleEventResponse(engine::FromJson<VGLiveEventResponse>(engine::ParseJson(document), k_anyCase));
    } catch (const std::exception& error) {
        engine::Log::Error(std::string("Failed to parse event data from server: ") + error.what());
        const bool isIncomplete = dynamic_cast<const MissingKind*>(&error) != nullptr; // that is reported
        if (!isIncomplete) ErrorReporting::RecordException(error);
        Finish(isIncomplete ? EventFetchStatus::BundleFailed : EventFetchStatus::Error);
    }
}

// It comes with the game, and runs as long as the main one.
static EventPtr LoadCurrentQuickEvent(const VGEventDefinition& main) {
    const std::string& name = main.Custom().quickEventName;
    if (main.GetEventType() != VGEventType::Grinding || name.empty()) return nullptr;
    const auto folder = engine::Files::ContentFolder() / "server" / "QuickEventData";
    for (const auto& file : engine::Files::List(folder, "", ".json")) { // never a path from outside
        if (file.stem().string() != name) continue;
        try {
            auto document = engine::FromJson<VGLiveEventResponse>(engine::ReadJsonFile(file));
            document.StartDateTimestamp = main.Document().StartDateTimestamp;
            document.EndDateTimestamp = main.Document().EndDateTimestamp;
            return std::make_shared<VGEventDefinition>(std::move(document));
        } catch (const std::exception& error) {
            engine::Log::Error(file.string() + " can't be played: " + error.what());
        }
    }
    return nullptr;
}

static void FetchPictures(const EventPtr& event) {
    const std::pair<const char*, engine::TexturePtr VGEventDefinition::*> pictures[] = {
        {"teaser", &VGEventDefinition::teaserTexture},
        {"wideTeaser", &VGEventDefinition::wideTeaserTexture},
        {"icon", &VGEventDefinition::iconTexture},
        {"countdown_icon", &VGEventDefinition::countdownIconTexture}};
    for (const auto& [use, texture] : pictures) {
        const std::string path = event->GetExternalResourcePath(use);
        if (path.empty()) continue;
        ImageDownloader::Instance().GetImage(path).Then([event, texture](const auto& picture) {
            const_cast<VGEventDefinition&>(*event).*texture = picture;
        });
    }
}

static void ReportBundles(const LoadedBundles& loaded, const std::string& error) {
    if (error.empty()) return;
    std::string names;
    for (const auto& [name, bundle] : loaded) names += (names.empty() ? "" : ",") + name + "=True";
    ErrorReporting::RecordException("EventBundlesFail", "Failed to load event data",
                                    {{"bundle_event", names}, {"bundle_reason", error}});
}
// So that its pictures are there when the player sees its windows. What fails now is asked for again when its
// level opens.
static void FetchBundles(const VGEventCustomData& custom) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    if (!bundles) return;
    if (!custom.assetBundles.empty())
        bundles->LoadAssetBundlesAsync(custom.assetBundles, {}, ReportBundles, BundlePriority::Medium);
    const std::string& atlas = custom.eventAtlasName;
    const auto bundle = atlas.empty() ? std::nullopt : bundles->GetBundleForAsset(atlas);
    if (!bundle || bundles->IsAssetBundleLoaded(*bundle)) return;
    bundles->LoadAssetBundleAsync(*bundle, [atlas, bundle](const std::optional<std::string>& error) {
        if (error)
            ErrorReporting::RecordException(
                "FailedToLoadEventAtlasException", "Event atlas asset bundle couldn't be loaded",
                {{"atlas_name", atlas}, {"bundle_name", *bundle}, {"error", *error}});
    });
}

static void AddShouts(const VGEventDefinition& event) {
    static std::set<std::string> s_known; // a changed document brings them again
    if (!s_known.insert(event.EventId()).second) return;
    for (const CategoryShoutOverrides& owner : event.Custom().shoutsOverride)
        for (const CategoryShout& category : owner.CategoryShouts)
            for (const std::string& shout : category.Shouts)
                Shouts::AddShout(category.Category, shout, owner.Owner);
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
    AddShouts(*main);
    s_liveEvent.quick = LoadCurrentQuickEvent(*main);
    Choose();
    Finish(main->GetLevelId().empty() ? EventFetchStatus::ClientNeedsUpdate : EventFetchStatus::Success);
    FetchPictures(main);
    FetchBundles(main->Custom());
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

static bool HasReachedMainEvent() {
    return s_liveEvent.main &&
           DrawnObject::GetCampDragonPower() >= s_liveEvent.main->GetDragonPowerThreshold();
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
        DrawnObject::GetCampDragonPower() >= event->GetDragonPowerThreshold())
        EventFlags::Unlock(type);
    return EventFlags::IsUnlocked(type);
}
bool Manager::AreEventsUnlockedForPlayer() {
    const EventPtr event = GetCurrentEvent();
    return event && AreEventsUnlockedForPlayer(event->GetEventType());
}
bool Manager::CanSeeEventPopup() {
    const EventPtr event = GetCurrentEvent();
    return event && DrawnObject::GetCampDragonPower() >= event->GetTeaserDragonPowerThreshold();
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
    const engine::Promise<RpcResponseCode> answer = VGNakamaCompetition::RegisterCompetitionAsync();
    answer.OnSettled([answer, event = s_liveEvent.main] {
        if (s_liveEvent.main == event)
            s_liveEvent.isAllowed = !answer.IsRejected() && answer.Value() == RpcResponseCode::Success;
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

// --- Records ---

SaveData_Event* Manager::GetEventSaveDataForCurrentEvent() {
    if (!s_liveEvent.main) return nullptr;
    const auto record =
        std::ranges::find(userEventData, s_liveEvent.main->EventId(), &SaveData_Event::m_eventId);
    return record == userEventData.end() ? nullptr : &*record;
}
const SaveData_Event* Manager::GetLastGrindingEventSaveData() {
    const SaveData_Event* last = nullptr;
    for (const SaveData_Event& record : userEventData)
        if (record.m_rewardMap && record.m_mainEventUnlocked &&
            VGEventType(record.m_eventType) == VGEventType::Grinding &&
            (!last || record.m_timeOfEventEnd > last->m_timeOfEventEnd))
            last = &record;
    return last;
}
int Manager::GetCurrentEventCurrency() {
    const SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    return record ? record->m_eventProgress : 0;
}
void Manager::UpdateLastCheckedEventProgress() {
    if (SaveData_Event* record = GetEventSaveDataForCurrentEvent())
        record->m_eventProgressSinceLastChecked = record->m_eventProgress;
}
void Manager::SaveCurrentEventRewards() {
    SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (record && s_liveEvent.current) EventPrizes::Remember(*s_liveEvent.current, *record);
}

// A changed answer may want fewer points for a prize: then it is won now.
static void GivePrizesThatCameCloser(const SaveData_Event& record) {
    const VGEventDefinition& event = *s_liveEvent.main;
    const int won = EventPrizes::TiersReached(record),
              due = event.GetEventProgress(record.m_eventProgress).level;
    if (won < due && record.m_eventProgress > 0)
        EventPrizes::GoodsOf(event, won, due).Give([&event] {
            EventPrizes::Remember(event, *Manager::GetEventSaveDataForCurrentEvent());
            return true;
        });
}

void Manager::RaiseScoreTo(std::int64_t score) {
    SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (!record || score - record->m_pointsToTell <= record->m_eventProgress) return;
    record->m_eventProgress = int(std::min<std::int64_t>(score - record->m_pointsToTell, 1'000'000));
    if (record->m_rewardProgressThresholds) GivePrizesThatCameCloser(*record);
    SaveCurrentEventRewards();
}

void Manager::SaveEventData() {
    const VGEventDefinition& main = *s_liveEvent.main;
    SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (!record) {
        EventFlags::ForgetPastEvents();
        if (s_liveEvent.quick)
            EventLands::Close(s_liveEvent.quick->GetLevelId()); // each round is on fresh land
        record = &userEventData.emplace_back();
        record->m_eventId = main.EventId();
        record->m_eventType = int(main.GetEventType());
        record->m_DoubleSpinCosts = main.Custom().doubleSpinCosts;
        record->m_mainEventUnlocked = HasReachedMainEvent();
        record->m_hasUserClaimedEndOfCompetitionNotification = !main.HasCompetition();
    }
    record->m_timeOfEventEnd = main.Document().EndDateTimestamp;
    record->m_eventLevelId = main.GetLevelId();
    record->m_eventAtlasName = main.Custom().eventAtlasName;
    record->m_eventIconName = main.GetExternalResourcePath("icon");
    record->m_eventTeaserUrl = main.GetExternalResourcePath("teaser");
    record->m_eventLocalizedName = main.EventName();
    Choose();
    if (record->m_mainEventUnlocked && record->m_rewardProgressThresholds) GivePrizesThatCameCloser(*record);
    SaveCurrentEventRewards();
}

} // namespace game
