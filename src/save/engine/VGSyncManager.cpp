/*
 * Keeps each save file as a row of the SQLite table "storage", with the file's name as key and its
 * document as JSON text. Reading throws when a row can't be used; writing runs in a transaction
 * and answers true or false. A failed write goes through Succeeds to RaiseInternalError, which
 * remembers the error, closes the database and then calls the listener. After that, reading throws
 * and writing fails until ReplaceAllData opens the store anew or another instance is created.
 */
#include "save/engine/VGSyncManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "framework/logging/ErrorReporting.h"
#include "persistence/sqlite/Helper.h"
#include "persistence/sqlite/SqliteUtilities.h"
#include "save/engine/SavesCopy.h"

namespace game {

namespace Log = engine::Log;
namespace Files = engine::Files;

namespace {

std::unique_ptr<VGSyncManager> s_store;

// A step that can't be done, under the names by which reports know it.
struct ActionFailed : engine::Error {
    ActionFailed(const char* command, const char* code, const std::string& message)
        : Error("ActionFailed", std::string(code) + ", " + message), command(command) {}
    // Points to a string literal, so it outlives the exception, and Succeeds can still use it
    // after its handler.
    const char* command;
};

} // namespace

VGSyncManager* VGSyncManager::Instance() {
    if (!s_store) Log::Error("Should not be calling sync manager before it has been created");
    return s_store.get();
}

void VGSyncManager::CreateDbOnlyInstance(const SqliteDatabaseInfo& info) {
    s_store = nullptr; // two connections would lock each other out
    s_store.reset(new VGSyncManager(info));
    try {
        s_store->Open();
    } catch (const engine::Error& error) {
        // The failed instance stays in s_store, switched off, so that Instance still finds it and
        // ReplaceAllData can open it anew.
        s_store->RaiseInternalError("DB_OPEN_FAILED", error.what());
        VGAnalyticsHelper::SendSaveEvent("vgsync_startup_failed");
        throw;
    }
    s_store->SetEnabled(true);
}

// Gets its name only once it holds something: an empty file, as a power cut may leave one, isn't a new
// player's.
static void CreateDatabaseFile(const SqliteDatabaseInfo& info) {
    const auto unfinished = SqliteDatabaseInfo::FromPath(info.dbPath + ".new");
    if (Files::Exists(unfinished.dbPath)) SqliteUtilities::DeleteDatabaseFile(unfinished);
    // VACUUM makes SQLite write its first page even without tables. The temporary connection is
    // closed at the end of this line, before the file is moved.
    SqliteConnection(unfinished.dbPath).Execute("VACUUM");
    Files::Move(unfinished.dbPath, info.dbPath);
}

// The kind of error matters to OpenAnew: a SqliteError stands for a file that is there but
// unusable, and is answered by setting it aside. A SaveError stands for saves that may still exist
// elsewhere, or for no folder at all, and passes through.
void VGSyncManager::Open() {
    if (m_info.dbPath.empty()) throw SaveError("there is no folder for the saves"); // SQLite would use memory
    if (!Files::Exists(m_info.dbPath)) {
        std::error_code ignored;
        if (std::filesystem::is_symlink(m_info.dbPath, ignored))
            throw SaveError("they lie on a disk that isn't there", m_info.dbPath);
        if (SavesCopy::Date()) throw SaveError("they are gone, but not their copy", m_info.dbPath);
        CreateDatabaseFile(m_info);
    }
    // SQLite takes a file of 0 bytes for a new database, so lost saves would look like those of a
    // new player.
    if (std::filesystem::file_size(m_info.dbPath) == 0)
        throw SqliteError("The file is empty: " + m_info.dbPath);
    const SqliteTable storage =
        SqliteTable("storage", "file", SqliteFieldType::String).AddField("data", SqliteFieldType::String);
    m_database = std::make_unique<SqliteDatabase>(SqliteSchema{m_info, {storage}});
}

void VGSyncManager::OpenAnew() {
    try {
        Open();
    } catch (const SqliteError& error) {
        Log::Error("The old saves can't be opened: " + std::string(error.what()));
        SqliteUtilities::SetAsideDatabaseFile(m_info);
        VGAnalyticsHelper::SendSaveEvent("delete_db");
        Open();
    }
}

void VGSyncManager::SetEnabled(bool isEnabled) {
    m_isEnabled = isEnabled;
    ErrorReporting::RecordKey("new_save_system_enabled", engine::ToText(isEnabled));
    if (!isEnabled) m_database = nullptr;
}

// A closed store ends here in a SaveError. WriteRow and DeleteRow use m_database directly and rely
// on InTransaction having come this way first.
SqliteDatabase& VGSyncManager::Database() const {
    if (!m_database) throw SaveError("the store of the saves is closed");
    return *m_database;
}

// --- Reading ---

// The texts that a query of one column gives.
static std::vector<std::string> ReadTexts(const SqliteDatabase& database, const std::string& query) {
    std::vector<std::string> texts;
    try {
        const auto result = database.Query(query);
        for (const SqliteQueryResultRow& row : result->rows)
            texts.push_back(row.fields.begin()->second.As<std::string>());
    } catch (const SqliteError& error) {
        throw SaveError(error.what());
    }
    return texts;
}

std::vector<std::string> VGSyncManager::GetFilenames() const {
    return ReadTexts(Database(), "SELECT file FROM storage");
}

static std::vector<std::string> ReadFile(const SqliteDatabase& database, const std::string& file) {
    return ReadTexts(database, "SELECT data FROM storage WHERE file = " + Helper::ApplyLiteral(file));
}

// Under which key a protected file keeps what must not be lost: the objects, the dragons.
static const char* KeyOfTheMostPrecious(const std::string& file) {
    // Null means that the file has no such key, and IsFileProtected then counts it as unprotected.
    // A name added here is checked on reading, replacing and clearing alike.
    if (file == Globals::k_homeLevelID) return "2";
    return file == "_ownedMonsters" ? "0" : nullptr;
}

// A key that is absent passes; one that is there without being a tree throws. In the camp "2" and
// "1" must be trees, and so must "0" inside "1": a document {"1":{"0":5}} is refused, while {} is
// accepted.
void VGSyncManager::RequireMostPrecious(const std::string& file, const VGSyncObject& document) {
    const auto require = [](const VGSyncObject& holder, const char* key) {
        const SyncValue* precious = key ? holder.Find(key) : nullptr;
        if (precious && !precious->IsTree()) // also null: an empty list is written as a tree
            throw SaveError("what the player has there can't be read");
        return precious ? precious->Get<VGSyncObject>() : nullptr;
    };
    require(document, KeyOfTheMostPrecious(file));
    const VGSyncObject* land = require(document, file == Globals::k_homeLevelID ? "1" : nullptr);
    if (land) require(*land, "0"); // its tiles
}

VGSyncObject VGSyncManager::GetGameState(const std::string& file) const {
    try {
        const auto texts = ReadFile(Database(), file);
        if (texts.empty()) return {};
        VGSyncObject document = VGSyncObject::FromJson(texts.front());
        RequireMostPrecious(file, document);
        return document;
    } catch (const SaveError& error) {
        // Adds the file's name as the place. It takes the bare problem, since what() may already
        // begin with a place.
        throw SaveError(error.problem, file);
    }
}

void VGSyncManager::KeepDamaged(const std::string& file) const {
    const Files::Path copy = Files::Path(m_info.dbPath).parent_path() / "damaged" / (file + ".json");
    try {
        const std::string damaged = ReadFile(Database(), file).at(0),
                          kept = Files::ReadIfThere(copy).value_or("");
        // The same damage may be met again before the file is replaced, and needs no second copy.
        // An earlier copy with another text is set aside, not overwritten.
        if (damaged == kept) return;
        if (!kept.empty()) Files::SetAside(copy);
        Files::Write(copy, damaged);
        Log::Warning("The damaged save was copied to " + copy.string());
    } catch (const std::exception& error) {
        Log::Error("The damaged save can't be copied: " + std::string(error.what()));
    }
}

// --- Writing ---

bool VGSyncManager::ApplyActionToGameState(const VGSyncAction& action) {
    // Succeeds must be the outer call: after a failure it closes the database, which can't be done
    // while the transaction still runs on it.
    return Succeeds([&] {
        InTransaction([&] {
            // The steps run in their order on one connection, so the check for a protected file
            // sees what earlier steps have written.
            for (const SyncAction& step : action.Payload())
                std::visit([&](const auto& change) { Apply(change); }, step);
        });
    });
}

bool VGSyncManager::ReplaceAllData(const std::vector<SyncAction_ReplaceFile>& files) {
    return Succeeds([&] {
        if (!m_database) OpenAnew();
        // Calls DeleteRow and WriteRow instead of Apply, and so passes by the protection. Both
        // loops share one transaction: if the last file can't be written, the old ones are still
        // there.
        InTransaction([&] {
            for (const std::string& file : GetFilenames()) DeleteRow(file);
            for (const auto& file : files) WriteRow(file);
        });
    });
}

void VGSyncManager::Flush() const {
    try {
        if (m_database) m_database->Flush();
    } catch (const SqliteError& error) {
        Log::Error("The saves may not be on the disk yet: " + std::string(error.what()));
    }
}

void VGSyncManager::InTransaction(const std::function<void()>& work) {
    Database().RunInTransaction([&] {
        work();
        return true;
    });
}

// Reports a failure.
bool VGSyncManager::Succeeds(const std::function<void()>& work) {
    const char* command = "SAVE";
    try {
        work();
        // ActionFailed is itself an engine::Error, so it must be caught first, or its command
        // would be lost. Clearing the camp, for example, leaves ACTION_FAILED as the error code
        // and DELETE in the message; CLEARFILE_DENIED is seen only in the log.
        return true;
    } catch (const ActionFailed& failure) {
        command = failure.command;
        Log::Error(failure.what());
    } catch (const engine::Error& error) { // the disk is full, the file damaged
        Log::Error(error.what());
    }
    RaiseInternalError("ACTION_FAILED", std::string("Failed to consume a sync action: ") + command);
    return false;
}

void VGSyncManager::Apply(const SyncAction_ReplaceFile& change) {
    const auto& [file, document, mayBecomeEmpty] = change;
    // The order spares work: the stored file is read and parsed only when nothing is about to
    // replace a protected one. If nothing is stored either, the write goes on, as in a new game.
    // If the stored file can't be read, GameStateHasData throws and the write fails.
    if (!mayBecomeEmpty && IsFileProtected(file) && !SyncObjectHasData(file, document) &&
        GameStateHasData(file)) {
        ErrorReporting::RecordKey("ploss_key", file);
        ErrorReporting::RecordException("ProgressLossException",
                                        "Created a save action that would clear a protected file",
                                        {{"filename", file}});
        for (const char* refused : {"ploss_create", "ploss_apply"}) // here that is one step
            VGAnalyticsHelper::SendSaveEvent(refused);
        throw ActionFailed("SAVE", "SAVE_DENIED", "tried to save empty data to a protected file: " + file);
    }
    WriteRow(change);
}

void VGSyncManager::Apply(const SyncAction_ClearFile& change) {
    if (engine::Trim(change.file).empty())
        throw ActionFailed("DELETE", "CLEARFILE_INVALID", "clear file command has an empty payload");
    // This holds even when the protected file is empty; only ReplaceAllData can remove its row.
    if (IsFileProtected(change.file))
        throw ActionFailed("DELETE", "CLEARFILE_DENIED", "tried to clear a protected file: " + change.file);
    DeleteRow(change.file);
}

void VGSyncManager::WriteRow(const SyncAction_ReplaceFile& change) {
    if (engine::Trim(change.file).empty())
        throw ActionFailed("SAVE", "SAVE_INVALID", "save command has an empty payload");
    const int written = m_database->ReplaceRowInTable(
        "storage", {{"file", SqliteFieldType::String, change.file},
                    {"data", SqliteFieldType::String, change.document.ToString()}});
    if (written < 0) throw ActionFailed("SAVE", "SAVE_FAILED", "failed to save files!");
}

void VGSyncManager::DeleteRow(const std::string& file) {
    if (m_database->DeleteRowInTable("storage", {"file", SqliteFieldType::String, file}) < 0)
        throw ActionFailed("DELETE", "CLEARFILE_FAILED", "failed to clear file: " + file);
}

// The listener comes last, so it finds the error set and the store switched off. Don't call this
// inside a transaction, since it destroys the database object.
void VGSyncManager::RaiseInternalError(const std::string& code, const std::string& message) {
    m_errorCode = code;
    m_errorMessage = message;
    ErrorReporting::RecordException("VGSyncException", "Internal error",
                                    {{"sync_error", code}, {"sync_reason", message}});
    VGAnalyticsHelper::SendSaveEvent(code);
    Log::Error("[VGSyncManager] Internal error, code=" + code + ", reason=" + message);
    SetEnabled(false);
    if (OnSyncErrorEvent) OnSyncErrorEvent(code, message);
}

// --- Protection ---

bool VGSyncManager::EnableFileProtection() const {
    return m_protectsFiles && HalcyraAppConfig::Settings.PLOSSDetectionEnabled;
}

bool VGSyncManager::IsFileProtected(const std::string& file) const {
    return KeyOfTheMostPrecious(file) && EnableFileProtection();
}

bool VGSyncManager::SyncObjectHasData(const std::string& file, const VGSyncObject& document) {
    const char* key = KeyOfTheMostPrecious(file);
    // Other files have data as soon as they have any member, even just the timestamp. A protected
    // one is judged by its one key: a camp with land under "1" but an empty tree under "2" counts
    // as having none.
    if (!key) return !document.IsEmpty();
    const auto* content = document.GetValue(key).Get<VGSyncObject>();
    return content && !content->IsEmpty();
}

bool VGSyncManager::GameStateHasData(const std::string& file) const {
    return SyncObjectHasData(file, GetGameState(file));
}

} // namespace game
