/*
 * Moves old saves, a file for each document, into the store of VGSyncManager. The file's name
 * picks the record type, which turns the old bytes into a document. The migration runs only into
 * an empty store: it loads the files, converts them, applies them as one action and flushes, and
 * only then deletes the files or sets them aside. RequireReadable uses the same choice of types to
 * test a document by importing it.
 */
#include "save/old/SaveMigration.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "framework/logging/ErrorReporting.h"
#include "save/engine/BinaryRecord.h"
#include "save/engine/ReadWithoutDamage.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSaveDirectory.h"
#include "save/engine/VGSyncManager.h"
#include "save/old/VGLocalSaveManager.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_HomeStats.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_LevelStats.h"
#include "save/records/SaveData_Map_World.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_Tutorial.h"
#include "save/records/board/SaveData_Level.h"
#include "save/records/board/SaveData_ObjectDefState.h"
#include "save/records/features/SaveData_DragonBook.h"
#include "save/records/features/SaveData_EggBank.h"
#include "save/records/shop/SaveData_PurchaseHistory.h"

namespace game {

namespace {

// What a file holds, by its name.
struct KindOfFile {
    // Neither lambda captures anything, so they fit plain function pointers, and records of
    // different types can share one table. The reading one keeps nothing of the record; it serves
    // to show whether the import throws.
    VGSyncObject (*fromOldFile)(std::string_view bytes);
    void (*read)(const VGSyncObject& document);

    template <class Record> static KindOfFile Of() {
        return {[](std::string_view bytes) { return Export(ReadWholeBinary<Record>(bytes)); },
                [](const VGSyncObject& document) { Import<Record>(document); }};
    }
    // Makes one entry for each record type under its FileID, so the types listed must have
    // different ones.
    template <class... Records> static std::map<std::string, KindOfFile> OfAll() {
        return {{Records::FileID, Of<Records>()}...};
    }
};

// Null for a name outside the table, as for level files, which go to KindOfLevelFile. The table is
// static, so the pointer stays valid.
const KindOfFile* FindKind(const std::string& file) {
    static const auto s_kinds =
        KindOfFile::OfAll<SaveData_ObjectDefState, SaveData_OwnedMonsters, SaveData_InnerMetrics,
                          SaveData_HomeStats, SaveData_Map_World, SaveData_PlayerData, SaveData_Settings,
                          SaveData_Tutorial, SaveData_DragonBook, SaveData_PurchaseHistory,
                          SaveData_EggBank>();
    const auto found = s_kinds.find(file);
    return found == s_kinds.end() ? nullptr : &found->second;
}
// Gives a kind for whatever name it gets, so callers must first know that it is a level's. The
// prefix is tested before the ending: "Level_5_stats" holds statistics, "Level_5" a level, and
// "_Bring" wins over both.
const KindOfFile& KindOfLevelFile(const std::string& file) {
    static const KindOfFile s_level = KindOfFile::Of<SaveData_Level>(),
                            s_stats = KindOfFile::Of<SaveData_LevelStats>(),
                            s_waiting = KindOfFile::Of<SaveData_BringHome>();
    if (file.starts_with("_Bring")) return s_waiting;
    return file.ends_with("_stats") ? s_stats : s_level;
}

bool IsNamedAsLevelFile(const std::string& file) {
    return file.starts_with("Level_") || file.starts_with("_Bring");
}

} // namespace

std::vector<SyncAction_ReplaceFile>
SaveMigration::DeserializeSaveDataIntoSyncObjects(const std::map<std::string, std::string>& files) {
    std::vector<SyncAction_ReplaceFile> documents;
    for (const auto& [file, bytes] : files) {
        // Its ending is "homeStats" and not "_stats", so it would otherwise be read as a level.
        // The migration deletes it without a report.
        if (file == k_neverRead) continue;
        const KindOfFile* known = FindKind(file);
        // The try lies inside the loop, so a file that can't be read costs only itself.
        try {
            documents.push_back({file, (known ? *known : KindOfLevelFile(file)).fromOldFile(bytes)});
        } catch (const SaveError& error) {
            ErrorReporting::RecordException("MigrationSerializeFail", "Failed to deserialize",
                                            {{"filename", file}, {"problem", error.problem}});
        }
    }
    return documents;
}

// Returns at once for documents that may begin afresh. The camp is a level file and isn't in the
// table; the other two are, so FindKind can't give null for them here.
void SaveMigration::RequireReadable(const std::string& file, const VGSyncObject& document) {
    const bool isCamp = file == Globals::k_homeLevelID;
    if (!isCamp && file != SaveData_PlayerData::FileID && file != SaveData_OwnedMonsters::FileID) return;
    const KindOfFile& kind = isCamp ? KindOfLevelFile(file) : *FindKind(file);
    const auto read = [&](const VGSyncObject& found) {
        VGSyncManager::RequireMostPrecious(file, found);
        // An empty document counts as unreadable, whatever the import would make of it.
        if (found.IsEmpty()) throw SaveError("nothing of it can be read");
        kind.read(found);
    };
    try {
        ReadWithoutDamage(file, document, read, [](VGSyncObject& damaged, const std::string& place) {
            return damaged.Remove(place);
        });
    } catch (const SaveError& error) {
        // Thrown anew to add the file's name to the problem.
        throw SaveError(error.what(), file);
    }
}

// Gives false so that the caller can report and return in one statement.
static bool TellNothingToDo(const char* why) {
    VGAnalyticsHelper::SendSaveEvent(why);
    return false;
}

bool SaveMigration::MigrateAllSaveFilesToSyncManager() {
    VGSyncManager& store = *VGSyncManager::Instance();
    if (!store.IsEmpty()) return TellNothingToDo("already_migrated");
    VGSaveDirectory::FixPersistedSaveDirectoryFullPaths();
    const VGLocalSaveManager old(VGSaveDirectory::Current());
    if (!old.HasFolder()) {
        VGSaveDirectory::Clear();
        return TellNothingToDo("no_directory");
    }
    std::map<std::string, std::string> files = old.LoadAllBinaryData();
    // What is dropped here is also missing from the loop that deletes, so such files stay
    // untouched.
    std::erase_if(files, [](const auto& file) { // the player's own texts may lie there, too
        return !FindKind(file.first) && !IsNamedAsLevelFile(file.first);
    });
    if (files.empty()) return TellNothingToDo("no_binary");

    VGSyncAction action;
    // Begins with every file, and each converted document strikes out its own. What remains are
    // the files that failed, and k_neverRead if it was there.
    std::map<std::string, std::string> unreadable = files;
    for (SyncAction_ReplaceFile& document : DeserializeSaveDataIntoSyncObjects(files)) {
        unreadable.erase(document.file);
        action.Add(std::move(document));
    }
    if (action.Payload().empty()) VGAnalyticsHelper::SendSaveEvent("syncdata_fail"); // a new player
    // Everything goes in as one action. If that fails, the throw comes before any file is touched,
    // so the next start finds them all again.
    if (!store.ApplyActionToGameState(action)) {
        VGAnalyticsHelper::SendSaveEvent("apply_fail");
        VGAnalyticsHelper::SendSaveEvent("migrate_fail");
        throw SaveError("the old saves can't be taken over");
    }
    store.Flush(); // they are the only ones, once the files are gone
    try {
        for (const auto& [file, bytes] : files) {
            // k_neverRead was skipped and not found damaged, so it is deleted, while the files
            // that failed are kept under another name.
            if (unreadable.contains(file) && file != k_neverRead)
                old.SetAside(file);
            else
                old.DeleteBinaryFile(file);
        }
    } catch (const engine::Error& error) { // nobody reads them again anyhow
        ErrorReporting::RecordException(error);
    }
    VGAnalyticsHelper::SendSaveEvent("migrate_success");
    return true;
}

} // namespace game
