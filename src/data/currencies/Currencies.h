#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "data/containers/UberDictionary.h"
#include "data/currencies/CurrencyID.h"
#include "data/currencies/EconomyTypes.h"
#include "data/time/TimeStamp.h"
#include "engine/base/Math.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;
struct ItemSource;

// The player's wallet: amounts, caps, and what a new player starts with. Every change raises CurrencyChanged.
//
// Credits stop at the cap and give back what didn't fit; the caller drops it on the board or lets it go. Gems
// and dust are never capped: their cap rises with them.
class Currencies {
public:
    static void Init(); // once, after Globals::Init
    static void SetNewGameData();
    static void SetNewGameData_IndividualCurrency(CurrencyID currency);

    static int GetCurrencyAmount(CurrencyID currency);
    static void SetCurrencyAmount(CurrencyID currency, int newAmount, bool allowOverflowOfCap);
    // Adds; returns what didn't fit. Never goes below 0.
    static int UpdateCurrencyAmount(CurrencyID currency, int delta);

    // Both return what didn't fit. The longer ones also report to the economy statistics.
    static int Credit(CurrencyID currency, int delta) { return UpdateCurrencyAmount(currency, delta); }
    static int Credit(CurrencyID currency, int delta, EnumEconEarnType type, DrawnObject* source = nullptr);
    // Take without asking whether the player can afford it; callers do. Negative amounts are refused.
    static void Charge(CurrencyID currency, int delta);
    static void Charge(CurrencyID currency, int delta, EnumEconSpendType type,
                       const MatchObjectDefinition* source = nullptr, std::int64_t itemIID = -1,
                       const std::string& objectName = {}, const std::string& objectFID = {},
                       const std::string& location = {});

    static bool CanAfford(CurrencyID currency, int cost); // never gems while purchases are switched off
    static bool CanStore(CurrencyID currency, int amount);
    static bool IsFull(CurrencyID currency);
    static void Fill(CurrencyID currency);
    static void Fill(CurrencyID currency, EnumEconEarnType type, DrawnObject* source = nullptr);

    // The season pass can boost the caps of coins and stone.
    static int GetCurrencyCapWithBoost(CurrencyID currency) { return GetCurrencyCap(currency, true); }
    static int GetCurrencyCapWithoutBoost(CurrencyID currency) { return GetCurrencyCap(currency, false); }
    static void ForceSetCurrencyCap(CurrencyID currency, int cap) { CurrencyCaps.Set(currency, cap); }
    static void MakeSureCapIsAtLeast(CurrencyID currency, int cap);
    // For storage buildings. Returns the amount that the smaller wallet lost.
    static int UpdateCurrencyCap(CurrencyID currency, int delta);
    static void ForceCurrencyAmountToCapWithoutBoost(CurrencyID currency);
    static void DEBUG_CheatCapTo(CurrencyID currency, int cap);

    // What a board object is worth goes into the wallet; what doesn't fit comes back to the board.
    static void CollectItem(DrawnObject& item, CurrencyID currency);
    // Pays coins or stone out as objects: in a bubble on the board or, away from home, one that waits in the
    // camp.
    static void CreateCurrencyInCamp(CurrencyID currency, int amount, const ItemSource& source,
                                     LootOrbSource orbSource);
    // The largest denominations that make up the amount, largest first; what they can't express is lost.
    static std::vector<std::string> GetCurrencyRewards(const std::map<int, std::string>& currencyToPrefabDict,
                                                       int targetCurrency);

    // Before gems are spent: whether they are there. Else says so, and leads to their shop.
    static bool EnsureGems(int cost);
    // Says that gems are missing, and opens their shop, which defines these two.
    static void ShowNotEnoughPremiumCurrency();
    static void OpenGemShop();
    // Energy can be filled up for gems.
    static int CostToRefillEnergy();
    static void ShowRefillEnergyDialog();
    static void ShowNotEnoughEnergyDialog(); // for a level
    static void Event_EnergyRefillPurchaseRequested();

    static int k_energyEveryNSeconds(); // with the season pass's boost
    static void UpdateEnergyFromAppointment();

    // What the shop's button says follows the wallet. The shop defines these.
    static void UpdateShopPips();
    static void UpdateShopBanners();

    static std::string GetCurrencyLocKey(CurrencyID currency, bool plural); // the name, translated

    static inline UberDictionary<CurrencyID, int> CurrencyCaps{"CurrencyCaps", "Currencies"};
    static inline UberDictionary<CurrencyID, int> CurrencyAmounts{"CurrencyAmounts", "Currencies"};
    static inline UberDictionary<CurrencyID, int> CurrencyNewGameAmounts{"CurrencyNewGameAmounts",
                                                                         "Currencies"};
    static inline UberDictionary<CurrencyID, std::string> CurrencyIconPrefabs{"CurrencyIconPrefabs",
                                                                              "Currencies"};

    static inline std::optional<TimeStamp> s_nextEnergyTime; // when the next unit of energy is due
    static inline std::optional<TimeStamp> s_nextLifeTime;

    static constexpr engine::Color Color_CurrencyText{1, 0.929f, 0.353f};
    static constexpr engine::Color Color_CurrencyTextUnaffordable{1, 0.075f, 0.129f};
    static constexpr engine::Color Color_CurrencyText_ShopV2{0.118f, 0.114f, 0.114f};
    static constexpr engine::Color Color_CurrencyTextUnaffordable_ShopV2{0.929f, 0.114f, 0.2f};

    // Tuning values from the globals table.
    static inline int k_energyCostInPremium = 0;
    static inline int _k_energyEveryNSeconds = 0;
    static inline int k_lifeCostPerEachInPremium = 0, k_lifeCostToRefill = 0, k_lifeEveryNSeconds = 0;
    static inline int k_Booster_Initial_Value_Shovel = 0, k_Booster_Initial_Value_Bomb = 0,
                      k_Booster_Initial_Value_Swapper = 0;
    static inline int k_PremiumCostShovel = 0, k_PremiumCostBomb = 0, k_PremiumCostSwapper = 0;
    static inline int k_PremiumCostBundleShovel = 0, k_PremiumCostBundleBomb = 0,
                      k_PremiumCostBundleSwapper = 0;
    static inline int k_ShovelBundleSize = 0, k_BombBundleSize = 0, k_SwapperBundleSize = 0;

private:
    static int GetCurrencyCap(CurrencyID currency, bool boosted);
    static void Store(CurrencyID currency, int amount);
};

} // namespace game
