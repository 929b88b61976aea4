// Which of two games goes on. Each takes the other's place in one step, so that one of them is always whole.
#include "features/cloud_save/VGCloudSaveManager.h"
#include "framework/infra/VGJson.h"
#include "framework/logging/ErrorReporting.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/SaveLoad.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSyncManager.h"
#include "save/old/SaveMigration.h"
#include "save/records/SaveData_PlayerData.h"

namespace game {

std::string VGCloudSaveManager::ResolveMismatch(const CloudMismatchPtr& mismatch,
                                                VGCloudSaveMismatch::Action action) {
    using Action = VGCloudSaveMismatch::Action;
    m_isActivating = false;
    std::string problem;
    if (action == Action::LoadFromRemote) problem = mismatch ? LoadFromRemote(*mismatch) : "invalid_data";
    if (action == Action::KeepLocalAndDisconnect || !problem.empty()) {
        Log(problem.empty() ? "Keeping local save. Cloud save is not activated!"
                            : "Aborting download: " + problem);
        SetActive(false);
    } else if (action == Action::OverrideRemoteWithLocal) {
        Log("Uploading local save! Cloud is activated!");
        m_state.IsWholeSaveDue = true; // until this game is there as a whole, nothing of it goes up alone
        SetActive(true);
        VGCloudSaveLogging::AddBreadcrumb("OnUploadLocal");
        CloudSavePending();
    }
    return problem;
}

namespace {
// The other game, as the store takes it.
struct RemoteGame {
    std::map<std::string, VGSyncObject> documents;
    bool hasOldFiles = false;
    std::string problem = {}; // "" when it can be played
};
} // namespace

static RemoteGame ReadRemoteGame(const VGCloudSaveMismatch& mismatch) {
    const std::string* text = mismatch.remoteData.Find(VGCloudHandler::SAVE_DATA_KEY);
    if (!text || text->empty()) return {.problem = "invalid_data"};
    const auto files = VGJson::Deserialize<CloudFiles>(*text);
    if (!files) return {.problem = "deserialize_fail"};
    auto split = SplitMigratedData(*files);
    if (!split) return {.problem = "fail_split"};

    RemoteGame game{std::move(split->dataSyncObject), !split->dataBinary.empty()};
    for (auto& old : SaveMigration::DeserializeSaveDataIntoSyncObjects(split->dataBinary))
        game.documents.try_emplace(old.file, std::move(old.document));
    game.documents.erase(VGCloudHandler::SAVE_METADATA_KEY);
    game.documents.erase(SaveData_Cloud::FileID);
    // An empty one was cleared there.
    std::erase_if(game.documents, [](const auto& document) { return document.second.IsEmpty(); });
    try {
        for (const auto& [file, bytes] : split->dataBinary)
            if (file != SaveMigration::k_neverRead && !game.documents.contains(file))
                throw SaveError("it can't be read", file);
        for (const auto& [file, document] : game.documents) SaveMigration::RequireReadable(file, document);
    } catch (const SaveError& error) {
        ErrorReporting::RecordException(error);
        return {.problem = "fail_syncobject"};
    }
    if (!game.documents.contains(SaveData_PlayerData::FileID)) game.problem = "invalid_data";
    return game;
}

bool VGCloudSaveManager::CanLoad(const VGCloudSaveMismatch& mismatch) {
    return ReadRemoteGame(mismatch).problem.empty();
}

std::string VGCloudSaveManager::LoadFromRemote(const VGCloudSaveMismatch& mismatch) {
    Log("Download remote save...");
    RemoteGame game = ReadRemoteGame(mismatch);
    if (!game.problem.empty()) return game.problem;
    Log("Remote data is ready. We will be saving locally");
    // Old files go up as documents.
    const SaveData_Cloud state{.IsActive = true, .IsWholeSaveDue = game.hasOldFiles};
    std::vector<SyncAction_ReplaceFile> save{{SaveData_Cloud::FileID, Export(state)}};
    VGCloudSaveLogging::Clear();
    for (auto& [file, document] : game.documents) {
        VGCloudSaveLogging::SetFileData(file, static_cast<int>(document.GetCount()), TimeOfSave(document));
        save.push_back({file, std::move(document)});
    }
    VGCloudSaveLogging::SendEvent("download_success", true);
    if (!VGSyncManager::Instance()->ReplaceAllData(save)) {
        VGCloudSaveLogging::SendEvent("cloudsave_sync_failed", true);
        return "local_save";
    }
    SaveLoad::SAVE_DISABLED = true; // what is on the screen is the game that was left
    SaveEvents::Replaced();
    VGCloudSaveLogging::SendEvent("cloudsave_sync_success", false);
    if (game.hasOldFiles) {
        Log("Some of the files needed migration. We will upload them back to cloud!");
        VGCloudSaveLogging::AddBreadcrumb("OnDownloadRemote");
    }
    Log("Remote data is saved to disk successfully! Cloud save is active");
    return {};
}

} // namespace game
