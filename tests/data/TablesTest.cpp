#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "config/HCConsts.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "data/loot/LootListDefinition.h"
#include "data/loot/LootTable.h"
#include "engine/store/Files.h"
#include "framework/services/Context.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace game {
namespace {

ENUM(Data_Things, int, Name, Price, On_Sale)
ENUM(Data_OtherThings, int, On_Sale, Color, Name)

class TablesTest : public GameTest {
protected:
    // A content folder of the test's own.
    void WriteTable(const std::string& name, const std::string& csv) {
        engine::Files::SetContentFolder(DataFolder());
        engine::Files::Write(DataFolder() / "tables" / (name + ".csv"), csv);
    }
    // One cell with this text.
    ExcelCellData Cell(const std::string& text) {
        m_table.Rows.emplace_back(m_table, 2, std::vector{text});
        return m_table.Rows.back()[0];
    }

    ExcelTextDataObject m_table{"_Data_Test", "tables/_Data_Test.csv"};
};

TEST_F(TablesTest, ShippedTablesLoadWithoutAComplaint) {
    Globals::Init();
    Currencies::Init();
    RenewableCurrencyManager::Instance().Init();
    LootTable::LoadLootTables();
    LootListDefinition::LoadPredefinedBundles();
    EXPECT_EQ(LogText(), "");
    EXPECT_EQ(Currencies::_k_energyEveryNSeconds, 180);
    EXPECT_GT(Globals::CurrencyBaseStorageAmounts[CurrencyID::Emblems], 95);
}

TEST_F(TablesTest, ShippedLootNamesOnlyObjectsThatExist) {
    LootTable::LoadLootTables();
    LootListDefinition::LoadPredefinedBundles();
    MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    const auto check = [](const std::string& name, const std::string& where) {
        EXPECT_TRUE(MatchObjectDefinition::Find(name)) << where << " names " << name;
    };
    for (const auto& [name, table] : LootTable::LootTables)
        for (const LootItemChancePair& entry : table->GetAllLootPairs())
            if (entry.m_subLootTableName.empty()) check(entry.m_objectDefinitionID, name);
    for (const auto& [name, bundle] : LootListDefinition::Definitions)
        for (const auto& item : bundle.Items) check(item.ItemID, name);
    for (const auto& [name, definition] : MatchObjectDefinition::Definitions())
        for (const LootTable* loot :
             {definition->BreaksInto(), definition->HarvestLoot(), definition->DeathLootTable()})
            if (loot) check(loot->m_defaultDrop.m_subLootTable() ? name : loot->GetDefaultLootPrefab(), name);
}

TEST_F(TablesTest, ExperimentsReplaceCellsOfObjectsAndRecipes) {
    Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    const auto set = [](const char* key, const char* json) {
        Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, key, std::string(json), true);
    };
    set(HCConsts::AB_TEST_OBJECT_DATA_OVERRIDE, R"({"Dreamflower_1": {"strength": 9, "Can_Drag": ""}})");
    set(HCConsts::AB_TEST_COMBO_DATA_OVERRIDE,
        R"({"Green_Tree_1": {"Default_Output": "Dreamflower_1", "No_Column": 1}})");
    MatchRecipe::LoadRecipes();
    MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    const MatchObjectDefinition& flower = *MatchObjectDefinition::Find("Dreamflower_1");
    EXPECT_EQ(flower.Strength, 9);
    EXPECT_FALSE(flower.Draggable);
    EXPECT_THAT(LogText(), HasSubstr("Invalid override key: No_Column"));
    EXPECT_EQ(MatchObjectDefinition::Find("Green_Tree_1")->MatchRecipe->GetPrefabsOfOutputs(),
              std::vector<std::string>{"Green_Tree_2"}); // all or nothing
}

TEST_F(TablesTest, CellsConvertLeniently) {
    for (const char* text : {"x", "X", "t", "TRUE", "1"}) EXPECT_TRUE(Cell(text).Bool()) << text;
    for (const char* text : {"", "0", "y", "yes", "false"}) EXPECT_FALSE(Cell(text).Bool()) << text;
    EXPECT_EQ(Cell(" 42 ").Int32(), 42);
    for (const char* text : {"", "12.5", "1e3", "abc"}) EXPECT_EQ(Cell(text).Int32(), 0) << text;
    EXPECT_EQ(Cell("0.25").Float(), 0.25f);
    EXPECT_THAT(Cell("a, b ,c").StringArray(), ElementsAre("a", "b", "c"));
    EXPECT_THAT(Cell("a,,b").StringArray(), ElementsAre("a", "", "b"));
    EXPECT_TRUE(Cell("").StringArray().empty());

    const std::pair<const char*, RangeI> ranges[] = {{"5", {5, 5}},     {"3,7", {3, 7}}, {"7,3", {7, 3}},
                                                     {"3,7,9", {3, 7}}, {"3,", {3, 0}},  {"a,b", {0, 0}}};
    for (const auto& [text, range] : ranges) EXPECT_EQ(Cell(text).RangeI(), range) << text;
    EXPECT_FALSE(Cell("").RangeI());
    EXPECT_EQ(Cell("1,1.5").RangeF(), RangeF(1, 1.5f));
}

TEST_F(TablesTest, SpreadsheetsMayQuoteBreakLinesAndLeaveRowsShort) {
    m_table.ReadCsv("\xEF\xBB\xBFName,Price,On Sale\r\n\"a \"\"b\"\",\nc\",5\r\n\r\n,,\r\nlast,6,x");
    ASSERT_EQ(m_table.Rows.size(), 2u);
    EXPECT_EQ(m_table.Rows[0][Data_Things::Name].String(), "a \"b\",\nc");
    EXPECT_EQ(m_table.Rows[0][Data_Things::On_Sale].String(), "");
    EXPECT_TRUE(m_table.Rows[1][Data_Things::On_Sale].Bool());
}

TEST_F(TablesTest, ARowThatTheFileEndsWithinIsReportedAndLeftOut) {
    m_table.ReadCsv("Name,Price,On_Sale\nhat,5\ncoat,1");
    ASSERT_EQ(m_table.Rows.size(), 1u);
    EXPECT_EQ(m_table.Rows[0][Data_Things::Name].String(), "hat");
    EXPECT_THAT(LogText(), HasSubstr("row 3: the file ends within it"));
}

// Dragons have a table of their own, and are read as objects, too.
TEST_F(TablesTest, ATableIsReadUnderTheColumnsOfAnother) {
    m_table.ReadCsv("Name,Price,On_Sale\nhat,5,x");
    const auto others = m_table.WithColumnsOf<Data_OtherThings>();
    EXPECT_EQ(others->Rows[0][Data_OtherThings::Name].String(), "hat");
    EXPECT_TRUE(others->Rows[0][Data_OtherThings::On_Sale].Bool());
    EXPECT_FALSE(others->Rows[0].HasValue(Data_OtherThings::Color));
}

TEST_F(TablesTest, TheExportersLineFormIsRead) {
    const std::string header = "Num Columns: 3\nName \nPrice\nOn_Sale\n";
    EXPECT_TRUE(
        m_table.ImportData({{"a.txt", header + "ROW:\nd: hat\ne: 2\nROW:\nm: 2\n two\nlines \nd: 5\nd:x\n"},
                            {"b.txt", header + "ROW:\ne: 3\n"}}));
    ASSERT_EQ(m_table.Rows.size(), 3u);
    EXPECT_FALSE(m_table.Rows[0].HasValue(Data_Things::On_Sale));
    EXPECT_EQ(m_table.Rows[1][Data_Things::Name].String(), " two\nlines ");
    EXPECT_TRUE(m_table.Rows[1][Data_Things::On_Sale].Bool());

    EXPECT_FALSE(m_table.ImportData({{"cut.txt", header + "ROW:\nd: hat\n"}}));
    EXPECT_FALSE(m_table.ImportData({{"a.txt", header}, {"other.txt", "Num Columns: 1\nName\n"}}));
    EXPECT_THAT(LogText(), HasSubstr("headers don't match in files a.txt, other.txt"));
}

TEST_F(TablesTest, FaultsAreReportedByFileRowAndColumn) {
    WriteTable("_Data_Things", "Name,Prize\nhat,cheap\n");
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Things>();
    EXPECT_THAT(LogText(),
                HasSubstr("tables/_Data_Things.csv: column 2 is \"Prize\" where Price is expected"));
    EXPECT_THAT(LogText(), HasSubstr("tables/_Data_Things.csv: column 3 (On_Sale) is missing"));
    const ExcelRowData& row = table->Rows[0];
    EXPECT_EQ(row[Data_Things::Price].Int32(), 0);
    EXPECT_THAT(LogText(),
                HasSubstr("tables/_Data_Things.csv, row 2, column Prize: \"cheap\" is not a whole number"));
    EXPECT_EQ(row[Data_Things::On_Sale].String(), "");
    EXPECT_THROW(row[Data_Things::On_Sale].Bool(), engine::NullReference);
}

TEST_F(TablesTest, AMissingVariableStopsTheGlobalsByName) {
    WriteTable("_Data_Globals", "Variable,Value\nBase Coin Storage,500\n");
    try {
        Globals::Init();
        FAIL();
    } catch (const engine::NullReference& error) {
        EXPECT_THAT(error.what(), HasSubstr("\"Base Stone Storage\""));
    }
    EXPECT_EQ(Globals::CurrencyBaseStorageAmounts[CurrencyID::Emblems], 500);
}

} // namespace
} // namespace game
