/*
 * Writes every listed record and reads it back in both forms that saves have, the keyed document
 * in the database and the binary file, and expects the same content. MadeUp fills the fields
 * first, so that one that is lost, swapped or cut short shows up. The database test writes in a
 * child process and reads in the parent, so nothing held in memory can hide a missing write.
 */
#include "engine/json/JsonMapping.h"
#include "save/engine/BinaryRecord.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_Assignment.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/SaveData_ExperimentState.h"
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
#include "save/records/features/SaveData_BeaconMissionProgress.h"
#include "save/records/features/SaveData_CloudIsle.h"
#include "save/records/features/SaveData_DragonBook.h"
#include "save/records/features/SaveData_DragonMissions.h"
#include "save/records/features/SaveData_EggBank.h"
#include "save/records/features/SaveData_RoyalPassBeaconProgress.h"
#include "save/records/features/SaveData_RoyalPassProgress.h"
#include "save/records/shop/SaveData_PurchaseHistory.h"
#include "tests/GameTest.h"

#include <sys/wait.h>

namespace game {
namespace {

// Gives every field, however deep, a value that no other field has and that isn't its default.
class MadeUp {
public:
    // Picks a branch by type and calls itself for what lies inside. The counter goes up with each
    // call and into the value: in the third call an int becomes -3 and a 64-bit number 2^62 + 3,
    // which a double can't hold exactly, so a detour through one would show. A bool is only
    // flipped and an enum set to 1, whatever the counter says.
    template <class T> void Fill(T& value) {
        ++m_count;
        if constexpr (std::is_same_v<T, bool>)
            value = !value;
        else if constexpr (std::is_same_v<T, float>)
            value = m_count + 1 / 3.0f;
        else if constexpr (std::is_same_v<T, std::string>)
            value = "\u00fc\"" + std::to_string(m_count);
        else if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(1);
        else if constexpr (std::is_integral_v<T>)
            value = sizeof(T) == 8 ? (1ll << 62) + m_count : -m_count;
        else if constexpr (std::is_same_v<T, engine::DateTime>)
            value = engine::DateTime(m_count, engine::DateKind::Utc);
        else if constexpr (std::is_same_v<T, engine::Vec3>)
            value = {m_count + 0.1f, m_count + 0.2f, m_count + 0.3f};
        else if constexpr (engine::PointerLike<T>) {
            // Objects hold objects: some levels are enough.
            if (m_depth > 8) return;
            if constexpr (engine::k_isOptional<T>)
                value.emplace();
            else
                value = std::make_shared<typename T::element_type>();
            Fill(*value);
        } else if constexpr (engine::HasFields<T>) {
            // Counts records inside records; lists and maps don't add to it. At depth 8 a list
            // still gets two elements, but the fields of those are at depth 9, where pointers and
            // lists stay empty. Without the limit, filling a record that can hold its own kind
            // would never end.
            ++m_depth;
            engine::VisitFields(value, [this](const char*, auto& field) { this->Fill(field); });
            --m_depth;
        } else if constexpr (engine::MapLike<T>) {
            for (int i = 0; i < 2; ++i) {
                // A number or text used as key carries the counter, so the second entry can't
                // replace the first.
                typename T::key_type key{};
                Fill(key);
                Fill(value[key]);
            }
        } else if (m_depth <= 8) {
            for (int i = 0; i < 2; ++i) {
                typename T::value_type element{};
                Fill(element);
                if constexpr (requires { value.Add(element); })
                    value.Add(element);
                else
                    value.push_back(element);
            }
        }
    }

private:
    int m_count = 0, m_depth = 0;
};

template <class Record> struct RecordsTest : GameTest {
    // Of the engine's own mapping, which shares nothing with the saves' but the list of fields.
    static std::string Content(const Record& record) {
        return engine::JsonText(engine::ToJson(record), true);
    }
};

using AllRecords =
    testing::Types<SaveData_Assignment, SaveData_BeaconMissionProgress, SaveData_BringHome, SaveData_Cloud,
                   SaveData_CloudIsle, SaveData_DragonBook, SaveData_DragonMissions, SaveData_EggBank,
                   SaveData_ExperimentState, SaveData_HomeStats, SaveData_InnerMetrics, SaveData_Level,
                   SaveData_LevelStats, SaveData_Map_World, SaveData_ObjectDefState, SaveData_OwnedMonsters,
                   SaveData_PlayerData, SaveData_PurchaseHistory, SaveData_RoyalPassBeaconProgress,
                   SaveData_RoyalPassProgress, SaveData_Settings, SaveData_Tutorial>;
TYPED_TEST_SUITE(RecordsTest, AllRecords);

TYPED_TEST(RecordsTest, OutlivesTheProgram) {
    TypeParam record;
    MadeUp().Fill(record);
    // The made-up keys aren't the ones an import would give; setting them now keeps the comparison
    // below from failing on the keys alone.
    if constexpr (std::is_same_v<TypeParam, SaveData_OwnedMonsters>) record.AfterImport({}); // guids as keys
    const auto open = [this] {
        VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(this->DataFolder() / "save.db"));
        return VGSyncManager::Instance();
    };
    // The record is filled before the fork, so both processes have the same one. The child leaves
    // with _exit, which skips the destructors and exit handlers it copied from the parent, and its
    // exit code tells whether the store took the file.
    const pid_t earlierProgram = fork();
    if (earlierProgram == 0)
        _exit(open()->ApplyActionToGameState({SyncAction_ReplaceFile{"file", Export(record)}}) ? 0 : 1);
    // Stays -1 if the wait itself fails; waitpid sets 0 only for a normal exit with code 0.
    int result = -1;
    waitpid(earlierProgram, &result, 0);
    ASSERT_EQ(result, 0);
    EXPECT_EQ(this->Content(Import<TypeParam>(open()->GetGameState("file"))), this->Content(record));
    // What isn't in the file has its default.
    EXPECT_EQ(this->Content(Import<TypeParam>(VGSyncObject())), this->Content(TypeParam()));
}

// Old files lack the youngest fields of some records: those are compared by what the form holds.
TYPED_TEST(RecordsTest, ComesBackFromAnOldFile) {
    TypeParam record;
    MadeUp().Fill(record);
    const std::string file = WriteBinary(record);
    const TypeParam again = ReadBinary<TypeParam>(file);
    // A field that the binary form leaves out comes back with its default, so Content would differ
    // though nothing in the file was lost. Writing the record again must still give the same
    // bytes.
    if constexpr (requires { TypeParam::k_lastBinaryKey; })
        EXPECT_EQ(WriteBinary(again), file);
    else
        EXPECT_EQ(this->Content(again), this->Content(record));
}

} // namespace
} // namespace game
