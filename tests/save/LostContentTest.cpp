// What a save names may be missing from the tables of one version, and be there again in the next.
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Text.h"
#include "engine/store/SqliteConnection.h"
#include "features/chests/VictoryChestManager.h"
#include "features/chests/VictoryChestRoom.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "save/engine/VGSaveStorage.h"
#include "tests/Restart.h"

namespace game {
namespace {

struct LostContentTest : RestartTest {
    struct Row {
        const char* table;
        int column;
        const char* name;
    };
    static constexpr Row k_rows[] = {
        {"_Data_Object_Definitions", 3, "Crystal_5"},       // stands on the board
        {"_Data_Object_Definitions", 3, "Fruit_3"},         // lies in a bubble
        {"_Data_Object_Definitions", 3, "Dragon_Sun_0"},    // was in an egg of the bank
        {"_Data_Object_Definitions", 3, "VictoryChest_T1"}, // was won
        {"_Data_Monster_Definitions", 3, "Dragon_Leaf_1"},  // lives in the camp
        {"_Data_Goals", 2, "A0_FirstDragon"},               // is reached, and its prize given
    };

    // How often the saves name each.
    static std::map<std::string, std::size_t> Named() {
        std::map<std::string, std::size_t> named;
        for (const auto& row : engine::SqliteConnection(VGSaveStorage::DatabaseInfo().dbPath)
                                   .Read("SELECT data FROM storage")
                                   .cells)
            for (const Row& one : k_rows)
                named[one.name] +=
                    engine::Split(row[0].As<std::string>(), "\"" + std::string(one.name) + "\"").size() - 1;
        return named;
    }
    void VisitCamp() {
        OpenCamp();
        Game::SavePlace();
    }
};

TEST_F(LostContentTest, WaitsUntilTheTablesHaveItAgain) {
    PlayEarlier([&] {
        OpenCamp();
        for (const char* kind : {"Crystal_5", "Dragon_Leaf_1"})
            DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        LootOrb::Create(std::vector<std::string>{"Fruit_3"}, ItemSource::Untracked, LootOrbSource::Player);
        VictoryChestManager::AddNewChestToInventory(*MatchObjectDefinition::Find("VictoryChest_T1"));
        VGEggBankManager::CollectedEggs = {"Dragon_Sun_0", VGEggBankManager::k_unopenedEgg};
        Run(3);
        Game::SavePlace();
    });
    PlayEarlier([&] { VisitCamp(); });
    const auto before = Named();
    PlayEarlier([&] {
        for (const Row& lost : k_rows)
            std::erase_if(ExcelTextDataObject::Find(lost.table)->Rows,
                          [&](const ExcelRowData& row) { return row[lost.column].String() == lost.name; });
        VisitCamp();
    });
    PlayEarlier([&] { VisitCamp(); });
    EXPECT_EQ(Named(), before);
    for (const auto& [name, times] : before) EXPECT_GT(times, 0u) << name;
}

} // namespace
} // namespace game
