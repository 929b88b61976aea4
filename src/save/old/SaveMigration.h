#pragma once

#include "save/engine/VGSyncAction.h"

#include <map>
#include <string>
#include <vector>

namespace game {

// The saves of versions that had no store yet, into the store.
class SaveMigration {
public:
    // Once: a store that holds anything is left alone. Only what the store has taken over is deleted. Throws
    // SaveError when it can't be written; then all stays as it was, for the next start. Gives whether there
    // was any.
    static bool MigrateAllSaveFilesToSyncManager();

    static constexpr const char* k_neverRead = "Level_Home_homeStats"; // "_homeStats" holds the same
    // Documents of the old files, by their names. What can't be read is reported and left out.
    static std::vector<SyncAction_ReplaceFile>
    DeserializeSaveDataIntoSyncObjects(const std::map<std::string, std::string>& files);

    // Throws SaveError when the game couldn't go on with such a document. A value that can't be read costs no
    // other, and all but the player's state, his dragons and his camp may begin afresh.
    static void RequireReadable(const std::string& file, const VGSyncObject& document);
};

} // namespace game
