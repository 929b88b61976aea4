#include "beings/dragons/MonsterDefinition.h"
#include "beings/enemies/EnemyDefinition.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/discovery/ChainSetDefinition.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "config/HCConsts.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/PermaCostIncManager.h"
#include "data/loot/LootTable.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "features/flyby/FlyByShopsManager.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/Context.h"
#include "tests/GameTest.h"

#include <nlohmann/json.hpp>

#include <map>
#include <set>

namespace game {
namespace {

using Column = Data_Object_Definitions;
using Cells = std::map<Column, std::string>;

class Definitions : public GameTest {
protected:
    std::shared_ptr<MatchObjectDefinition> Load(const std::string& prefab, const Cells& cells = {}) {
        ExcelRowData& row = m_table.Rows.emplace_back(m_table, 2, std::vector<std::string>(123));
        row.Set(Column::Prefab, prefab);
        for (const auto& [column, text] : cells) row.Set(column, text);
        auto definition = std::make_shared<MatchObjectDefinition>();
        definition->LoadDefinition(row);
        MatchObjectDefinition::AddDefinitionToDictionary(definition);
        return definition;
    }
    std::shared_ptr<MatchObjectDefinition> LoadLevel(const std::string& chain, int position,
                                                     const Cells& more = {}) {
        Cells cells = more;
        cells[Column::Key___Chain] = chain;
        cells[Column::Chain_Order] = std::to_string(position);
        return Load(chain + std::to_string(position), cells);
    }
    static std::string PictureOf(const std::string& prefab) {
        const auto* picture = engine::Template::Create(prefab)->Get<engine::SpriteRenderer>();
        return picture && picture->sprite ? picture->sprite->name : "";
    }

private:
    ExcelTextDataObject m_table{"test", "test.csv"};
};

TEST_F(Definitions, ReadWhatTheirRowSays) {
    const auto plain = Load("plain");
    EXPECT_TRUE(plain->InfiniteTaps);
    EXPECT_FALSE(plain->CanTakeHome);
    EXPECT_LT(plain->SellValue, 0);
    EXPECT_TRUE(plain->RequiresCellPlacement);
    EXPECT_EQ(plain->TapBehavior, nullptr);

    const auto full = Load("full", {{Column::On_Tap__Num_Taps, "3"},
                                    {Column::On_Tap__Die, "x"},
                                    {Column::On_Tap__Gem_Cost, "5"},
                                    {Column::Bring_Home_Cost, "0"},
                                    {Column::Sell_Value, "10"},
                                    {Column::Unlock_Hours, "1.5"},
                                    {Column::Categories, "Eggs, Dragons"},
                                    {Column::W, "2"},
                                    {Column::H, "0"}, // nonsense
                                    {Column::Dupe_Chance, "0.95"},
                                    {Column::Can_Drag, "x"}});
    EXPECT_FALSE(full->InfiniteTaps);
    EXPECT_EQ(full->NumTaps, (RangeI{3, 3}));
    EXPECT_EQ(full->OnTapGemCost(), 5);
    EXPECT_TRUE(full->CanTakeHome);
    EXPECT_EQ(full->m_eventBaseSellValue, 0);
    EXPECT_EQ(full->TimedUnlockSeconds, 5400);
    EXPECT_EQ(MatchObjectDefinition::GetDefinitionsForCategories({"Dragons"}).at(0), full.get());
    EXPECT_EQ(full->AreaInTiles(), 2);
    EXPECT_TRUE(full->Selectable); // what can be dragged can be selected
    EXPECT_EQ(full->GetDupeChance(false), 1);
    full->SetDiscoveryState(DiscoveryItemStateID::Discovered);
    EXPECT_FLOAT_EQ(full->GetDupeChance(false), 0.95f);
}

TEST_F(Definitions, SettingsChangeNestsAndWhatStandsForEggs) {
    Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    const auto set = [](const char* key, const engine::Value& value) {
        Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, key, value, true);
    };
    const auto nest = [&](const char* taps) {
        return Load("nest", {{Column::Categories, "Nests"}, {Column::On_Tap__Num_Taps, taps}})->NumTaps;
    };
    set(HCConsts::AB_TEST_KEY__NEST_DROP_VARIANT, 1);
    EXPECT_EQ(nest("3,7"), (RangeI{4, 6}));
    set(HCConsts::AB_TEST_KEY__NEST_DROP_VARIANT, 2);
    EXPECT_EQ(nest("4,9"), (RangeI{5, 9}));
    set(HCConsts::AB_TEST_KEY__LOCKED_CHEST_APPEARANCE, 1.25f);
    EXPECT_EQ(Load("egg", {{Column::Egg_Proxy___Min_DP, "10"}})->LEVEL_EGG_Proxy_MinDragonPower, 12);
}

TEST_F(Definitions, EggsThatFlyByFollowTheirPriceInTheShop) {
    const auto egg = Load("egg", {{Column::Is_Egg, "x"}, {Column::FlyBy_SetOffer_CampGemCost, "7"}});
    ShopMenu_ItemDefinition::TryAddToCatalog({.SaveID = "egg",
                                              .ObjectDef = egg.get(),
                                              .Tags = {"home"},
                                              .CurrencyType = CurrencyID::Premium,
                                              .BaseCost = 100,
                                              .PermaCostIncrement = 10,
                                              .PermaIncrementTag = "eggs"});
    PermaCostIncManager::ItemPurchasedWithIncrementTag("eggs", 20);
    EXPECT_EQ(egg->FlyBy_SetOffer_CampGemCost(), 7);
    FlyByShopsManager::TuningMisc = {.ShopCostMultiplierPermaIncreaseItems = 0.5f};
    EXPECT_EQ(egg->FlyBy_SetOffer_CampGemCost(), 60);
    FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData.SetOfferGemIncPercent = 1.5f;
    EXPECT_EQ(egg->FlyBy_SetOffer_CampGemCost(), 90);
    EXPECT_EQ(egg->FlyBy_ItemOffer_GemCost(), 60);
}

TEST_F(Definitions, ChainsLinkTheirLevelsAndRefuseWhatDoesNotFit) {
    const auto egg = LoadLevel("Flowers", 1, {{Column::Is_Egg, "x"}});
    const auto second = LoadLevel("Flowers", 2);
    const auto third = LoadLevel("Flowers", 3);
    EXPECT_EQ(second->ChainObj->GetNextAfter(*second), third.get());
    EXPECT_EQ(third->ChainObj->GetNextAfter(*third), nullptr);
    EXPECT_EQ(DiscoveryChain::GetChainSiblingAtIndex(third.get(), 1), egg.get());
    EXPECT_EQ(DiscoveryChain::GetChainSiblingAtIndex(third.get(), 0), nullptr);

    EXPECT_EQ(LoadLevel("Flowers", 2)->ChainObj, nullptr);  // taken
    EXPECT_EQ(LoadLevel("Flowers", 19)->ChainObj, nullptr); // beyond every chain
    EXPECT_EQ(LoadLevel("Orphans", 2)->ChainObj, nullptr);  // nothing before it

    egg->SetDiscoveryState(DiscoveryItemStateID::Discovered);
    EXPECT_FALSE(DiscoveryChain::IsDiscoveredBreed("Flowers")); // an egg alone doesn't show the breed
    EXPECT_TRUE(DiscoveryChain::HasDiscoveredChain("Flowers"));
    second->SetDiscoveryState(DiscoveryItemStateID::Discovered);
    EXPECT_TRUE(DiscoveryChain::IsDiscoveredBreed("Flowers"));
}

TEST_F(Definitions, RecipesRollTheirOutputs) {
    for (const char* name : {"B", "C", "D"}) engine::Template::Define(name, nlohmann::ordered_json::object());
    ExcelTextDataObject table("_Data_Combos", "test.csv");
    table.ReadCsv("in,out,category,also,chance,item,weight,count,item,weight,count,item,weight,count,item,"
                  "weight,count\n"
                  "A,B,,,0.25,C,,\"2,3\",,,,D,,,,,\n"
                  "A,B,Eggs,x,1,C,,,,,,,,,,,\n");
    int chanceDrops = 0;
    const MatchRecipe instead(table.Rows[0]);
    for (int i = 0; i < 1000; ++i) {
        const auto outputs = instead.GetPrefabsOfOutputs();
        if (outputs == std::vector<std::string>{"B"}) continue;
        ++chanceDrops;
        ASSERT_TRUE(outputs.size() == 2 || outputs.size() == 3);
        // Never D, which stands after a gap.
        EXPECT_EQ(std::set(outputs.begin(), outputs.end()), std::set<std::string>{"C"});
    }
    EXPECT_NEAR(chanceDrops, 250, 60);

    const MatchRecipe besides(table.Rows[1]);
    EXPECT_EQ(besides.GetPrefabsOfOutputs(), (std::vector<std::string>{"B", "C"}));
    EXPECT_EQ(besides.InputCategory(), CategoryID::Eggs);
}

TEST_F(Definitions, TheShippedTablesFitTogether) {
    LootTable::LoadLootTables();
    MatchRecipe::LoadRecipes();
    MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    MonsterDefinition::LoadAllMonsterDefinitions();
    EnemyDefinition::LoadAllEnemyDefinitions();
    ChainSetDefinition::LoadAllChainSetDefinitions();
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions()) {
        EXPECT_TRUE(engine::Template::Exists(name)) << name << " has no template";
        std::vector<std::string> made;
        if (kind->Matchable()) made = kind->GetMatchOutputList();
        for (LootTable* loot : {kind->BreaksInto(), kind->HarvestLoot(), kind->DeathLootTable()})
            for (const std::string& drop : loot ? loot->GetAllLoots() : std::vector<std::string>{})
                made.push_back(drop);
        for (const std::string& other : made)
            EXPECT_TRUE(MatchObjectDefinition::Find(other)) << other << ", made by " << name;
        if (!kind->Matchable()) continue;
        const std::string look = PictureOf(name); // dragons have none, but parts
        for (const std::string& other : kind->GetMatchOutputList())
            EXPECT_TRUE(look.empty() || look != PictureOf(other)) << name << " looks like " << other;
    }
    EXPECT_EQ(MatchObjectDefinition::Find("Dragon_Crimson_0")->Name(), "Crimson Dragon Egg");
    EXPECT_EQ(LogText().find("_Data_"), std::string::npos) << LogText(); // no cell is complained of
}

} // namespace
} // namespace game
