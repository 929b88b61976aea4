#pragma once

#include "engine/base/Delegate.h"
#include "persistence/sqlite/SqliteDatabase.h"
#include "save/engine/VGSyncAction.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

// The store of all save files, each a row of a database table. What was written is stored when the call
// returns.
//
// A write that fails or is refused changes nothing and switches the store off, since what follows would build
// on it; the listener then ends the game in its error scene.
class VGSyncManager {
public:
    static VGSyncManager* Instance(); // null, and logged, before it was created
    // Throws SqliteError when the file can't be opened or is damaged, SaveError without a path. The instance
    // is then there, but off.
    static void CreateDbOnlyInstance(const SqliteDatabaseInfo& info);

    bool IsEnabled() const { return m_isEnabled; }
    bool IsConnected() const { return m_database != nullptr; }
    // Switching off closes the database; switching on leaves it so until all data are replaced.
    void SetEnabled(bool isEnabled);

    std::vector<std::string> GetFilenames() const;
    bool IsEmpty() const { return GetFilenames().empty(); }
    // Empty when there is no such file. Throws SaveError when it can't be read.
    VGSyncObject GetGameState(const std::string& file) const;
    // Throws SaveError when the camp's land, its objects or the dragons can't be read in such a document:
    // else they would be taken for nothing.
    static void RequireMostPrecious(const std::string& file, const VGSyncObject& document);
    // Copies a file that can't be read into a folder beside the database, since the next save replaces it.
    void KeepDamaged(const std::string& file) const;

    // False when it failed.
    bool ApplyActionToGameState(const VGSyncAction& action);
    // From now on there are these files and no others. Opens a closed store; a database that can't be opened
    // any more is set aside. No file is protected from this.
    bool ReplaceAllData(const std::vector<SyncAction_ReplaceFile>& files);
    bool ClearAllData() { return ReplaceAllData({}); }

    // What was written outlives a kill anyhow; after this, a power cut too.
    void Flush() const;

    // The camp and the owned dragons are never replaced by nothing, nor cleared alone.
    bool EnableFileProtection() const;
    void EnableFileProtection(bool isOn) { m_protectsFiles = isOn; }
    bool IsFileProtected(const std::string& file) const;
    static bool SyncObjectHasData(const std::string& file, const VGSyncObject& document);
    bool GameStateHasData(const std::string& file) const;

    // Of the last failure; "" before one.
    const std::string& ErrorCode() const { return m_errorCode; }
    const std::string& ErrorMessage() const { return m_errorMessage; }
    engine::Delegate<void(const std::string& code, const std::string& message)> OnSyncErrorEvent;

private:
    explicit VGSyncManager(SqliteDatabaseInfo info) : m_info(std::move(info)) {}
    void Open();
    void OpenAnew();
    SqliteDatabase& Database() const;
    void InTransaction(const std::function<void()>& work);
    bool Succeeds(const std::function<void()>& work);
    void Apply(const SyncAction_ReplaceFile& change);
    void Apply(const SyncAction_ClearFile& change);
    void WriteRow(const SyncAction_ReplaceFile& change);
    void DeleteRow(const std::string& file);
    void RaiseInternalError(const std::string& code, const std::string& message);

    SqliteDatabaseInfo m_info;
    std::unique_ptr<SqliteDatabase> m_database;
    bool m_isEnabled = false;
    bool m_protectsFiles = true;
    std::string m_errorCode, m_errorMessage;
};

} // namespace game
