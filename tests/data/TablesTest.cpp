#include "data/Currencies.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/LootTable.h"
#include "tests/GameTest.h"

namespace game {
namespace {

TEST_F(GameTest, ShippedTablesLoadWithoutAComplaint) {
    Globals::Init();
    Currencies::Init();
    LootTable::LoadLootTables();
    EXPECT_EQ(LogText(), "");
    EXPECT_EQ(Currencies::_k_energyEveryNSeconds, 1800);
    EXPECT_GT(Globals::CurrencyBaseStorageAmounts[CurrencyID::Emblems], 95);
}

} // namespace
} // namespace game
