/*
 * Moves the state of the game into named documents and back. For saving, records are exported,
 * stamped with the time and gathered in a VGSyncAction, which TrySave hands to VGSyncManager as a
 * whole; InOneStep holds back such actions and joins them into one. For loading, a document is
 * fetched, mended where a value can't be read, and imported. A file that still can't be read
 * either stops the caller with SaveError or is set aside for a new beginning, depending on how
 * much its loss would cost the player.
 */
#include "save/engine/VGSaveLoad.h"

#include "beings/dragons/OwnedMonsterManager.h"
#include "board/PlaceRules.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/TimeStamp.h"
#include "engine/base/Log.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/ReadWithoutDamage.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/SaveLoad.h"
#include "save/engine/SavesCopy.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_Assignment.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/SaveData_ExperimentState.h"
#include "save/records/SaveData_LevelStats.h"
#include "save/records/SaveData_Map_World.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_Tutorial.h"
#include "save/records/board/SaveData_Level.h"
#include "save/records/board/SaveData_ObjectDefState.h"
#include "save/records/features/SaveData_DragonBook.h"

#include <fmt/format.h>

#include <ranges>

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

static std::string GetLevelStatsFileName(const std::string& levelID) {
    return levelID + "_stats";
}
// Home has a name of its own; for another level "x" it is "_BringToLevel_x".
static std::string GetBringItemsFilename(const std::string& levelID) {
    return levelID == Globals::k_homeLevelID ? "_BringHome" : "_BringToLevel_" + levelID;
}

// --- Saving ---

static SyncAction_ReplaceFile Stamped(const std::string& file, VGSyncObject document) {
    // The time goes into the document itself, so it is stored with the record and replaces a stamp
    // that was there before.
    document.SetValue(VGSyncObject::TimestampKey, std::to_string(TimeStamp::GetUnixEpochSeconds()));
    return {file, std::move(document)};
}
template <class Record>
static SyncAction_ReplaceFile FileOf(const Record& record, const std::string& file = Record::FileID) {
    return Stamped(file, Export(record));
}

// What was saved in the step that is under way; null outside one.
static VGSyncAction* s_filesOfStep = nullptr;

// The one way by which this code writes. True means that the files were stored or, within a step,
// that they were put aside for its end.
static bool TrySave(VGSyncAction files, bool triggerCloud = true) {
    // Within InOneStep nothing reaches the store yet, so true is no proof of storage here. The
    // wish not to trigger the cloud is lost too: the step ends in one save with the default, which
    // triggers it.
    if (s_filesOfStep) {
        for (const SyncAction& change : files.Payload()) s_filesOfStep->Add(change);
        return true;
    }
    std::string names;
    for (const SyncAction& step : files.Payload())
        names +=
            (names.empty() ? "" : " ,") + std::visit([](const auto& change) { return change.file; }, step);
    // Switched-off saving fails silently, while a store that is off is reported with the names
    // joined above.
    VGSyncManager* store = SaveLoad::SAVE_DISABLED ? nullptr : OpenStore("save", names);
    if (!store) return false;
    // Listeners hear of the saving before the store is touched, and of the saved state after it
    // has accepted the files. When it refuses them, the second event and the breadcrumb are left
    // out.
    SaveEvents::Saving(files);
    if (!store->ApplyActionToGameState(files)) return false;
    VGCloudSaveLogging::AddBreadcrumb("TrySave");
    SaveEvents::Saved(triggerCloud);
    return true;
}

static VGSyncAction GetEssentialSaveObjects() {
    VGSyncAction files{FileOf(SaveData_ObjectDefState::GetSaveDataObject()),
                       FileOf(SaveData_PlayerData::GetSaveDataObject()),
                       FileOf(SaveData_Settings::GetSaveDataObject()),
                       FileOf(TomeTipManager::GetSaveDataObject())};
    // Without dragon data the file isn't part of the action at all, so what is stored of it stays,
    // instead of being replaced by an empty list.
    if (const SaveData_OwnedMonsters* dragons = OwnedMonsterManager::GetSaveData()) {
        SyncAction_ReplaceFile file = FileOf(*dragons);
        file.mayBecomeEmpty = true; // the player may part with the last one
        files.Add(std::move(file));
    }
    for (const auto& [file, feature] : PlayerFile::All()) files.Add(Stamped(file, feature.Save()));
    return files;
}

// Objects that end while the board is read may still give something: the player's files come after it.
static VGSyncAction GetLevelSaveObjects(const Level& level) {
    // The order matters. The board is exported first, because that may end objects and so change
    // what the player owns; then the dragons are brought up to date from the level; then the
    // player's files are taken, which thus include both changes.
    SyncAction_ReplaceFile board = FileOf(level.GetSaveDataObject(), level.ID);
    OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel();
    VGSyncAction files = GetEssentialSaveObjects();
    // Asked again after the export, though the caller may have asked before: a level that was won
    // in between keeps its statistics and the player's gains, but its board isn't written.
    if (level.CanBeSaved()) files.Add(std::move(board)); // what ended just now may have won it
    files.Add(FileOf(level.Data->GetSaveDataObject(), GetLevelStatsFileName(level.ID)));
    if (level.ID == Globals::k_homeLevelID) {
        // Brings the shared HomeStats up to date; the next line exports them, so it must come
        // first.
        level.UpdateHomeStats();
        files.Add(FileOf(LevelDataManager::HomeStats));
    }
    return files;
}

// The player's files, and the board that is being played: what was sold or collected there must not come back
// at the next start.
static VGSyncAction GetPlayerSaveObjects() {
    // Between levels, or on a board that can't be saved, the player's files go alone.
    const Level* level = Game::CurrentLevel();
    return level && level->CanBeSaved() ? GetLevelSaveObjects(*level) : GetEssentialSaveObjects();
}

// Runs work while TrySave collects instead of writing, then stores the collected files together
// with the player's. If work returns false, what it had collected is still stored, without the
// player's files added, and the result is false. If it throws, nothing is stored.
bool VGSaveLoad::InOneStep(const std::function<bool()>& work) {
    if (s_filesOfStep) return work(); // a part of the larger one
    VGSyncAction files;
    bool isDone = false;
    {
        // The destructor ends the step even when work throws; otherwise the pointer would lead to
        // a local that is gone. It must also be null before TrySave below, which would else
        // collect the files again instead of storing them.
        struct Step {
            explicit Step(VGSyncAction& files) { s_filesOfStep = &files; }
            ~Step() { s_filesOfStep = nullptr; }
        } const step(files);
        isDone = work();
    }
    if (isDone) { // of several changes of a file the last one holds
        const VGSyncAction player = GetPlayerSaveObjects();
        for (const SyncAction& change : player.Payload()) files.Add(change);
    }
    // A step that failed without saving anything has nothing to store, which counts as stored; the
    // result is false all the same.
    const bool isStored = files.Payload().empty() || TrySave(std::move(files));
    return isDone && isStored;
}

void VGSaveLoad::SavePlayerData() {
    VGCloudSaveLogging::AddBreadcrumb("SavePlayerData");
    TrySave(GetPlayerSaveObjects());
}
void VGSaveLoad::SaveEssentials(bool syncToCloud) {
    VGCloudSaveLogging::AddBreadcrumb("SaveEssentials");
    TrySave(GetPlayerSaveObjects(), syncToCloud);
}
void VGSaveLoad::SaveSettings() {
    VGCloudSaveLogging::AddBreadcrumb("SaveSettings");
    TrySave({FileOf(SaveData_Settings::GetSaveDataObject())});
}
// Stays null for a record without a SAVE_FILE entry. Save makes a string of it, so a record needs
// that entry before it can be saved this way.
template <class Record> constexpr const char* k_savingOf = nullptr; // see the end of this file
template <class Record> void VGSaveLoad::Save(const Record& record) {
    VGCloudSaveLogging::AddBreadcrumb(k_savingOf<Record>);
    TrySave({FileOf(record)});
}
// The board lies under the bare level ID. Its statistics have a file of their own, so clearing the
// board leaves them.
void VGSaveLoad::SaveLevelData(const SaveData_Level& level, const std::string& levelID) {
    VGCloudSaveLogging::AddBreadcrumb("SaveLevelData");
    TrySave({FileOf(level, levelID)});
}

void VGSaveLoad::SaveLevelStats(const SaveData_LevelStats& stats, const std::string& levelID) {
    VGCloudSaveLogging::AddBreadcrumb("SaveLevelStats");
    TrySave({FileOf(stats, GetLevelStatsFileName(levelID))});
}

void VGSaveLoad::SaveBringHomeData(const SaveData_BringHome& waiting, const std::string& levelID) {
    VGCloudSaveLogging::AddBreadcrumb("SaveBringHomeData");
    VGSyncAction files = GetPlayerSaveObjects(); // what was given for it is gone
    files.Add(FileOf(waiting, GetBringItemsFilename(levelID)));
    TrySave(std::move(files));
}
void VGSaveLoad::ClearBringHomeData(const std::string& levelID) {
    VGCloudSaveLogging::AddBreadcrumb("ClearBringHomeData");
    VGSyncAction files = GetPlayerSaveObjects(); // it is on the board
    files.Add(SyncAction_ClearFile{GetBringItemsFilename(levelID)});
    TrySave(std::move(files));
}

void VGSaveLoad::SaveEndOfLevel(const Level& level) {
    VGCloudSaveLogging::AddBreadcrumb("SaveEndOfLevel");
    // The essentials alone, not GetPlayerSaveObjects: that could add the board of the level that
    // has just ended. The statistics go into the same action as the removal of the board.
    VGSyncAction files = GetEssentialSaveObjects();
    files.Add(FileOf(level.Data->GetSaveDataObject(), GetLevelStatsFileName(level.ID)));
    if (!level.Data->IsAHomeArea) { // nobody loses the camp
        VGCloudSaveLogging::AddBreadcrumb("DeleteCurrentLevel");
        files.Add(SyncAction_ClearFile{level.ID});
    }
    TrySave(std::move(files));
}

static void ClearFile(const char* operation, const std::string& file) {
    VGCloudSaveLogging::AddBreadcrumb(operation);
    TrySave({SyncAction_ClearFile{file}});
}
void VGSaveLoad::ClearLevelData(const std::string& levelID) {
    ClearFile("ClearLevelData", levelID);
}
void VGSaveLoad::ClearTutorialData() {
    ClearFile("ClearTutorialData", SaveData_Tutorial::FileID);
}

// --- Loading ---

static VGSyncObject LoadDocument(const std::string& file) {
    // Searched from the newest change back, as the last one holds: a file that was replaced and
    // then cleared in this step reads as empty, one cleared and then replaced gives the new
    // document. A file the step hasn't touched comes from the store.
    if (s_filesOfStep) // it may have changed just now
        for (const SyncAction& change : s_filesOfStep->Payload() | std::views::reverse) {
            const auto* replaced = std::get_if<SyncAction_ReplaceFile>(&change);
            if (replaced && replaced->file == file) return replaced->document;
            const auto* cleared = std::get_if<SyncAction_ClearFile>(&change);
            if (cleared && cleared->file == file) return {};
        }
    VGSyncManager* store = OpenStore("load", file);
    return store ? store->GetGameState(file) : VGSyncObject();
}

// What is left without the value that can't be read there. The player's purse is as it was in the last copy.
static bool Mend(const std::string& file, VGSyncObject& document, const std::string& place) {
    if (file == SaveData_PlayerData::FileID) {
        const VGSyncObject copy = SavesCopy::Read(file);
        const SyncValue* earlier = copy.Find(place);
        // A copy with the same value would fail in the same way, so it is no help, and the value
        // is removed like one in other files. For the purse this means that an amount may be lost
        // when the copy has nothing better.
        if (earlier && *earlier != document.GetValue(place)) {
            document.SetValue(place, *earlier);
            Log::Warning("Instead it is as it was in the last copy of the saves");
            return true;
        }
    }
    return document.Remove(place);
}

// The file as it was is kept.
template <class Read> static auto ReadOwn(const std::string& file, VGSyncObject document, Read read) {
    // Works on a document in memory; the stored file isn't changed by mending. When Mend can do
    // nothing the callback returns false, which tells ReadWithoutDamage that this place can't be
    // helped.
    return ReadWithoutDamage(file, std::move(document), read,
                             [&, isKept = false](VGSyncObject& damaged, const std::string& place) mutable {
                                 if (!Mend(file, damaged, place)) return false;
                                 // The exchange gives the old value, so KeepDamaged runs at the
                                 // first mended place and not again for later ones of the same
                                 // reading.
                                 if (!std::exchange(isKept, true))
                                     VGSyncManager::Instance()->KeepDamaged(file);
                                 return true;
                             });
}

// Null when there is none.
template <class Record> static std::unique_ptr<Record> LoadFile(const std::string& file) {
    // An empty document stands for a missing file and gives null. A SaveError isn't caught here:
    // callers that must not lose the file silently use this directly, the others go through
    // LoadOrSetAside.
    return ReadOwn(file, LoadDocument(file), [](const VGSyncObject& document) {
        return document.IsEmpty() ? nullptr : std::make_unique<Record>(Import<Record>(document));
    });
}
template <class Record> static std::unique_ptr<Record> LoadFile() {
    return LoadFile<Record>(Record::FileID);
}

// The same, but one that can't be read is set aside, and something new begins.
template <class Read> static auto ReadOrSetAside(const std::string& file, Read read) -> decltype(read()) {
    try {
        return read();
    } catch (const SaveError& error) {
        Log::Error("It begins afresh: " + std::string(error.what()));
        ErrorReporting::RecordException(error);
        VGSyncManager::Instance()->KeepDamaged(file);
        // A value-initialized result: null for a record, false for the callers whose read returns
        // true. For a record the caller thus can't tell a damaged file from a missing one.
        return decltype(read())();
    }
}
template <class Record> static std::unique_ptr<Record> LoadOrSetAside(const std::string& file) {
    return ReadOrSetAside(file, [&] { return LoadFile<Record>(file); });
}

template <class Record> std::unique_ptr<Record> VGSaveLoad::Load() {
    return LoadOrSetAside<Record>(Record::FileID);
}

// Restore is called for a missing file too, with an empty document. After a failure it is called
// once more in that way, so that the feature doesn't stay half restored from the damaged file.
static void LoadFeatureFile(const std::string& file, const PlayerFile::Ways& feature) {
    const bool wasRead = ReadOrSetAside(file, [&] {
        VGSyncManager* store = OpenStore("load", file);
        ReadOwn(file, store ? store->GetGameState(file) : VGSyncObject(), feature.Restore);
        return true;
    });
    if (!wasRead) feature.Restore(VGSyncObject());
}

// Sets the starting currencies before the player's record is taken from the game, then stores that
// record, with a world map if there is none. A map that can be read is left alone. LoadEssentials
// reads the result back like the file of an older player.
static void SaveNewPlayer() {
    Currencies::SetNewGameData();
    SaveData_PlayerData player = SaveData_PlayerData::GetSaveDataObject();
    player.WasSavedInLevel = HalcyraAppConfig::START_IN_FIRST_LEVEL();
    player.SavedInLevelId = Globals::k_firstLevelID;
    player.m_dailyQuestData = SaveData_DailyQuest{.hasFeature = true};

    VGSyncAction files = SyncAction_ReplaceFile{SaveData_PlayerData::FileID, Export(player)};
    if (!VGSaveLoad::Load<SaveData_Map_World>()) {
        VGSyncObject map = Export(SaveData_Map_World{SaveData_Camera{{2.56f, 21.41f, -10}, 3}, {}});
        map.SetValue("2", VGSyncObject()); // what is known of the levels
        files.Add(SyncAction_ReplaceFile{SaveData_Map_World::FileID, std::move(map)});
    }
    TrySave(std::move(files));
}

// Missing and damaged files alike give a default record, so this is for data whose loss the player
// can bear.
template <class Record> static Record LoadOrNew() {
    const auto saved = VGSaveLoad::Load<Record>();
    return saved ? *saved : Record();
}

static void LoadSettings() {
    // A missing file counts as read: the settings then stay as they are. False comes from a
    // damaged file alone, and just then purchases are locked.
    const bool wereRead = ReadOrSetAside(SaveData_Settings::FileID, [] {
        if (const auto settings = LoadFile<SaveData_Settings>()) settings->InitSettingsFromSaveData();
        return true;
    });
    // Somebody may have locked the shop for a child.
    if (!wereRead) SaveData_Settings{.m_noPurchaseModeOn = true}.InitSettingsFromSaveData();
}

void VGSaveLoad::LoadEssentials() {
    // Must come first: with saving disabled, SaveNewPlayer would store nothing and the second
    // reading would find no player.
    SaveLoad::SAVE_DISABLED = false;
    // The player and the dragons are read without a fallback. If one of these files is beyond
    // mending, the SaveError leaves this method, and the game doesn't go on with an empty purse or
    // no dragons that a later save would write over the old ones.
    auto player = LoadFile<SaveData_PlayerData>();
    if (!player) {
        SaveNewPlayer();
        player = LoadFile<SaveData_PlayerData>();
    }
    // Still null when the new player couldn't be stored, for instance because the store is off.
    if (player) player->InitGameWithLoadedPlayerData();
    const auto dragons = LoadFile<SaveData_OwnedMonsters>();
    if (!dragons)
        ErrorReporting::RecordLog(
            "[OwnedMonsters] Initialized OwnedMonsters with null data. This should only "
            "happen for a new user.");
    OwnedMonsterManager::Init(dragons ? *dragons : SaveData_OwnedMonsters());
    // Nobody should be kept from playing by the loss of these.
    LoadSettings();
    LoadOrNew<SaveData_ObjectDefState>().InitObjectDefStateFromSaveData();
    TomeTipManager::InitFromSaveData(LoadOrNew<SaveData_Tutorial>());
    for (const auto& [file, feature] : PlayerFile::All()) LoadFeatureFile(file, feature);
    LevelDataManager::HomeStats = LoadOrNew<SaveData_HomeStats>();
}

// A damaged camp throws, since a fresh one would cost the player too much. Another level that
// can't be read is set aside and gives null, as if it had not been begun.
std::unique_ptr<SaveData_Level> VGSaveLoad::LoadLevelData(const std::string& levelID) {
    return levelID == Globals::k_homeLevelID ? LoadFile<SaveData_Level>(levelID)
                                             : LoadOrSetAside<SaveData_Level>(levelID);
}
std::optional<int> VGSaveLoad::LevelSaveVersion(const std::string& levelID) {
    // Reads the same file as the board, but imports no more than the record of its version.
    const auto saved = LoadOrSetAside<SaveData_LevelVersion>(levelID);
    return saved ? std::optional(saved->version) : std::nullopt;
}
// True just when the saved board was given up. With map version 4, a board saved at 3 is dropped
// unless its place outlives its map; one saved at 4, one of unknown version and a missing one are
// not. A camp with another version is reported even if it is then kept.
bool VGSaveLoad::TryDropOutdatedLevel(const LevelData& level) {
    const std::optional<int> version = LevelSaveVersion(level.LevelID);
    if (!version || *version == level.MapVersion || *version == SaveData_LevelVersion::k_unknown)
        return false;
    if (level.IsAHomeArea)
        ErrorReporting::RecordException(
            "UnexpectedLevelVersion", "Camp had unexpected version",
            {{"error_detail", fmt::format("version={}, expected={}", *version, level.MapVersion)}});
    if (PlaceRules::Of(level).outlivesItsMap) return false;
    // Comes before the clearing, so that listeners can still load the board that is about to go.
    SaveEvents::DroppingLevel()(level.LevelID);
    VGCloudSaveLogging::AddBreadcrumb("DeleteSaveFileAndBackup");
    ClearLevelData(level.LevelID);
    return true;
}
std::unique_ptr<SaveData_LevelStats> VGSaveLoad::LoadLevelStats(const std::string& levelID) {
    return LoadOrSetAside<SaveData_LevelStats>(GetLevelStatsFileName(levelID));
}
std::unique_ptr<SaveData_BringHome> VGSaveLoad::LoadBringHomeData(const std::string& levelID) {
    return LoadOrSetAside<SaveData_BringHome>(GetBringItemsFilename(levelID));
}

// --- The files of single features ---

// With the name of its saving, as statistics know it.
#define SAVE_FILE(Record, saving)                                                                            \
    template <> constexpr const char* k_savingOf<Record> = saving;                                           \
    template void VGSaveLoad::Save(const Record&);                                                           \
    template std::unique_ptr<Record> VGSaveLoad::Load();
// The templates are defined in this source file, so a record used elsewhere needs its
// instantiation here. In the macro the name must stand before Save is instantiated, as Save uses
// it. SaveData_Cloud gets Load alone and can't be saved through this class.
SAVE_FILE(SaveData_Assignment, "SaveAssignments")
SAVE_FILE(SaveData_DragonBook, "SaveDragonBook")
SAVE_FILE(SaveData_ExperimentState, "SaveExperimentData")
SAVE_FILE(SaveData_Map_World, "SaveWorldMap")
template std::unique_ptr<SaveData_Cloud> VGSaveLoad::Load(); // written beside all others

} // namespace game
