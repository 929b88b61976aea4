// What the cloud save sends.
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/object/Background.h"
#include "features/cloud_save/CloudBatches.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSyncManager.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

static constexpr std::size_t k_largestUpload = 3 << 20; // the backend refuses more than 4 MB

// As many as fit into one upload.
static CloudFiles Pack(const std::vector<std::pair<std::string, VGSyncObject>>& documents) {
    CloudFiles files;
    std::size_t size = 0;
    for (const auto& [file, document] : documents) {
        std::string payload = Compress(document);
        size += payload.size();
        if (size > k_largestUpload && !files.IsEmpty()) break;
        files.Set(file, std::move(payload));
    }
    return files;
}

// The copy is worth nothing without it.
static bool IsVital(const std::string& file) {
    return !file.starts_with("Level_") || file == Globals::k_homeLevelID;
}

// The most important first, should they not fit into one upload.
static std::vector<std::string> AllFiles(const VGSyncManager& saves) {
    std::vector<std::string> files = saves.GetFilenames();
    std::erase(files, SaveData_Cloud::FileID);
    std::ranges::stable_partition(files, IsVital);
    return files;
}

static void NoteForReport(const std::string& file, const VGSyncObject& document) {
    if (!HalcyraAppConfig::Settings.EnableCloudLoggingEvent) return; // to measure a text takes a while
    VGCloudSaveLogging::SetFileData(file, static_cast<int>(document.ToString().size()), TimeOfSave(document));
}

bool VGCloudSaveManager::CanSave() const {
    const VGSyncManager* saves = VGSyncManager::Instance();
    return m_state.IsActive && m_isGameLoaded && saves && saves->IsEnabled() && IsReady();
}

void VGCloudSaveManager::CloudSaveAll() {
    m_state.IsWholeSaveDue = true;
    PersistCloudState();
    VGCloudSaveLogging::AddBreadcrumb("CloudSaveAll");
    CloudSavePending();
}

void VGCloudSaveManager::CloudSavePending() {
    if (!m_isSyncing && HasPending() && CanSave()) Upload().Forget();
}

engine::Task<> VGCloudSaveManager::Upload() {
    m_isSyncing = true;
    m_unreadable.clear();
    try {
        const engine::Promise<void> nextFrame = engine::Delay(0); // what is saved in one moment goes together
        co_await nextFrame;
        for (bool goesOn = true; goesOn && CanSave();) {
            const engine::Task<bool> upload = UploadNext();
            goesOn = co_await upload;
        }
    } catch (const engine::Error& error) { // the next save tries again
        engine::Log::Exception(error, "while saving to the cloud");
    }
    m_isSyncing = false;
}

std::vector<std::string> VGCloudSaveManager::FilesToUpload() {
    if (m_state.IsWholeSaveDue) {
        const std::vector<std::string> all = AllFiles(*VGSyncManager::Instance());
        m_state.PendingFiles.Clear();
        for (const std::string& file : all) m_state.PendingFiles.Add(file);
        return all;
    }
    std::vector<std::string> waiting;
    for (const std::string& file : m_state.PendingFiles)
        if (!m_unreadable.contains(file)) waiting.push_back(file);
    const CloudBatch batch = ChooseCloudBatch(waiting);
    for (const std::string& file : batch.outdated) m_state.PendingFiles.Erase(file);
    if (!batch.outdated.empty()) PersistCloudState();
    return batch.files;
}

// Leaves out what can't be read. False when nothing may go up without it.
bool VGCloudSaveManager::ReadForUpload(const std::vector<std::string>& files, Documents& documents) {
    m_onTheirWay.clear();
    for (const std::string& file : files) {
        try {
            VGSyncObject document = VGSyncManager::Instance()->GetGameState(file); // empty: it was cleared
            NoteForReport(file, document);
            documents.emplace_back(file, std::move(document));
            m_onTheirWay.insert(file);
        } catch (const SaveError& error) { // it must not clear the copy
            engine::Log::Error("It can't go into the cloud: " + std::string(error.what()));
            ErrorReporting::RecordException("CloudSaveCompressFail", "Cloud save failed to compress file",
                                            {{"filename", file}});
            m_unreadable.insert(file);
            if (m_state.IsWholeSaveDue && IsVital(file)) return false;
        }
    }
    return true;
}

// False when there is nothing more to send, or it must wait.
engine::Task<bool> VGCloudSaveManager::UploadNext() {
    const bool isWhole = m_state.IsWholeSaveDue;
    const std::vector<std::string> waiting = FilesToUpload();
    Documents documents;
    if (!ReadForUpload(waiting, documents)) co_return false;
    if (documents.empty()) co_return !m_unreadable.empty() && !waiting.empty();

    const int linking = m_timesLinked;
    const auto pack = [documents = std::move(documents)] { return Pack(documents); };
    const engine::Promise<CloudFiles> packing = HalcyraAppConfig::Settings.UseAsyncCompressCloudsave
                                                    ? engine::InBackground(pack)
                                                    : engine::Promise<CloudFiles>::Resolved(pack());
    const CloudFiles files = co_await packing;
    Log(fmt::format("Fetched data to upload. Count={}, IsPartial={}. Starting upload...", files.Size(),
                    engine::ToText(!isWhole)));
    std::erase_if(m_onTheirWay, [&](const std::string& file) { return !files.Contains(file); });
    const engine::Promise<VGCloudHandler::Result> sending = VGCloudHandler::UploadSaveData(files, !isWhole);
    const VGCloudHandler::Result result = co_await sending;
    if (linking != m_timesLinked) co_return true; // it was another game's

    const bool isDone = result == VGCloudHandler::Result::Success;
    m_lastSync = SyncInfo{engine::Clock::UtcNow(), !isDone};
    if (!isDone) Log("Error while uploading files! Result=" + engine::EnumName(result));
    if (result == VGCloudHandler::Result::Fail_DeactivedDevice) {
        Log("We've received a fatal error. Deactivating cloud save!");
        Deactivate("sync_error");
    }
    if (!isDone) co_return false;
    Log(fmt::format("Successfully uploaded {} files!", files.Size()));
    m_lastSuccessfulSync = m_lastSync;
    if (isWhole) m_state.IsWholeSaveDue = false;
    for (const std::string& file : std::exchange(m_onTheirWay, {})) m_state.PendingFiles.Erase(file);
    PersistCloudState();
    VGCloudSaveLogging::SendEvent("upload_success", false);
    Log(m_state.PendingFiles.IsEmpty() ? "There are no more pending files!"
                                       : "There are more pending files waiting. Triggering upload again!");
    co_return !m_state.PendingFiles.IsEmpty();
}

} // namespace game
