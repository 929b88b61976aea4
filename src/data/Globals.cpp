/*
 * Copies tuning values from a name/value table into static variables of several classes, and works
 * out one value from the app config. Init turns the table into a dictionary of cells, then looks
 * up each variable by its name; the type of the receiving variable picks the conversion. The
 * receivers hold copies, so later changes to the table show up only when Init runs again.
 */
#include "data/Globals.h"

#include "beings/dragons/Monster.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "config/HalcyraAppConfig.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/ChaliceTestManager.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Errors.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"

namespace game {
namespace {

// The type name picks the table, since Find puts an underscore before it, and the members are
// checked against the headers by position.
ENUM(Data_Globals, int, Variable, Value)

using Variables = UberDictionary<std::string, ExcelCellData>;

// Texts and ranges that are missing fall back to an empty value; numbers and flags throw. A type
// without a branch of its own ends in Bool, so a new numeric type needs one.
template <class T> T Read(const Variables& variables, const std::string& name) {
    const ExcelCellData* cell = variables.Find(name);
    if constexpr (std::is_same_v<T, std::string>)
        return cell ? cell->String() : "";
    else if constexpr (std::is_same_v<T, RangeI>)
        return cell ? cell->RangeI().value_or(RangeI{}) : RangeI{};
    else if constexpr (std::is_same_v<T, RangeF>)
        return cell ? cell->RangeF().value_or(RangeF{}) : RangeF{};
    else {
        // A row with an empty value ends here too, because GetTwoColumnDictionary leaves it out.
        if (!cell) throw engine::NullReference("The table _Data_Globals has no variable \"" + name + "\"");
        if constexpr (std::is_same_v<T, int>)
            return cell->Int32();
        else if constexpr (std::is_same_v<T, float>)
            return cell->Float();
        else
            return cell->Bool();
    }
}

// Deduces T from the receiver, so changing a variable from int to float also changes how its cell
// is read.
template <class T> void Read(const Variables& variables, const std::string& name, T& receiver) {
    receiver = Read<T>(variables, name);
}

} // namespace

// Values are assigned one by one: when a missing variable throws, those before it are already set
// and those after it keep what they had.
void Globals::Init() {
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Globals>();
    if (!table) throw engine::NullReference("There is no table _Data_Globals");
    const Variables variables = table->GetTwoColumnDictionary(Data_Globals::Variable, Data_Globals::Value);

    const auto setStorage = [&](CurrencyID currency, const char* name) {
        CurrencyBaseStorageAmounts.Set(currency, Read<int>(variables, name));
    };
    setStorage(CurrencyID::Emblems, "Base Coin Storage");
    setStorage(CurrencyID::Stone, "Base Stone Storage");
    setStorage(CurrencyID::Premium, "Base Premium Storage");
    setStorage(CurrencyID::Energy, "Base Energy Storage");
    setStorage(CurrencyID::Life, "Base Life Storage");
    // These amounts and those of the boosters below are fixed here and not read from the table.
    CurrencyBaseStorageAmounts.Set(CurrencyID::Dust, 0);
    CurrencyBaseStorageAmounts.Set(CurrencyID::DragonMission_Energy, 0);
    for (const CurrencyID booster :
         {CurrencyID::Booster_Shovel, CurrencyID::Booster_Bomb, CurrencyID::Booster_Swapper})
        CurrencyBaseStorageAmounts.Set(booster, 99);

    // The names passed to it are lookup keys: renaming a row in the table without its line here
    // makes a number or flag throw.
    const auto read = [&](const char* name, auto& receiver) { Read(variables, name, receiver); };
    read("Chance of Free Item on Level Recomplete", k_chanceToGetFreeItemOnLevelRecomplete);
    read("Max Concurrent Monsters Harvesting", Monster::s_baseNumConcurrentHarvesters);
    read("Speed Bonus Points Multiplier Range", Level::s_speedBonusPointsMutliplierRange);
    read("Multiplier of Level Good Time to get Default Best Time",
         LevelData::k_goodTimeMultForDefaultBestTime);
    read("Dead Tile Revival Points Multiplier On Level Win", Level::s_winDeadTileRestorePointsMult);
    read("Dead Tile Revival Points Multiplier On Pull Object Off",
         Cell::k_pointMultiplierForHealingDeadTileByPullingObjectFromIt);
    read("Tiles Left At Which To Add Level Dying VFX", Board::k_tilesLeftAtWhichToAddLevelDyingVFX);

    read("Premium Cost per Energy", Currencies::k_energyCostInPremium);
    // The table counts in minutes, the variable in seconds: 5 becomes 300, and what
    // ChaliceTestManager returns for that is stored.
    Currencies::_k_energyEveryNSeconds = ChaliceTestManager::GetChaliceRefreshDurationInSeconds(
        Read<int>(variables, "Energy Every N Minutes") * 60);

    // A flag is on for x, t, 1 or true; text that is neither true nor false turns it off and is
    // logged.
    read("DropBonusPoints_InHomeLevels", DropBonusPoints_InHomeLevels);
    read("DropBonusPoints_InAwayLevels", DropBonusPoints_InAwayLevels);
    read("DropBonusPoints_MinStars", DropBonusPoints_MinStars);
    read("Rare Egg Chance in Level Rewards", k_rareEggChance);
    read("Pick and Choose Rewards: Elite Nest Chance", k_pickAndChoose_EliteNestChance);
    read("Pick and Choose Rewards: Exalted Nest Chance", k_pickAndChoose_ExaltedNestChance);
    read("Pick and Choose Rewards: Basic Egg Free Chance", k_pickAndChoose_BasicEggIsFreeChance);
    read("Pick and Choose Rewards: Basic Egg Free Chance - Victory Chests",
         k_pickAndChoose_BasicEggIsFreeChance_VictoryChest);
    read("Pick and Choose Rewards: Chance of Basic Egg if Not Free",
         k_pickAndChoose_ChanceOfBasicEggIfNotFree);

    read("Level_Progress_Reward_2", LevelData::k_levelProgressReward2);
    read("Level_Progress_Reward_3", LevelData::k_levelProgressReward3);
    read("Level_WinsToReward1", LevelData::k_baseWinsToReward1);
    read("Level_WinsToReward2", LevelData::k_baseWinsToReward2);
    read("Level_WinsToReward3", LevelData::k_baseWinsToReward3);
    read("Level_WinsToReward_Inc", LevelData::k_winRequirementIncrement);
    read("BringHome_CountRangePerNormalFreeItem", LevelData::k_countRangePerNormalFreeItem);
    read("BringHome_ChanceOfFreeNestChest", LevelData::k_chanceOfFreeEggChest);
    read("BringHome_ChanceOfFreeVaultInsteadOfChest", LevelData::k_chanceOfFreeEggVaultInsteadOfChest);

    read("Premium Cost per Life", Currencies::k_lifeCostPerEachInPremium);
    read("Premium Cost to refill Life", Currencies::k_lifeCostToRefill);
    // Read directly, because the minutes are multiplied before they are stored: 30 becomes 1800
    // seconds.
    Currencies::k_lifeEveryNSeconds = Read<int>(variables, "Life Every N Minutes") * 60;
    read("Booster_Initial_Value_Shovel", Currencies::k_Booster_Initial_Value_Shovel);
    read("Booster_Initial_Value_Bomb", Currencies::k_Booster_Initial_Value_Bomb);
    read("Booster_Initial_Value_Swapper", Currencies::k_Booster_Initial_Value_Swapper);
    read("Premium Cost per Shovel", Currencies::k_PremiumCostShovel);
    read("Premium Cost per Bomb", Currencies::k_PremiumCostBomb);
    read("Premium Cost per Swapper", Currencies::k_PremiumCostSwapper);
    read("Premium Cost per Many Shovel", Currencies::k_PremiumCostBundleShovel);
    read("Premium Cost per Many Bomb", Currencies::k_PremiumCostBundleBomb);
    read("Premium Cost per Many Swapper", Currencies::k_PremiumCostBundleSwapper);
    read("Shovel Bundle Size", Currencies::k_ShovelBundleSize);
    read("Bomb Bundle Size", Currencies::k_BombBundleSize);
    read("Swapper Bundle Size", Currencies::k_SwapperBundleSize);
}

// Worked out on each call instead of in Init, so it doesn't need the table and follows what the
// two config functions return at that time.
float Globals::k_minDragonPowerMultiplierToDropT2ProxyChest() {
    return HalcyraAppConfig::LOCKED_CHEST_TIER_CONST() *
           HalcyraAppConfig::LOCKED_CHEST_APPEARANCE_MULTIPLIER();
}

} // namespace game
