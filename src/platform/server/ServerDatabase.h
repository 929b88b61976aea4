#pragma once

#include "engine/store/SqliteConnection.h"
#include "platform/server/FairMutex.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace platform {

// What the local server remembers, in a file of its own beside the player's saves. Texts take the places of
// `?`. Several threads may use it: a step has it for itself.
class ServerDatabase {
public:
    enum class WhenDamaged { BeginAnew, Stop }; // the old file is kept; Stop throws
    explicit ServerDatabase(const std::string& path, WhenDamaged whenDamaged = WhenDamaged::BeginAnew);

    using Row = std::vector<engine::Value>;
    template <class... Values> std::vector<Row> Read(const std::string& sql, const Values&... values) {
        const std::vector<engine::Value> held{engine::Value(values)...};
        const std::lock_guard lock(m_mutex);
        return m_connection.Read(sql, Pointers(held)).cells;
    }
    // Gives the number of rows changed.
    template <class... Values> int Write(const std::string& sql, const Values&... values) {
        const std::vector<engine::Value> held{engine::Value(values)...};
        const std::lock_guard lock(m_mutex);
        return m_connection.Execute(sql, Pointers(held));
    }
    std::int64_t LastRow() { return Read("SELECT last_insert_rowid()")[0][0].As<std::int64_t>(); }

    // The one value that is asked for; without such a row, or where it has none: 0, "".
    template <class... Values> bool Has(const std::string& sql, const Values&... values) {
        return !Read(sql, values...).empty();
    }
    template <class... Values> std::int64_t Number(const std::string& sql, const Values&... values) {
        const auto rows = Read(sql, values...);
        return rows.empty() ? 0 : rows[0][0].template AsOr<std::int64_t>(0);
    }
    template <class... Values> std::string Text(const std::string& sql, const Values&... values) {
        const auto rows = Read(sql, values...);
        return rows.empty() ? "" : rows[0][0].template AsOr<std::string>("");
    }

    // What `work` changes is stored whole when it ends, or not at all when it throws.
    template <class Work> auto InOneStep(Work work) {
        const std::lock_guard lock(m_mutex);
        if (m_hasToWipe) WipeDeleted();
        Write("BEGIN IMMEDIATE");
        try {
            auto result = work();
            Write("COMMIT");
            return result;
        } catch (...) {
            if (m_connection.IsInTransaction()) Write("ROLLBACK"); // a full disk has ended it already
            throw;
        }
    }

    // What was deleted is also no longer to be read in the files; between two steps. While somebody reads
    // beside them it can't be done, and each step tries again.
    void WipeDeleted();

    bool HasRoom();                                                   // in its file and on the disk
    static inline std::uintmax_t MostBytes = std::uintmax_t(4) << 30; // of its file; tests lower it

    // The same data, for whoever reads much or often: he waits for no step, and none waits for him.
    std::unique_ptr<ServerDatabase> OpenForReading() const;

private:
    struct OnlyReads {};
    ServerDatabase(const std::string& path, OnlyReads);
    static std::vector<const engine::Value*> Pointers(const std::vector<engine::Value>& values);
    void BringUpToDate(const class ServerTables& tables);
    void SettleOrphans();

    const std::string m_path;
    FairMutex m_mutex;
    engine::SqliteConnection m_connection;
    bool m_hasToWipe = true; // perhaps from the last run
};

// The tables of one module, which alone reads and writes them. What is added later is a further step: older
// files are brought up step by step.
//
//   static const ServerTables s_codes("codes", {"CREATE TABLE redeemed_codes (...) STRICT"});
class ServerTables {
public:
    ServerTables(const char* module, std::vector<const char*> steps);

    const char* module;
    std::vector<const char*> steps;
};

} // namespace platform
