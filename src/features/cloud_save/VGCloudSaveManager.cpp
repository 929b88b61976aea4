#include "features/cloud_save/VGCloudSaveManager.h"

#include "analytics/CurrentScreen.h"
#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "features/social/backend/AuthenticationGBSModule.h"
#include "features/social/backend/GameBackendService.h"
#include "features/social/backend/IdLinkEvent.h"
#include "features/social/backend/PersistencyGBSModule.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/SceneAttachment.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGPersistance.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace game {

static constexpr const char* k_errorTag = "CloudSave";

void SendCloudSaveEvent(const std::string& type, const std::string& screen, const std::string& detail) {
    VGAnalyticsHelper::EventFields fields{{"type", type}, {"screen", screen}};
    if (!detail.empty()) fields.Set("details", detail);
    VGAnalyticsHelper::SendEvent("fb_cloud_funnel", fields);
}

VGCloudSaveManager& VGCloudSaveManager::Instance() {
    static VGCloudSaveManager s_instance;
    return s_instance;
}

void VGCloudSaveManager::Log(const std::string& message) {
    engine::Log::Info("[Save][Cloud] " + message);
    ErrorReporting::RecordLog("[Save][Cloud] " + message);
}
void VGCloudSaveManager::LogException(const GameBackendServiceException& error, const std::string& message) {
    ErrorReporting::RecordException("CloudSaveException", message, {{"gbs_exception_msg", error.what()}});
}
// A slow line isn't worth a report of its own.
void VGCloudSaveManager::ReportError(const GameBackendServiceException& error, const std::string& message) {
    if (error.rawAsJson.find("timeout") == std::string::npos) LogException(error, message);
    ErrorReporting::LogErrorToAnalytics(message, error.what(), k_errorTag);
}

static const SupportFact s_cloudSaveFact("cloud_save_active", [] {
    return engine::Json(VGCloudSaveManager::Instance().IsActive());
});

// --- What is remembered ---

void VGCloudSaveManager::ReadState() {
    ++m_timesLinked;
    const auto saved = VGSaveLoad::Load<SaveData_Cloud>();
    if (!saved) Log("Could not save state from database. Initializing a new one");
    m_state = saved ? *saved : SaveData_Cloud(); // signing in again mends it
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
        return Log("Cloud save isn't active. Won't connect");
    Log("Cloud save is active. Initing service and connecting...");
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
    const bool wasActive = store->GetBool(k_active);
    const auto waiting = m_state.PendingFiles.IsEmpty()
                             ? VGPersistance::GetObject<engine::OrderedSet<std::string>>(k_pending)
                             : std::nullopt;
    if (wasActive) m_state.IsActive = true;
    if (waiting) m_state.PendingFiles = *waiting;
    if (wasActive || waiting) { // else the next start looks again
        PersistCloudState();
        store->Remove(k_active);
        VGPersistance::Delete(k_pending);
    }
    SendCloudSaveEvent("migrate", VGAnalyticsHelper::GetCurrentScreenId(), "storage");
}

void VGCloudSaveManager::PersistCloudState() const {
    Log(fmt::format("Persisting cloud state: IsActive={}, PendingFileCount={}",
                    engine::ToText(m_state.IsActive), m_state.PendingFiles.Size()));
    VGCloudSaveLogging::AddBreadcrumb("SaveCloudData");
    VGSyncManager* saves = VGSyncManager::Instance();
    if (saves && saves->IsEnabled())
        saves->ApplyActionToGameState({SyncAction_ReplaceFile{SaveData_Cloud::FileID, Export(m_state)}});
}

void VGCloudSaveManager::SetActive(bool isActive) {
    Globals::SetHasCloudSaveCrashlyticsKey(isActive);
    if (std::exchange(m_state.IsActive, isActive) == isActive) return;
    Log(fmt::format("Cloud active state changed {} -> {}", engine::ToText(!isActive),
                    engine::ToText(isActive)));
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
    if (!m_state.IsActive || !m_isSyncing) return;
    Log("Application got paused while syncing. Flagging sync failed for current session");
    m_lastSync = SyncInfo{engine::Clock::UtcNow(), true}; // unless it ends well
}

void VGCloudSaveManager::Deactivate(const std::string& reason) {
    SetActive(false);
    Log("Deactivated cloud save due to reason: " + reason);
    VGAnalyticsHelper::SendPlainEvent(
        "fb_cloud_funnel",
        {{"type", "deactivate"}, {"screen", VGAnalyticsHelper::GetCurrentScreenId()}, {"details", reason}});
}
void VGCloudSaveManager::ForceDeactivate() {
    m_state = {};
    Globals::SetHasCloudSaveCrashlyticsKey(false);
    Log("Force deactivated cloud save!");
}

// --- Signing in to the backend ---

bool VGCloudSaveManager::IsReady() const {
    const IGameBackendService* backend = VGServices::GetGameBackendService();
    return m_isAuthenticated && backend && backend->IsAuthenticated();
}

engine::Promise<bool> VGCloudSaveManager::Connect() {
    if (m_isAuthenticated) {
        Log("Already authenticated!");
        return engine::Promise<bool>::Resolved(true);
    }
    if (m_isAuthenticating) {
        Log("Authentication in progress!");
        return m_authentication;
    }
    if (m_isLineLost) return engine::Promise<bool>::Resolved(false);
    Log("Authenticating cloud save...");
    Log(fmt::format("Pending data stats: Count={}, Files=[{}]", m_state.PendingFiles.Size(),
                    fmt::join(m_state.PendingFiles, ", ")));
    m_isAuthenticating = true;
    m_authentication = {};
    const engine::Promise<bool> outcome = m_authentication;
    if (AuthenticationGBSModule* backend = GameBackendModules::AuthenticationModule()) {
        backend->Authenticate([this] { OnSignedIn(); }, [this](const auto& error) { OnSignInFailed(error); });
    } else {
        Log("Failed to initialize Cloud Save! GameBackend Authentication module is not ready!");
        EndAuthentication(false);
    }
    return outcome;
}

void VGCloudSaveManager::OnSignedIn() {
    AuthenticationGBSModule& backend = *GameBackendModules::AuthenticationModule();
    Log("Authenticated successfully");
    m_isLineLost = false;
    IdLinkEvent::LinkGameSparks(backend.PlayerId());
    if (m_gracePeriod.IsRunning()) {
        Log("We've established connection while in the socket reconnect grace period!");
        SceneAttachment::KillCoroutine(m_gracePeriod);
    }
    // While the whole game has yet to go up, this device isn't the one that may write: that upload makes it
    // so.
    if (!m_state.IsActive || m_state.IsWholeSaveDue) return EndAuthentication(true);
    backend.IsPlayerActive(
        [this](bool isActive, const std::string& reason) {
            if (!isActive && m_state.IsActive) {
                Log("Another device keeps the copy now: " + reason);
                Deactivate("no_longer_active");
            }
            EndAuthentication(true);
        },
        [this](const GameBackendServiceException& error) {
            ReportError(error, "Error while calling IsPlayerActive");
            if (VGCloudHandler::ShouldDeactivatePlayer(error)) Deactivate("server_handled_error");
            EndAuthentication(true);
        });
}

void VGCloudSaveManager::OnSignInFailed(const GameBackendServiceException& error) {
    const std::string problem = error.what();
    Log("Error while authenticating to backend: " + problem);
    m_isLineLost = problem == AuthenticationGBSModule::k_lineIsLost;
    if (!m_isLineLost) {
        ReportError(error, "Error while authenticating to backend");
    } else if (m_gracePeriod.IsRunning()) {
        Log("Socket connection failed again while in the grace period!");
    } else { // the line may only be late
        Log("Starting countdown on the socket reconnect grace period");
        m_gracePeriod = SceneAttachment::AttachCoroutine(ReportUnlessConnected(problem));
    }
    EndAuthentication(false);
}
engine::Routine VGCloudSaveManager::ReportUnlessConnected(std::string problem) {
    const engine::RealSeconds patience{HalcyraAppConfig::Settings.GameSparksSocketReconnectTimeout};
    co_await patience;
    Log("Socket reconnect grace period timed out!");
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
    return Activate({"Facebook", &PersistencyGBSModule::SyncDataWithFacebookAuth, "SyncDataWithFacebookAuth"},
                    accessToken);
}
engine::Promise<CloudActivation> VGCloudSaveManager::ActivateWithApple(const std::string& userId) {
    return Activate({"Apple", &PersistencyGBSModule::SyncDataWithAppleAuth, "ActivateWithApple"}, userId);
}

engine::Promise<CloudActivation> VGCloudSaveManager::Activate(const Account& account,
                                                              const std::string& proof) {
    using enum ActivationResult;
    const auto now = [](ActivationResult result, const char* detail, const char* message) {
        Log(message);
        return engine::Promise<CloudActivation>::Resolved(CloudActivation{result, nullptr, detail});
    };
    if (m_state.IsActive) return now(Success, "already_active", "Cloud save is already active!");
    if (!IsReady()) return now(ErrorGeneric, "not_ready", "Cloud save is not ready for activation!");
    if (m_isActivating) return now(ErrorGeneric, "already_activating", "Already activating cloud save!");
    m_isActivating = true;
    Log("Activating cloud save with " + account.service + "...");
    engine::Promise<CloudActivation> outcome;
    (GameBackendModules::PersistencyModule()->*account.sync)(
        proof,
        [this, outcome, account](const CloudFiles& data) mutable {
            Log("Activation with " + account.service + " is successful");
            outcome.Resolve(OnLinked(data));
        },
        [this, outcome, account](const GameBackendServiceException& error) mutable {
            const bool isLinked = VGCloudHandler::IsMultipleAccountLinkError(error);
            if (isLinked)
                Log("This game is already linked with a different " + account.service + " account!");
            else
                LogException(error, "Exception while calling " + account.call);
            outcome.Resolve(isLinked ? FailToActivate(ErrorAlreadyLinked, "already_linked")
                                     : FailToActivate(ErrorGeneric, "unhandled_exception"));
        });
    return outcome;
}

CloudActivation VGCloudSaveManager::FailToActivate(ActivationResult result, const std::string& detail) {
    Log("The account wasn't linked: " + detail);
    SetActive(false);
    m_isActivating = false;
    return {result, nullptr, detail};
}

CloudActivation VGCloudSaveManager::OnLinked(const CloudFiles& remoteData) {
    const bool hasSave = remoteData.Contains(VGCloudHandler::SAVE_DATA_KEY);
    if (hasSave != remoteData.Contains(VGCloudHandler::SAVE_METADATA_KEY)) {
        Log(std::string("Remote data is not valid! Keys=[") +
            (hasSave ? VGCloudHandler::SAVE_DATA_KEY : VGCloudHandler::SAVE_METADATA_KEY) + "]");
        return FailToActivate(ActivationResult::ErrorGeneric, "invalid_data");
    }
    if (hasSave) {
        Log("Received remote data! Creating a mismatch");
        CloudMismatchPtr mismatch = VGCloudHandler::CreateMismatchData(remoteData);
        if (!mismatch) {
            Log("Failed to create mismatch data!");
            return FailToActivate(ActivationResult::ErrorGeneric, "failed_mismatch");
        }
        return {ActivationResult::Mismatch, std::move(mismatch)};
    }
    Log("There is no remote data! Cloud is activated!");
    m_isActivating = false;
    m_state.IsWholeSaveDue = true; // before anything of it goes up alone
    SetActive(true);
    return {};
}

} // namespace game
