/*
 * Checks how records and settings are read from damaged or older data: broken entries, times from
 * before a format change, experiment variables kept as text and folder names stored as full paths.
 * From imports a record from JSON written in the test, while the folder test writes to the
 * key-value store that the fixture registers as a service.
 */
#include "engine/base/Clock.h"
#include "framework/services/ServiceLocator.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSaveDirectory.h"
#include "save/records/SaveData_Experiment.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/features/SaveData_DailyPass.h"
#include "save/records/shop/SaveData_Shop.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

class RecordOperationsTest : public GameTest {
protected:
    RecordOperationsTest() {
        store = std::make_shared<PersistencyService>(std::make_shared<PlayerPrefsAdapter>());
        ServiceLocator::Instance().LoadServices(ServiceMap().Add<IPersistencyService>(store));
    }
    template <class Record> static Record From(const char* json) {
        return Import<Record>(VGSyncObject::FromJson(json));
    }
    std::shared_ptr<PersistencyService> store;
};

TEST_F(RecordOperationsTest, DamagedEntriesDontCostTheOthers) {
    // Two of the four entries survive, and the one under key 5 is found by 7, the number inside
    // it, not by its key.
    const auto owned =
        From<SaveData_OwnedMonsters>(R"({"0":{"5":{"0":"7"},"6":{},"8":{"0":"9"},"x":{"0":"4"}}})");
    ASSERT_EQ(owned.OwnedMonsters.Size(), 2u);
    EXPECT_TRUE(owned.OwnedMonsters.Contains(7));
    // This list closes up around an unreadable element: of 3, dragon and 5 it keeps 3 and 5.
    EXPECT_THAT(From<SaveData_MonsterHome>(R"({"0":{"0":"3","1":"dragon","2":"5"}})").m_sleeperGuids,
                ElementsAre(3, 5));
    // Here the position has a meaning, so the 7 where an object should be still leaves an entry in
    // slot 1, and dear stays in slot 2.
    const auto zazo = From<SaveData_Shop>(R"({"8":{"0":{"0":"cheap"},"1":7,"2":{"0":"dear"}}})");
    ASSERT_EQ(zazo.SmartTimedShopEntries.size(), 3u);
    EXPECT_EQ(zazo.SmartTimedShopEntries[2].m_timedShopId, "dear") << "slots keep their places";
    try {
        From<SaveData_LootBundle>(R"({"1":{"0":{"0":"1"},"1":{"3":"many"}}})");
        FAIL() << "read as if it were whole";
    } catch (const SaveError& error) {
        // The keys on the way from the root to the unreadable value.
        EXPECT_EQ(error.place, "1.1.3");
    }
}

TEST_F(RecordOperationsTest, TheFirstDailyPassesHadLocalTimes) {
    // Without an entry -1 in the document, 12:00 is taken as local time, and the offset of two
    // hours makes it 12 - 2 = 10. With 2 stored there, the same ticks are taken as they are.
    engine::Clock::SetLocalOffset(engine::TimeSpan::FromHours(2));
    const engine::DateTime noon(2024, 6, 1, 12);
    VGSyncObject document;
    document.SetValue("4", std::to_string(noon.Ticks()));
    EXPECT_EQ(Import<SaveData_DailyPass>(document).CreationTime.Hour(), 10);
    document.SetValue("-1", 2);
    EXPECT_EQ(Import<SaveData_DailyPass>(document).CreationTime.Hour(), 12);
}

TEST_F(RecordOperationsTest, AnExperimentsVariablesAreReadAsWhatTheyAre) {
    const SaveData_Experiment shop{"shop", "b", {{"active", "True"}, {"tabs", "[1,2]"}, {"cost", "x"}}, {}};
    EXPECT_TRUE(shop.IsActive(false));
    EXPECT_EQ(shop.GetIntOrDefault("cost", 7), 7);
    EXPECT_THAT(shop.GetJsonArray<int>("tabs"), ElementsAre(1, 2));
    EXPECT_THAT(shop.GetJsonArray<int>("none"), ElementsAre());
}

TEST_F(RecordOperationsTest, OldFoldersLoseTheirPath) {
    store->SetString(VGSaveDirectory::SAVE_CURRENT_FOLDER_KEY, "/data/app/saves_2/");
    VGSaveDirectory::FixPersistedSaveDirectoryFullPaths();
    EXPECT_EQ(VGSaveDirectory::Current(), "saves_2");
    VGSaveDirectory::Clear();
    EXPECT_EQ(VGSaveDirectory::Current(), "");
}

} // namespace
} // namespace game
