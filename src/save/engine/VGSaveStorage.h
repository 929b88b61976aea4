#pragma once

#include "persistence/sqlite/SqliteSchema.h"

namespace game {

// Where the database of the saves lies. Old installations have it in the data folder, from where it moves
// once into the app's own folder, which other apps can't read.
class VGSaveStorage {
public:
    static constexpr const char* MigratedFlagKey = "__android_storage_migrated_flag";

    // Call it before the store is opened. A move that fails leaves everything as it was, and is tried again
    // at the next start.
    static void RunAndroidMigration();
    // The path is "" when the app's own folder can't be had.
    static SqliteDatabaseInfo DatabaseInfo();
};

} // namespace game
