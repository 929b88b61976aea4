#include "config/HCConsts.h"
#include "config/VGABTestUtils.h"
#include "data/loot/ChanceBag.h"
#include "data/loot/LootTable.h"
#include "data/loot/LootTableTest.h"
#include "engine/object/Object.h"
#include "engine/store/Files.h"
#include "framework/services/Context.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

using testing::FloatNear;
using testing::HasSubstr;

namespace game {
namespace {

class LootTest : public GameTest {
protected:
    // Rows of name, default item, its quantity, then items with their quantities and chances.
    void Load(const std::string& rows) {
        engine::Files::SetContentFolder(DataFolder());
        std::string header = "Loot_Table_Name,Default_Item,Quantity_Default";
        for (int i = 1; i <= 5; ++i) header += fmt::format(",Item_{0},Quantity_{0},Chance_{0}", i);
        engine::Files::Write(DataFolder() / "tables/_Data_Loot_Tables.csv", header + "\n" + rows);
        LootTable::LoadLootTables();
    }
    static LootTable& Table(const std::string& name) { return *LootTable::GetLoot_CreateIfNecessary(name); }

    // How often each name comes in many rolls.
    template <class Roll> static std::map<std::string, float> Shares(Roll roll) {
        constexpr int k_rolls = 20000;
        std::map<std::string, float> shares;
        for (int i = 0; i < k_rolls; ++i) shares[roll()] += 1.f / k_rolls;
        return shares;
    }
};

TEST_F(LootTest, RollsEntryByEntryOrByWeight) {
    Load("Halves,Default,,A,,0.5,B,,0.5\n");
    LootTable& table = Table("Halves");
    auto shares = Shares([&] { return table.DropPrefab(); });
    EXPECT_THAT(shares["A"], FloatNear(0.5, 0.02));
    EXPECT_THAT(shares["B"], FloatNear(0.25, 0.02));
    EXPECT_THAT(shares["Default"], FloatNear(0.25, 0.02));

    shares = Shares([&] { return table.DropWeightedPrefabWithQuantities().name; });
    EXPECT_THAT(shares["A"], FloatNear(0.5, 0.02));
    EXPECT_THAT(shares["B"], FloatNear(0.5, 0.02));
}

TEST_F(LootTest, OddsAreWhatTheRollsGive) {
    Load("Inner,Coin,,A,,0.4\nOuter,Egg,,A,,0.3,Inner,,0.5,B,,0.25\n");
    for (const bool byWeight : {false, true}) {
        if (byWeight) LootTable::RollLogicOverrideLootTables.Add("Outer");
        std::map<std::string, float> odds;
        for (const LootItemChancePair& entry : Table("Outer").GetOdds())
            odds[entry.m_objectDefinitionID] += entry.m_dropChance;
        const auto shares = Shares([&] { return Table("Outer").DropPrefab(); });
        for (const auto& [name, share] : shares) EXPECT_THAT(odds[name], FloatNear(share, 0.02)) << name;
    }
}

TEST_F(LootTest, TablesNestAndQuantitiesMultiply) {
    Load("Inner,Coin,2\nOuter,Never,,Inner,3,1\n");
    EXPECT_EQ(Table("Outer").DropWeightedPrefabWithQuantities(), (Loot{"Coin", 6}));
    EXPECT_EQ(Table("Outer").DropPrefab(), "Coin");
    EXPECT_EQ(Table("Gem").DropPrefab(), "Gem"); // no table: the object itself
}

TEST_F(LootTest, UnrolledChancesAddUpToOne) {
    Load("Inner,Coin,,Gem,,0.25\nOuter,Stone,,Inner,,0.4,Wood,,0.1\n");
    std::map<std::string, float> chances;
    for (const LootItemChancePair& entry : Table("Outer").GetUnrolledWeightedLootPairs())
        chances[entry.m_objectDefinitionID] = entry.m_dropChance;
    EXPECT_THAT(chances["Stone"], FloatNear(0.5, 1e-5));
    EXPECT_THAT(chances["Wood"], FloatNear(0.1, 1e-5));
    EXPECT_THAT(chances["Coin"], FloatNear(0.3, 1e-5));
    EXPECT_THAT(chances["Gem"], FloatNear(0.1, 1e-5));
}

TEST_F(LootTest, ATableNamedTooEarlyIsReported) {
    Load("First,Second\nSecond,First\n");
    EXPECT_THAT(LogText(),
                HasSubstr("tables/_Data_Loot_Tables.csv, row 2, column Default_Item: \"Second\" is a loot "
                          "table that stands in this row or below"));
    EXPECT_EQ(Table("Second").DropPrefab(), "Second");
}

TEST_F(LootTest, ARingMadeByRemoteRulesDropsNothing) {
    Load("Ring,Coin\n");
    LootTableTest(R"({"replaces": [{"name": "Ring", "defaultItem": "Ring"}]})").Apply();
    EXPECT_EQ(Table("Ring").DropPrefab(), "");
    EXPECT_FALSE(Table("Ring").DropWeightedPrefabWithQuantities());
    EXPECT_THAT(LogText(), HasSubstr("Ring is part of a ring of tables"));
    Table("Ring").GetUnrolledWeightedLootPairs();
}

TEST_F(LootTest, RemoteRulesStopAtTheFirstThatFitsNothing) {
    Load("A,Coin,,Gem,,0.5\nB,Coin,,Gem,,0.5\n");
    LootTableTest(R"({"Replaces": [{"Name": "A", "OtherItems": [{"Id": "Wood", "Chance": 1}]}],
                      "Overwrites": [{"Name": "B", "OtherItems": {"1": {"Id": "Wood", "Chance": 1}}},
                                     {"Name": "B", "DefaultItem": "Wood"}]})")
        .Apply();
    EXPECT_EQ(Table("A").DropPrefab(), "Wood");
    EXPECT_EQ(Table("B").m_defaultDrop.m_objectDefinitionID, "Coin");
}

TEST_F(LootTest, RemoteCellsReplaceThoseOfTheTable) {
    Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, HCConsts::AB_TEST_LOOT_DATA_OVERRIDE,
                                   std::string(R"({"A": {"item_1": "Gem", "Chance_1": 1}})"), true);
    Load("A,Coin\n");
    EXPECT_EQ(Table("A").DropPrefab(), "Gem");
}

TEST_F(LootTest, LevelLootFollowsTheLevel) {
    Load("Meadow_Chest,Flower\nCave_Chest,Crystal\n");
    Game* game = engine::Object::Create("Game")->Add<Game>();
    const auto enter = [&](const char* id, const char* prefix) {
        auto data = std::make_shared<LevelData>();
        data->LevelID = id;
        data->LevelLootPrefix = prefix;
        game->SetLevel(std::make_unique<Level>(std::move(data)));
    };
    enter("Level_1", "Meadow_");
    EXPECT_EQ(Table("#LevelLoot_Chest").DropPrefab(), "Flower");
    enter("Level_2", "Cave_");
    EXPECT_EQ(Table("#LevelLoot_Chest").DropPrefab(), "Crystal");
    enter("Level_3", "Sea_");
    EXPECT_EQ(Table("#LevelLoot_Chest").DropPrefab(), "");
}

TEST_F(LootTest, BagsAreDrawnWithoutReplacement) {
    ChanceBag<std::string> bag{{"rare", 1}, {"common", 3}};
    EXPECT_THAT(Shares([&] { return bag.Random(); })["common"], FloatNear(0.75, 0.02));
    std::set<std::string> drawn;
    while (bag.HasElements()) {
        const auto* pair = bag.RandomPair();
        drawn.insert(pair->Item);
        bag.Remove(pair);
    }
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_EQ(bag.RandomPair(), nullptr);
}

} // namespace
} // namespace game
