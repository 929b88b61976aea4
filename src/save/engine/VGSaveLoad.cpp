#include "save/engine/VGSaveLoad.h"

#include "data/TimeStamp.h"
#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "framework/logging/ErrorReporting.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_Level.h"

namespace game {

using namespace engine;

void VGSaveLoad::SavePlayerData() {
    PENDING("the player's data aren't saved");
}
void VGSaveLoad::SaveSettings() {
    PENDING("the player's settings aren't saved");
}
void VGSaveLoad::SaveEssentials(bool) {
    PENDING("the player's data aren't saved");
}

// The store, unless it is off; says so then.
static VGSyncManager* OpenStore(const char* purpose, const std::string& file) {
    VGSyncManager* store = VGSyncManager::Instance();
    if (store && store->IsEnabled()) return store;
    ErrorReporting::RecordException("SaveLoadException",
                                    std::string("Trying to ") + purpose + " while VGSyncManager is disabled",
                                    {{"FildIDs", file}});
    return nullptr;
}

template <class Record> static void TrySave(const Record& record, const std::string& file) {
    VGSyncManager* store = OpenStore("save", file);
    if (!store) return;
    VGSyncObject document = Export(record);
    document.SetValue(VGSyncObject::TimestampKey, std::to_string(TimeStamp::GetUnixEpochSeconds()));
    store->ApplyActionToGameState({SyncAction_ReplaceFile{file, std::move(document)}});
}

// Null when there is none that can be read.
template <class Record> static std::unique_ptr<Record> Load(const std::string& file) {
    VGSyncManager* store = OpenStore("load", file);
    if (!store) return nullptr;
    try {
        const VGSyncObject document = store->GetGameState(file);
        return document.IsEmpty() ? nullptr : std::make_unique<Record>(Import<Record>(document));
    } catch (const SaveError& error) {
        Log::Error("The save can't be read: " + std::string(error.what()));
        ErrorReporting::RecordException(error);
        store->KeepDamaged(file);
        return nullptr;
    }
}

void VGSaveLoad::SaveLevelData(const SaveData_Level& level, const std::string& levelID) {
    TrySave(level, levelID);
}
std::unique_ptr<SaveData_Level> VGSaveLoad::LoadLevelData(const std::string& levelID) {
    return Load<SaveData_Level>(levelID);
}
void VGSaveLoad::ClearLevelData(const std::string& levelID) {
    if (VGSyncManager* store = OpenStore("clear", levelID))
        store->ApplyActionToGameState({SyncAction_ClearFile{levelID}});
}

} // namespace game
