#pragma once

#include "engine/base/DateTime.h"
#include "engine/object/Promise.h"
#include "engine/object/Routine.h"
#include "engine/object/Task.h"
#include "features/cloud_save/VGCloudHandler.h"
#include "save/records/SaveData_Cloud.h"

#include <optional>
#include <set>
#include <string>

namespace game {

class VGSyncAction;
class VGSyncObject;
class PersistencyGBSModule;

ENUM(ActivationResult, int, Success = 0, Mismatch, ErrorAlreadyLinked, ErrorGeneric)

struct CloudActivation {
    ActivationResult result = ActivationResult::Success;
    // The player has to choose; until ResolveMismatch nothing else begins.
    CloudMismatchPtr mismatch = nullptr;
    std::string detail = {}; // for statistics
};

// Keeps a copy of the player's saves in the cloud, once they belong to one of his accounts.
//
// Each save notes in the same step which files changed. They go up whenever the backend can be reached, and
// what goes wrong there is tried again with the next save. A game takes another's place as a whole or not at
// all, here and there.
class VGCloudSaveManager {
public:
    static VGCloudSaveManager& Instance();

    void Initialize(); // once the saves are open
    void OnGameLoaded();
    void OnApplicationPause();

    bool IsActive() const { return m_state.IsActive; }
    // The copy lags.
    bool HasPending() const { return m_state.IsWholeSaveDue || !m_state.PendingFiles.IsEmpty(); }
    bool IsReady() const; // this device is signed in to the backend
    bool IsActivating() const { return m_isActivating; }
    bool IsBusy() const { return m_isAuthenticating || m_isActivating || m_isSyncing; }
    struct SyncInfo {
        engine::DateTime Time; // UTC
        bool Failed = false;
    };
    bool DidLastSyncFail() const { return m_lastSync && m_lastSync->Failed; }
    const std::optional<SyncInfo>& LastSuccessfulSync() const { return m_lastSuccessfulSync; }

    engine::Promise<bool> Connect();

    // Links the game to an account that the player has signed in to.
    engine::Promise<CloudActivation> ActivateWithFacebook(const std::string& accessToken);
    engine::Promise<CloudActivation> ActivateWithApple(const std::string& userId);
    // The choice between two games. Gives "", or why it failed; then both are as they were, and cloud save is
    // off.
    std::string ResolveMismatch(const CloudMismatchPtr& mismatch, VGCloudSaveMismatch::Action action);
    // The other game is whole, and this version understands it.
    static bool CanLoad(const VGCloudSaveMismatch& mismatch);

    void CloudSaveAll(); // everything goes up, in place of what lies there
    void Deactivate(const std::string& reason);
    void ForceDeactivate(); // without a word: the player's data go

private:
    VGCloudSaveManager() = default;

    static void Log(const std::string& message); // reports of crashes have it, too
    static void LogException(const GameBackendServiceException& error, const std::string& message);
    static void ReportError(const GameBackendServiceException& error, const std::string& message);

    void ReadState();
    void MigrateOldState();
    void SetActive(bool isActive);
    void PersistCloudState() const;
    void OnSaving(VGSyncAction& files);
    void OnSaved(bool mayUpload);

    void OnSignedIn();
    void OnSignInFailed(const GameBackendServiceException& error);
    void EndAuthentication(bool isDone);
    engine::Routine ReportUnlessConnected(std::string problem);

    using Sync = void (PersistencyGBSModule::*)(const std::string&, std::function<void(const CloudFiles&)>,
                                                std::function<void(const GameBackendServiceException&)>);
    struct Account {
        std::string service;
        Sync sync;
        std::string call; // as reports name it
    };
    engine::Promise<CloudActivation> Activate(const Account& account, const std::string& proof);
    CloudActivation OnLinked(const CloudFiles& remoteData);
    CloudActivation FailToActivate(ActivationResult result, const std::string& detail);
    std::string LoadFromRemote(const VGCloudSaveMismatch& mismatch);

    bool CanSave() const;
    void CloudSavePending();
    engine::Task<> Upload();
    engine::Task<bool> UploadNext();
    std::vector<std::string> FilesToUpload();
    using Documents = std::vector<std::pair<std::string, VGSyncObject>>;
    bool ReadForUpload(const std::vector<std::string>& files, Documents& documents);

    SaveData_Cloud m_state;
    std::set<std::string> m_onTheirWay; // files of the upload under way that haven't changed since
    std::set<std::string> m_unreadable; // in this pass
    int m_timesLinked = 0;              // answers to what was asked for another link count no more
    bool m_isListening = false, m_isGameLoaded = false;
    bool m_isLineLost = false; // the backend signs in by itself once it is back
    bool m_isAuthenticated = false, m_isAuthenticating = false, m_isActivating = false, m_isSyncing = false;
    engine::Promise<bool> m_authentication;
    engine::RoutineHandle m_gracePeriod;
    std::optional<SyncInfo> m_lastSync, m_lastSuccessfulSync;
};

// A step of the player's way through signing in and choosing.
void SendCloudSaveEvent(const std::string& type, const std::string& screen, const std::string& detail = {});

} // namespace game
