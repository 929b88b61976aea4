/*
 * Decides where the save database lies and moves an old one into the app's own folder. While the
 * flag in the preferences isn't 1 and the old file exists, DatabaseInfo answers with the old
 * place, otherwise with the new one. RunAndroidMigration copies the old database, compares both
 * and only then sets the flag, so a move that fails changes nothing in that answer. It has to run
 * before the path is asked for and the store opened.
 */
#include "save/engine/VGSaveStorage.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "engine/store/SqliteConnection.h"
#include "framework/logging/ErrorReporting.h"
#include "persistence/sqlite/Helper.h"
#include "persistence/sqlite/SqliteUtilities.h"

#include <map>

namespace game {

using namespace engine;

static const std::string k_databaseName = "hc_db", k_fileName = "hc_db.db";

// The folder that belongs to the app alone; "" when it can't be had.
static Files::Path InternalFolder() {
    const Files::Path folder = Files::DataFolder() / "files";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (!error) return folder;
    Log::Error("There is no folder for the saves: " + folder.string() + ": " + error.message());
    return {};
}

SqliteDatabaseInfo VGSaveStorage::DatabaseInfo() {
    const SqliteDatabaseInfo external = SqliteDatabaseInfo::FromName(k_databaseName);
    // Without the flag, an old file still holds the current saves. With it, an old file that was
    // left over after the move is ignored.
    if (Preferences::GetInt(MigratedFlagKey) != 1 && Files::Exists(external.dbPath)) return external;
    const Files::Path folder = InternalFolder();
    return {folder.empty() ? "" : (folder / k_fileName).string(), k_databaseName};
}

static void TagMigrated() {
    Preferences::SetInt(VGSaveStorage::MigratedFlagKey, 1);
    Preferences::Save();
    ErrorReporting::RecordKey("android_storage_migrated", "true");
}

// Every file's text by its id.
static std::map<std::string, std::string> GetStorageTable(SqliteConnection& database) {
    std::map<std::string, std::string> files;
    for (const auto& row : database.Read("SELECT file, data FROM storage").cells)
        files[row[0].As<std::string>()] = row[1].As<std::string>();
    return files;
}

void VGSaveStorage::RunAndroidMigration() {
    if (Preferences::GetInt(MigratedFlagKey) == 1) return;
    const Files::Path folder = InternalFolder();
    if (folder.empty()) return;
    const auto from = SqliteDatabaseInfo::FromName(k_databaseName);
    const SqliteDatabaseInfo to{(folder / k_fileName).string(), k_databaseName};
    // There is nothing to move, as for a new player. The flag makes later starts return at once.
    if (!Files::Exists(from.dbPath)) return TagMigrated();
    if (!HalcyraAppConfig::Settings.EnableAndroidStorageMigration) return;

    const char* step = "int_db_del";
    try {
        SqliteUtilities::SetAsideDatabaseFile(to); // nothing should be there
        step = "copy";
        // Both connections live inside the try block, so they are closed before either file is
        // deleted below, after a failure as after a success.
        SqliteConnection old(from.dbPath);
        old.Execute("VACUUM INTO " + Helper::ApplyLiteral(to.dbPath)); // with what only its log holds yet
        step = "verify";
        SqliteConnection copy(to.dbPath);
        if (GetStorageTable(old) != GetStorageTable(copy)) throw SqliteError("The copy of the saves differs");
    } catch (const Error& error) {
        ErrorReporting::RecordException(error);
        Log::Error(std::string("The saves stay where they were: ") + error.what());
        SqliteUtilities::DeleteDatabaseFile(to);
        return VGAnalyticsHelper::SendAndroidMigrationEvent("fail", step);
    }
    // The flag comes before the deletion: if the app is killed in between, an old file that is
    // whole or half deleted can't be taken for the current saves.
    TagMigrated();
    SqliteUtilities::DeleteDatabaseFile(from);
    VGAnalyticsHelper::SendAndroidMigrationEvent("success", "success");
}

} // namespace game
