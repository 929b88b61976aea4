#include "save/engine/SavesCopy.h"

#include "data/Globals.h"
#include "engine/base/IsRecent.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "persistence/sqlite/Helper.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/board/SaveData_Level.h"

#include <chrono>
#include <ctime>
#include <fcntl.h>
#include <unistd.h>

namespace game::SavesCopy {

namespace Files = engine::Files;
using engine::SqliteConnection;

static Files::Path CopiedSaves() {
    return VGSaveStorage::DatabaseInfo().dbPath + ".copy";
}

static std::optional<std::time_t> TimeOfCopy() {
    std::error_code isMissing;
    const auto time = std::filesystem::last_write_time(CopiedSaves(), isMissing);
    if (isMissing) return std::nullopt;
    return std::chrono::system_clock::to_time_t(std::chrono::file_clock::to_sys(time));
}

// Such a file may lie there for years before somebody comes to that level, which then begins afresh. The rest
// is copied all the same.
static void RequireReadable(const std::string& file) {
    const bool isOfALevel =
        file != Globals::k_homeLevelID && (file.starts_with("Level_") || file.starts_with("_BringToLevel_"));
    try {
        VGSyncManager::Instance()->GetGameState(file);
    } catch (const SaveError& error) {
        if (!isOfALevel) throw;
        engine::Log::Warning("It is copied as it is: " + std::string(error.what()));
    }
}

void MakeDaily() {
    constexpr std::time_t k_day = 86400;
    if (engine::IsRecent(TimeOfCopy().value_or(0), k_day, std::time(nullptr))) return;
    const Files::Path begun = CopiedSaves().string() + ".begun";
    try {
        for (const std::string& file : VGSyncManager::Instance()->GetFilenames()) RequireReadable(file);
        VGSaveLoad::LoadLevelData(Globals::k_homeLevelID); // so does this; nobody has read the camp yet
        Files::Delete(begun);
        SqliteConnection(VGSaveStorage::DatabaseInfo().dbPath)
            .Execute("VACUUM INTO " + Helper::ApplyLiteral(begun.string()));
        // What it brings back is older than the player's copy in the cloud: that isn't written over unasked.
        SqliteConnection(begun).Execute("DELETE FROM storage WHERE file = " +
                                        Helper::ApplyLiteral(SaveData_Cloud::FileID));
        Files::WriteSafely(CopiedSaves(), Files::Read(begun));
    } catch (const engine::Error& error) {
        engine::Log::Warning("The saves aren't copied today: " + std::string(error.what()));
    }
    Files::Delete(begun);
}

std::optional<engine::DateTime> Date() {
    const auto time = TimeOfCopy();
    if (!time) return std::nullopt;
    try {
        if (SqliteConnection(CopiedSaves()).Read("SELECT file FROM storage").cells.empty())
            return std::nullopt;
    } catch (const engine::SqliteError&) {
        return std::nullopt;
    }
    return engine::DateTime::FromUnixSeconds(*time).ToLocal();
}

VGSyncObject Read(const std::string& file) {
    if (!TimeOfCopy()) return {};
    try {
        const auto found = SqliteConnection(CopiedSaves())
                               .Read("SELECT data FROM storage WHERE file = " + Helper::ApplyLiteral(file));
        return found.cells.empty() ? VGSyncObject()
                                   : VGSyncObject::FromJson(found.cells[0][0].As<std::string>());
    } catch (const engine::Error&) {
        return {};
    }
}

// Copies, and moves nothing: a kill at any moment leaves a file under the name of the saves, and no new game
// begins.
void TakeBack() {
    const std::string saves = VGSaveStorage::DatabaseInfo().dbPath;
    VGSyncManager::Instance()->SetEnabled(false); // closes them
    const std::string aside = saves + ".damaged" + std::to_string(std::time(nullptr));
    constexpr const char* k_endings[] = {"", "-wal", "-journal"};
    try {
        for (const char* ending : k_endings)
            if (const auto bytes = Files::ReadIfThere(saves + ending)) Files::Write(aside + ending, *bytes);
    } catch (const engine::FileError&) { // half of it would only take more room
        for (const char* ending : k_endings) Files::Delete(aside + ending);
        throw;
    }
    std::error_code ignored;
    std::filesystem::copy_symlink(saves, aside, ignored); // where a disk was that isn't there now
    for (const char* ending : {"-wal", "-journal", "-shm"}) Files::Delete(saves + ending);
    Files::WriteSafely(saves, Files::Read(CopiedSaves()));
    engine::Log::Warning("The saves of the last copy took the place of damaged ones, which are kept as " +
                         aside);
}

bool AreSomebodyElses() {
    const auto isClosed = [](const Files::Path& path, int use) {
        return access(path.c_str(), use) != 0 && errno == EACCES;
    };
    const Files::Path saves = VGSaveStorage::DatabaseInfo().dbPath; // "" when already the folder is closed
    return isClosed(Files::DataFolder(), W_OK | X_OK) || isClosed(saves.parent_path(), W_OK | X_OK) ||
           isClosed(saves, R_OK | W_OK);
}

bool IsDiskFull() {
    constexpr off_t k_leastBytes = 64 << 10;
    const Files::Path trial = Files::DataFolder() / "trial";
    const int file = open(trial.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return errno == ENOSPC || errno == EDQUOT;
    const int problem = posix_fallocate(file, 0, k_leastBytes);
    close(file);
    unlink(trial.c_str());
    return problem == ENOSPC || problem == EDQUOT || problem == EFBIG;
}

} // namespace game::SavesCopy
