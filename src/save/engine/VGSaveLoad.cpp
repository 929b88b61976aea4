#include "save/engine/VGSaveLoad.h"

#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/TimeStamp.h"
#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "framework/logging/ErrorReporting.h"
#include "game/HalcyraAppConfig.h"
#include "levels/Level.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_Map_World.h"
#include "save/records/SaveData_ObjectDefState.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_RoyalPassBeaconProgress.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_Tutorial.h"

namespace game {

using namespace engine;

// The store, unless it is off; says so then.
static VGSyncManager* OpenStore(const std::string& purpose, const std::string& file) {
    VGSyncManager* store = VGSyncManager::Instance();
    if (store && store->IsEnabled()) return store;
    ErrorReporting::RecordException("SaveLoadException",
                                    "Trying to " + purpose + " while VGSyncManager is disabled",
                                    {{"FildIDs", file}});
    return nullptr;
}

// --- Saving ---

template <class Record>
static SyncAction_ReplaceFile FileOf(const Record& record, const std::string& file = Record::FileID) {
    VGSyncObject document = Export(record);
    document.SetValue(VGSyncObject::TimestampKey, std::to_string(TimeStamp::GetUnixEpochSeconds()));
    return {file, std::move(document)};
}

static void TrySave(const VGSyncAction& files) {
    std::string names;
    for (const SyncAction& step : files.Payload())
        names += (names.empty() ? "" : " ,") + std::get<SyncAction_ReplaceFile>(step).file;
    if (VGSyncManager* store = OpenStore("save", names)) store->ApplyActionToGameState(files);
}

static VGSyncAction GetEssentialSaveObjects() {
    PENDING("shown tips, the egg bank, purchases, dragons and inner statistics aren't saved");
    return {FileOf(SaveData_ObjectDefState::GetSaveDataObject()),
            FileOf(SaveData_PlayerData::GetSaveDataObject()), FileOf(SaveData_Settings::GetSaveDataObject())};
}

void VGSaveLoad::SavePlayerData() {
    VGCloudSaveLogging::AddBreadcrumb("SavePlayerData");
    TrySave({FileOf(SaveData_PlayerData::GetSaveDataObject())});
}
void VGSaveLoad::SaveSettings() {
    VGCloudSaveLogging::AddBreadcrumb("SaveSettings");
    TrySave({FileOf(SaveData_Settings::GetSaveDataObject())});
}
void VGSaveLoad::SaveEssentials(bool) {
    VGCloudSaveLogging::AddBreadcrumb("SaveEssentials");
    TrySave(GetEssentialSaveObjects());
}
void VGSaveLoad::SaveRoyalPassBeaconProgress(const SaveData_RoyalPassBeaconProgress& progress) {
    TrySave({FileOf(progress)});
}
void VGSaveLoad::SaveLevelData(const SaveData_Level& level, const std::string& levelID) {
    VGCloudSaveLogging::AddBreadcrumb("SaveLevelData");
    TrySave({FileOf(level, levelID)});
}
void VGSaveLoad::SaveLevel(const Level& level) {
    VGCloudSaveLogging::AddBreadcrumb("SaveLevel");
    VGSyncAction files = GetEssentialSaveObjects();
    files.Add(FileOf(level.GetSaveDataObject(), level.ID));
    TrySave(files);
}

static std::string GetBringItemsFilename(const std::string& levelID) {
    return levelID == Globals::k_homeLevelID ? "_BringHome" : "_BringToLevel_" + levelID;
}
void VGSaveLoad::SaveBringHomeData(const SaveData_BringHome& waiting, const std::string& levelID) {
    VGCloudSaveLogging::AddBreadcrumb("SaveBringHomeData");
    TrySave({FileOf(waiting, GetBringItemsFilename(levelID))});
}

static void ClearFile(const char* operation, const std::string& file) {
    VGCloudSaveLogging::AddBreadcrumb(operation);
    if (VGSyncManager* store = OpenStore("clear", file))
        store->ApplyActionToGameState({SyncAction_ClearFile{file}});
}
void VGSaveLoad::ClearLevelData(const std::string& levelID) {
    ClearFile("ClearLevelData", levelID);
}
void VGSaveLoad::ClearTutorialData() {
    ClearFile("ClearTutorialData", SaveData_Tutorial::FileID);
}

// --- Loading ---

// Null when there is none.
template <class Record> static std::unique_ptr<Record> Load(const std::string& file = Record::FileID) {
    VGSyncManager* store = OpenStore("load", file);
    const VGSyncObject document = store ? store->GetGameState(file) : VGSyncObject();
    return document.IsEmpty() ? nullptr : std::make_unique<Record>(Import<Record>(document));
}

static void SaveNewPlayer() {
    Currencies::SetNewGameData();
    SaveData_PlayerData player = SaveData_PlayerData::GetSaveDataObject();
    player.WasSavedInLevel = HalcyraAppConfig::START_IN_FIRST_LEVEL();
    player.SavedInLevelId = Globals::k_firstLevelID;
    player.m_dailyQuestData = SaveData_DailyQuest{.hasFeature = true};

    VGSyncAction files = SyncAction_ReplaceFile{SaveData_PlayerData::FileID, Export(player)};
    if (!Load<SaveData_Map_World>()) {
        VGSyncObject map = Export(SaveData_Map_World{SaveData_Camera{{2.56f, 21.41f, -10}, 3}, {}});
        map.SetValue("2", VGSyncObject()); // what is known of the levels
        files.Add(SyncAction_ReplaceFile{SaveData_Map_World::FileID, std::move(map)});
    }
    TrySave(files);
}

void VGSaveLoad::LoadEssentials() {
    auto player = Load<SaveData_PlayerData>();
    if (!player) {
        SaveNewPlayer();
        player = Load<SaveData_PlayerData>();
    }
    if (player) player->InitGameWithLoadedPlayerData();
    if (const auto settings = Load<SaveData_Settings>()) settings->InitSettingsFromSaveData();
    if (const auto kinds = Load<SaveData_ObjectDefState>()) kinds->InitObjectDefStateFromSaveData();
}

// The same, but one that can't be read is set aside, and something new begins.
template <class Record> static std::unique_ptr<Record> LoadOrSetAside(const std::string& file) {
    try {
        return Load<Record>(file);
    } catch (const SaveError& error) {
        Log::Error("It begins afresh: " + std::string(error.what()));
        ErrorReporting::RecordException(error);
        VGSyncManager::Instance()->KeepDamaged(file);
        return nullptr;
    }
}

std::unique_ptr<SaveData_Level> VGSaveLoad::LoadLevelData(const std::string& levelID) {
    return levelID == Globals::k_homeLevelID ? Load<SaveData_Level>(levelID)
                                             : LoadOrSetAside<SaveData_Level>(levelID);
}
std::unique_ptr<SaveData_BringHome> VGSaveLoad::LoadBringHomeData(const std::string& levelID) {
    return LoadOrSetAside<SaveData_BringHome>(GetBringItemsFilename(levelID));
}

} // namespace game
