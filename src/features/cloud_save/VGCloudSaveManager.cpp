#include "features/cloud_save/VGCloudSaveManager.h"

#include "analytics/CurrentScreen.h"
#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "features/social/backend/AuthenticationGBSModule.h"
#include "features/social/backend/GameBackendService.h"
#include "features/social/backend/IdLinkEvent.h"
#include "features/social/backend/PersistencyGBSModule.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/SceneAttachment.h"
#include "game/HalcyraAppConfig.h"
#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGPersistance.h"
#include "save/engine/VGSyncManager.h"

namespace game {

static constexpr const char* k_errorTag = "CloudSave";

void SendCloudSaveEvent(const std::string& type, const std::string& screen, const std::string& detail) {
    VGAnalyticsHelper::EventFields fields{{"type", type}, {"screen", screen}};
    if (!detail.empty()) fields.Set("details", detail);
    VGAnalyticsHelper::SendEvent("fb_cloud_funnel", fields);
}
static void LogCloud(const std::string& message) {
    engine::Log::Info("[Save][Cloud] " + message);
    ErrorReporting::RecordLog("[Save][Cloud] " + message);
}

VGCloudSaveManager& VGCloudSaveManager::Instance() {
    static VGCloudSaveManager s_instance;
    return s_instance;
}

// --- What is remembered ---

void VGCloudSaveManager::ReadState() {
    ++m_timesLinked;
    try {
        m_state = Import<SaveData_Cloud>(VGSyncManager::Instance()->GetGameState(SaveData_Cloud::FileID));
    } catch (const SaveError& error) { // signing in again mends it
        ErrorReporting::RecordException(error);
        m_state = {};
    }
    Globals::SetHasCloudSaveCrashlyticsKey(m_state.IsActive);
}

void VGCloudSaveManager::Initialize() {
    ReadState();
    MigrateOldState();
    VGCloudSaveLogging::CloudState = &m_state;
    if (!std::exchange(m_isListening, true)) {
        SaveEvents::Saving += [this](VGSyncAction& files) { OnSaving(files); };
        SaveEvents::Saved += [this](bool mayUpload) { OnSaved(mayUpload); };
        SaveEvents::Replaced += [this] { ReadState(); };
    }
    if (!m_state.IsActive && !HalcyraAppConfig::Settings.ForceGamesparksConnection)
        return LogCloud("Cloud save isn't active. Won't connect");
    VGServices::InitBackendService();
    Connect()
        .Then([this](bool) {
            if (CanSave()) VGCloudSaveLogging::AddBreadcrumb("postVGServicesInitAwake");
            CloudSavePending();
        })
        .Forget();
}

// Older versions kept the same in three other places.
void VGCloudSaveManager::MigrateOldState() {
    constexpr const char *k_time = "last_sync_time", *k_active = "is_cloud_sync_enabled",
                         *k_pending = "pending_data";
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    if (store->HasKey(k_time)) {
        m_lastSuccessfulSync = SyncInfo{engine::DateTime::FromFileTime(store->GetLong(k_time)).ToUtc()};
        store->Remove(k_time);
        SendCloudSaveEvent("migrate", VGAnalyticsHelper::GetCurrentScreenId(), "time");
    }
    if (!store->HasKey(k_active) && !VGPersistance::Has(k_pending)) return;
    if (store->GetBool(k_active)) m_state.IsActive = true;
    if (m_state.PendingFiles.IsEmpty())
        m_state.PendingFiles = VGPersistance::GetObject<engine::OrderedSet<std::string>>(k_pending).value_or(
            engine::OrderedSet<std::string>());
    PersistCloudState();
    store->Remove(k_active);
    VGPersistance::Delete(k_pending);
    SendCloudSaveEvent("migrate", VGAnalyticsHelper::GetCurrentScreenId(), "storage");
}

void VGCloudSaveManager::PersistCloudState() const {
    VGCloudSaveLogging::AddBreadcrumb("SaveCloudData");
    VGSyncManager* saves = VGSyncManager::Instance();
    if (saves && saves->IsEnabled())
        saves->ApplyActionToGameState({SyncAction_ReplaceFile{SaveData_Cloud::FileID, Export(m_state)}});
}

void VGCloudSaveManager::SetActive(bool isActive) {
    Globals::SetHasCloudSaveCrashlyticsKey(isActive);
    if (std::exchange(m_state.IsActive, isActive) == isActive) return;
    ++m_timesLinked;
    PersistCloudState();
}

void VGCloudSaveManager::OnSaving(VGSyncAction& files) {
    if (!m_state.IsActive) return;
    for (const SyncAction& step : files.Payload()) {
        const std::string& file =
            std::visit([](const auto& change) -> const std::string& { return change.file; }, step);
        m_state.PendingFiles.Add(file);
        m_onTheirWay.erase(file);
    }
    files.Add(SyncAction_ReplaceFile{SaveData_Cloud::FileID, Export(m_state)});
}
void VGCloudSaveManager::OnSaved(bool mayUpload) {
    if (!mayUpload) return;
    if (m_state.IsActive && !m_isAuthenticated) Connect().Forget(); // the last try may have failed
    if (CanSave()) VGCloudSaveLogging::AddBreadcrumb("CloudSave");
    CloudSavePending();
}
void VGCloudSaveManager::OnGameLoaded() {
    m_isGameLoaded = true;
    if (CanSave()) VGCloudSaveLogging::AddBreadcrumb("Coroutine_LoadGameData");
    CloudSavePending();
}
void VGCloudSaveManager::OnApplicationPause() {
    if (m_state.IsActive && m_isSyncing)
        m_lastSync = SyncInfo{engine::Clock::UtcNow(), true}; // unless it ends well
}

void VGCloudSaveManager::Deactivate(const std::string& reason) {
    SetActive(false);
    LogCloud("Deactivated cloud save due to reason: " + reason);
    VGAnalyticsHelper::SendPlainEvent(
        "fb_cloud_funnel",
        {{"type", "deactivate"}, {"screen", VGAnalyticsHelper::GetCurrentScreenId()}, {"details", reason}});
}
void VGCloudSaveManager::ForceDeactivate() {
    m_state = {};
    Globals::SetHasCloudSaveCrashlyticsKey(false);
    LogCloud("Force deactivated cloud save!");
}

// --- Signing in to the backend ---

bool VGCloudSaveManager::IsReady() const {
    const IGameBackendService* backend = VGServices::GetGameBackendService();
    return m_isAuthenticated && backend && backend->IsAuthenticated();
}

engine::Promise<bool> VGCloudSaveManager::Connect() {
    if (m_isAuthenticated) return engine::Promise<bool>::Resolved(true);
    if (m_isAuthenticating) return m_authentication;
    m_isAuthenticating = true;
    m_authentication = {};
    const engine::Promise<bool> outcome = m_authentication;
    if (AuthenticationGBSModule* backend = GameBackendModules::AuthenticationModule())
        backend->Authenticate([this] { OnSignedIn(); }, [this](const auto& error) { OnSignInFailed(error); });
    else
        EndAuthentication(false);
    return outcome;
}

void VGCloudSaveManager::OnSignedIn() {
    AuthenticationGBSModule& backend = *GameBackendModules::AuthenticationModule();
    IdLinkEvent::LinkGameSparks(backend.PlayerId());
    SceneAttachment::KillCoroutine(m_gracePeriod);
    // While the whole game has yet to go up, this device isn't the one that may write: that upload makes it
    // so.
    if (!m_state.IsActive || m_state.IsWholeSaveDue) return EndAuthentication(true);
    backend.IsPlayerActive(
        [this](bool isActive, const std::string& reason) {
            if (!isActive && m_state.IsActive) {
                LogCloud("Another device keeps the copy now: " + reason);
                Deactivate("no_longer_active");
            }
            EndAuthentication(true);
        },
        [this](const GameBackendServiceException& error) {
            ErrorReporting::LogErrorToAnalytics("Error while calling IsPlayerActive", error.what(),
                                                k_errorTag);
            if (VGCloudHandler::ShouldDeactivatePlayer(error)) Deactivate("server_handled_error");
            EndAuthentication(true);
        });
}

void VGCloudSaveManager::OnSignInFailed(const GameBackendServiceException& error) {
    const std::string problem = error.what();
    if (!m_gracePeriod.IsRunning()) // the line may only be late
        m_gracePeriod = SceneAttachment::AttachCoroutine(ReportUnlessConnected(problem));
    EndAuthentication(false);
}
engine::Routine VGCloudSaveManager::ReportUnlessConnected(std::string problem) {
    const engine::RealSeconds patience{HalcyraAppConfig::Settings.GameSparksSocketReconnectTimeout};
    co_await patience;
    ErrorReporting::LogErrorToAnalytics("Error while authenticating to backend", problem, k_errorTag);
}

// The backend also tells when the line was lost, and when it has come back.
void VGCloudSaveManager::EndAuthentication(bool isDone) {
    m_isAuthenticating = false;
    m_isAuthenticated = isDone;
    if (isDone) SendCloudSaveEvent("init_success", VGAnalyticsHelper::GetCurrentScreenId());
    m_authentication.Resolve(isDone);
    CloudSavePending();
}

// --- Linking an account ---

engine::Promise<CloudActivation> VGCloudSaveManager::ActivateWithFacebook(const std::string& accessToken) {
    return Activate(&PersistencyGBSModule::SyncDataWithFacebookAuth, accessToken);
}
engine::Promise<CloudActivation> VGCloudSaveManager::ActivateWithApple(const std::string& userId) {
    return Activate(&PersistencyGBSModule::SyncDataWithAppleAuth, userId);
}

engine::Promise<CloudActivation> VGCloudSaveManager::Activate(Sync sync, const std::string& proof) {
    using enum ActivationResult;
    const auto now = [](ActivationResult result, const char* detail) {
        return engine::Promise<CloudActivation>::Resolved(CloudActivation{result, nullptr, detail});
    };
    if (m_state.IsActive) return now(Success, "already_active");
    if (!IsReady()) return now(ErrorGeneric, "not_ready");
    if (m_isActivating) return now(ErrorGeneric, "already_activating");
    m_isActivating = true;
    engine::Promise<CloudActivation> outcome;
    (GameBackendModules::PersistencyModule()->*sync)(
        proof, [this, outcome](const CloudFiles& data) mutable { outcome.Resolve(OnLinked(data)); },
        [this, outcome](const GameBackendServiceException& error) mutable {
            const bool isLinked = VGCloudHandler::IsMultipleAccountLinkError(error);
            if (!isLinked)
                ErrorReporting::RecordException("CloudSaveException", "Exception while linking an account",
                                                {{"gbs_exception_msg", error.what()}});
            outcome.Resolve(isLinked ? FailToActivate(ErrorAlreadyLinked, "already_linked")
                                     : FailToActivate(ErrorGeneric, "unhandled_exception"));
        });
    return outcome;
}

CloudActivation VGCloudSaveManager::FailToActivate(ActivationResult result, const std::string& detail) {
    LogCloud("The account wasn't linked: " + detail);
    SetActive(false);
    m_isActivating = false;
    return {result, nullptr, detail};
}

CloudActivation VGCloudSaveManager::OnLinked(const CloudFiles& remoteData) {
    const bool hasSave = remoteData.Contains(VGCloudHandler::SAVE_DATA_KEY);
    if (hasSave != remoteData.Contains(VGCloudHandler::SAVE_METADATA_KEY))
        return FailToActivate(ActivationResult::ErrorGeneric, "invalid_data");
    if (hasSave) {
        CloudMismatchPtr mismatch = VGCloudHandler::CreateMismatchData(remoteData);
        if (!mismatch) return FailToActivate(ActivationResult::ErrorGeneric, "failed_mismatch");
        return {ActivationResult::Mismatch, std::move(mismatch)};
    }
    LogCloud("There is no remote data! Cloud is activated!");
    m_isActivating = false;
    m_state.IsWholeSaveDue = true; // before anything of it goes up alone
    SetActive(true);
    return {};
}

} // namespace game
