/*
 * Reads, removes and repairs the two folder entries in the key-value store that VGServices hands
 * out. Without a store, reading gives "" and the other calls do nothing.
 */
#include "save/engine/VGSaveDirectory.h"

#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <filesystem>

namespace game {

std::string VGSaveDirectory::Current() {
    IPersistencyService* store = VGServices::GetDB();
    return store ? store->GetString(SAVE_CURRENT_FOLDER_KEY) : "";
}

void VGSaveDirectory::Clear() {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    store->Remove(SAVE_CURRENT_FOLDER_KEY);
    store->Remove(SAVE_PREVIOUS_FOLDER_KEY);
    store->PersistData();
}

void VGSaveDirectory::FixPersistedSaveDirectoryFullPaths() {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    for (const char* key : {SAVE_CURRENT_FOLDER_KEY, SAVE_PREVIOUS_FOLDER_KEY}) {
        const std::filesystem::path folder = store->GetString(key);
        // A bare folder name or an empty entry isn't absolute and stays as it is, so a second run
        // changes nothing. On a POSIX system "/data/saves/" becomes "saves".
        if (!folder.is_absolute()) continue;
        // A path that ends in a separator has no file name.
        const auto& named = folder.has_filename() ? folder : folder.parent_path();
        store->SetString(key, named.filename().string(), true);
    }
}

} // namespace game
