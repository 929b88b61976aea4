/*
 * Keeps the player's balances and caps in static maps keyed by currency. Init fills them and has
 * to run first, since an amount without an entry is reported and not changed. Credits and charges
 * meet in UpdateCurrencyAmount, which applies the cap, while SetCurrencyAmount puts in an absolute
 * value; both end in Store, which writes the amount, raises CurrencyChanged and refreshes the
 * shop. The longer Credit and Charge add statistics on top, and energy that has come due with time
 * enters through Credit too.
 */
#include "data/currencies/Currencies.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "config/switches/DEBUG.h"
#include "data/Boosts.h"
#include "data/Globals.h"
#include "data/InnerMetrics.h"
#include "data/currencies/ChaliceTestManager.h"
#include "data/currencies/EconomyEvents.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <cmath>
#include <limits>

using engine::EnumName;
using engine::FormatText;

namespace game {
namespace {

// For these two the cap is a high-water mark: 50 gems raise it to 50, and spending 20 of them
// leaves it there.
bool IsUncapped(CurrencyID currency) {
    return currency == CurrencyID::Premium || currency == CurrencyID::Dust;
}

// What waits in the glass case, when the currency comes from one.
const MatchObjectDefinition* DuplicateIn(DrawnObject* source) {
    // The marker may stand anywhere in the prefab name. A source that isn't null must have its
    // Definition set.
    if (!source || source->Definition->PrefabName.find("ProgressionDupe") == std::string::npos)
        return nullptr;
    const std::vector<std::string>& loot = source->CustomLootBundle().PrefabLoot;
    // Just the first loot entry counts. On null, Credit keeps the type and kind it was given.
    return loot.empty() ? nullptr : MatchObjectDefinition::Find(loot.front());
}

// 18 becomes 15 with a report; 12 passes unchanged and unreported.
int LimitOverfilledEnergy(int amount) {
    constexpr int k_MAX_OVERFILLED_ENERGY = 15;
    if (amount <= k_MAX_OVERFILLED_ENERGY) return amount;
    GuiManager::ErrorMessage(
        FormatText("Loaded Chalices are greater than the allowed amount: {0}. Resetting to {0}",
                   k_MAX_OVERFILLED_ENERGY));
    return k_MAX_OVERFILLED_ENERGY;
}

// Adds one per credit, whatever its size. Energy and the boosters have no counter here.
void CountForLevel(CurrencyID currency) {
    LevelStats& stats = LevelUtils::levelStats;
    switch (currency) {
    case CurrencyID::Emblems:
        ++stats.coinsEarned;
        break;
    case CurrencyID::Stone:
        ++stats.stonesEarned;
        break;
    case CurrencyID::Premium:
        ++stats.gemsEarned;
        break;
    case CurrencyID::Dust:
        ++stats.dustEarned;
        break;
    case CurrencyID::Life:
        ++stats.lifeEarned;
        break;
    default:
        break;
    }
}

// Sums are made in 64 bits and narrowed here, so 2147483647 + 1 stays at 2147483647 instead of
// overflowing.
int ToInt(std::int64_t number) {
    return int(
        std::clamp<std::int64_t>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

} // namespace

void Currencies::Init() {
    const auto& storage = Globals::CurrencyBaseStorageAmounts;
    const struct {
        CurrencyID currency;
        int cap, newGameAmount;
        const char* icon;
    } kinds[] = {
        {CurrencyID::Emblems, storage[CurrencyID::Emblems], 95, "Magic_Coin_1_Root"},
        {CurrencyID::Stone, storage[CurrencyID::Stone], 30, "Stone_1_Root"},
        {CurrencyID::Premium, storage[CurrencyID::Premium], HalcyraAppConfig::INITIAL_GEM_AMOUNT(),
         "Premium_1_Root"},
        {CurrencyID::Energy, ChaliceTestManager::GetChaliceCap(),
         ChaliceTestManager::GetChaliceStartingCount(), "Energy_1"},
        {CurrencyID::Dust, 0, 0, "Dust_1_Root"},
        // The cap and the first amount come with the table of renewable currencies.
        {CurrencyID::DragonMission_Energy, 0, 0, "DragonMissions/DragonMission_Energy"},
        {CurrencyID::Life, storage[CurrencyID::Life], storage[CurrencyID::Life], "Icon_Currency_Life"},
        {CurrencyID::Booster_Shovel, storage[CurrencyID::Booster_Shovel], k_Booster_Initial_Value_Shovel,
         nullptr},
        {CurrencyID::Booster_Bomb, storage[CurrencyID::Booster_Bomb], k_Booster_Initial_Value_Bomb, nullptr},
        {CurrencyID::Booster_Swapper, storage[CurrencyID::Booster_Swapper], k_Booster_Initial_Value_Swapper,
         nullptr},
    };
    // Set rather than Add, which would treat a second run as duplicate keys. The amount of 0 also
    // makes the currency known to the methods below, and it wipes what was there, so saved amounts
    // have to be put in afterwards. Boosters have no icon and get no entry for one.
    for (const auto& kind : kinds) {
        CurrencyCaps.Set(kind.currency, kind.cap);
        CurrencyNewGameAmounts.Set(kind.currency, kind.newGameAmount);
        CurrencyAmounts.Set(kind.currency, 0);
        if (kind.icon) CurrencyIconPrefabs.Set(kind.currency, kind.icon);
    }
}

void Currencies::SetNewGameData() {
    if (DEBUG::PrintSaveLoadMessages) Globals::LogEngineMessage("Setting New Game Data for all currencies.");
    // Overflow is allowed because a first amount may exceed its cap: energy starts at 8 above its
    // base storage by default, while its default cap is that base. DragonMission_Energy isn't set
    // here.
    for (const CurrencyID currency :
         {CurrencyID::Emblems, CurrencyID::Stone, CurrencyID::Premium, CurrencyID::Energy, CurrencyID::Dust,
          CurrencyID::Life, CurrencyID::Booster_Shovel, CurrencyID::Booster_Bomb,
          CurrencyID::Booster_Swapper})
        SetCurrencyAmount(currency, CurrencyNewGameAmounts[currency], true);
    s_nextEnergyTime = TimeStamp(k_energyEveryNSeconds());
    s_nextLifeTime = TimeStamp(k_lifeEveryNSeconds);
}

void Currencies::SetNewGameData_IndividualCurrency(CurrencyID currency) {
    if (DEBUG::PrintSaveLoadMessages)
        Globals::LogEngineMessage(fmt::format("Setting New Game Data for: {} --> {}", EnumName(currency),
                                              CurrencyNewGameAmounts[currency]));
    UpdateCurrencyAmount(currency, CurrencyNewGameAmounts[currency]);
}

// An unknown currency reads as 0 after the report, so callers that have to tell it from an empty
// balance must ask CurrencyAmounts themselves.
int Currencies::GetCurrencyAmount(CurrencyID currency) {
    if (const int* amount = CurrencyAmounts.Find(currency)) return *amount;
    GuiManager::ErrorMessage("Unhandled Currency type in Currencies::GetCurrencyAmount() >> " +
                             EnumName(currency));
    return 0;
}

// With a cap of 100, a request for 120 is stored as 120 if overflow is allowed, else as 100 with a
// report. Nothing is returned about the part cut off.
void Currencies::SetCurrencyAmount(CurrencyID currency, int newAmount, bool allowOverflowOfCap) {
    if (!CurrencyAmounts.ContainsKey(currency)) {
        GuiManager::ErrorMessage("Unhandled Currency type in Currencies::SetCurrencyAmount() >> " +
                                 EnumName(currency));
        return;
    }
    // Negative requests are raised to 0 before the cap is looked at, and are still stored, so
    // listeners hear of them.
    if (newAmount < 0) {
        GuiManager::ErrorMessage(FormatText(
            "Can't have a negative amount of currency: {0} value requested: {1}", currency, newAmount));
        newAmount = 0;
    }
    const int cap = GetCurrencyCapWithBoost(currency);
    if (newAmount > cap) {
        if (IsUncapped(currency)) {
            // The cap moves up first, so that the amount stored below doesn't exceed it.
            CurrencyCaps.Set(currency, newAmount);
        } else if (!allowOverflowOfCap) {
            GuiManager::ErrorMessage(FormatText(
                "Requesting a currency amount of : {0} that exceeds the current cap: {1}", currency, cap));
            newAmount = cap;
        }
    }
    Store(currency, newAmount);
}

// With stone at 90 and a cap of 100, a delta of 25 makes 115, stores 100 and returns 15. With 10
// in the wallet, a delta of -30 stores 0 and returns 0: a shortfall isn't reported to the caller.
int Currencies::UpdateCurrencyAmount(CurrencyID currency, int delta) {
    const int old = GetCurrencyAmount(currency);
    // GetCurrencyAmount has made the report already. Handing back the whole delta tells the caller
    // that nothing was stored.
    if (!CurrencyAmounts.ContainsKey(currency)) return delta;
    const int cap = GetCurrencyCapWithBoost(currency);
    const bool isRenewable = RenewableCurrencyManager::Instance().IsRenewableCurrency(currency);
    // A full wallet is left alone, without an event. Renewable currencies go on, as their hard
    // maximum may lie above the cap.
    if (delta > 0 && old >= cap && !IsUncapped(currency) && !isRenewable) return delta;

    int amount = ToInt(std::max<std::int64_t>(std::int64_t(old) + delta, 0));
    int overflow = 0;
    // The cap matters to additions alone; taking from an overfull wallet just lowers it.
    if (delta > 0 && amount > cap) {
        if (IsUncapped(currency)) {
            CurrencyCaps.Set(currency, amount);
        } else if (currency == CurrencyID::Energy && old > cap) {
            amount = LimitOverfilledEnergy(old);
        } else {
            const int hardCap =
                isRenewable ? RenewableCurrencyManager::Instance().GetCurrencyHardMax(currency) : cap;
            // A renewable currency at 4 with a cap of 5 and a hard maximum of 8 that gets 6 more
            // would reach 10: 8 is stored and 2 are returned. Including old keeps an addition from
            // shrinking a balance that already stands above both limits.
            const int most = std::max({cap, hardCap, old}); // what is there already stays
            overflow = std::max(amount - most, 0);
            amount -= overflow;
        }
    }
    Store(currency, amount);
    return overflow;
}

// The amount is written before the event, so listeners that ask for it get the new one. Neither
// the sign nor the cap is checked here; callers have done that.
void Currencies::Store(CurrencyID currency, int amount) {
    CurrencyAmounts.Set(currency, amount);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::CurrencyChanged, currency);
    try {
        UpdateShopPips();
        UpdateShopBanners();
    } catch (const engine::Error& error) {
        ErrorReporting::RecordException(error); // the amount has changed, whatever the shop makes of it
    }
}

int Currencies::Credit(CurrencyID currency, int delta, EnumEconEarnType type, DrawnObject* source) {
    const int overflow = UpdateCurrencyAmount(currency, delta);
    const MatchObjectDefinition* kind = source ? source->Definition : nullptr;
    // A glass case is reported as the object inside it, with the type DUPLICATE in place of the
    // caller's. The GUID sent remains that of the case.
    if (const MatchObjectDefinition* duplicate = DuplicateIn(source)) {
        type = EnumEconEarnType::DUPLICATE;
        kind = duplicate;
    }
    if (type != EnumEconEarnType::CRM_CODE_REDEEM) // those send an event of their own
        VGAnalyticsHelper::SendEconEarnEvent(currency, type, Game::CurrentLevelId(),
                                             {kind, source ? std::int64_t(source->GUID()) : -1},
                                             delta - overflow);
    CountForLevel(currency);
    // Comes after the level's counters have changed. When the wallet was full, Store wasn't
    // reached and this is the first event of the credit.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::CurrencyChanged, currency);
    return overflow;
}

void Currencies::Charge(CurrencyID currency, int delta) {
    // The sign is turned below, so a negative charge would add to the wallet.
    if (delta < 0) {
        GuiManager::ErrorMessage(FormatText("Can't charge a negative amount: {0} {1}", delta, currency));
        return;
    }
    UpdateCurrencyAmount(currency, -delta);
    if (currency == CurrencyID::Premium) InnerMetrics::Data().GemsSpent += delta;
}

void Currencies::Charge(CurrencyID currency, int delta, EnumEconSpendType type,
                        const MatchObjectDefinition* source, std::int64_t itemIID,
                        const std::string& objectName, const std::string& objectFID,
                        const std::string& location) {
    Charge(currency, delta);
    // The short Charge has refused and reported this but returns nothing, so the test is repeated
    // to keep the refused charge out of the statistics.
    if (delta < 0) return;
    VGAnalyticsHelper::SendEconSpendEvent(currency, type, Game::CurrentLevelId(),
                                          {source, itemIID, objectName, objectFID}, delta, location);
}

bool Currencies::EnsureGems(int cost) {
    // The cost is tested first because CanAfford refuses gems at any price while purchases are
    // off; what is free still passes.
    if (cost <= 0 || CanAfford(CurrencyID::Premium, cost)) return true;
    ShowNotEnoughPremiumCurrency();
    return false;
}
bool Currencies::CanAfford(CurrencyID currency, int cost) {
    if (currency == CurrencyID::Premium && !Game::CanMakePurchase()) return false;
    return GetCurrencyAmount(currency) >= cost;
}

bool Currencies::CanStore(CurrencyID currency, int amount) {
    return IsUncapped(currency) ||
           std::int64_t(amount) + GetCurrencyAmount(currency) <= GetCurrencyCapWithBoost(currency);
}

// An unknown currency has amount 0 and cap -1, so it counts as full and Fill leaves it alone.
bool Currencies::IsFull(CurrencyID currency) {
    return GetCurrencyAmount(currency) >= GetCurrencyCapWithBoost(currency);
}

void Currencies::Fill(CurrencyID currency) {
    // The test matters for balances above the cap: at 13 with a cap of 5 the difference would be
    // -8 and would take energy away.
    if (!IsFull(currency)) Credit(currency, GetCurrencyCapWithBoost(currency) - GetCurrencyAmount(currency));
}

void Currencies::Fill(CurrencyID currency, EnumEconEarnType type, DrawnObject* source) {
    if (!IsFull(currency))
        Credit(currency, GetCurrencyCapWithBoost(currency) - GetCurrencyAmount(currency), type, source);
}

// Caps are stored without the boost, which is worked out on each call, so a change of boost shows
// at once. A coin cap of 1000 with a boost of 1.25 gives 1250; a boost within 0.01 of 1 returns
// the stored cap untouched.
int Currencies::GetCurrencyCap(CurrencyID currency, bool boosted) {
    const int* cap = CurrencyCaps.Find(currency);
    if (!cap) {
        GuiManager::ErrorMessage("Unhandled Currency type in Currencies::GetCurrencyCap() >> " +
                                 EnumName(currency));
        return -1;
    }
    const bool canBoost = currency == CurrencyID::Emblems || currency == CurrencyID::Stone;
    if (!boosted || !canBoost) return *cap;
    const float boost = Boosts::Of(SeasonQuestRewardType::StorageBoost);
    return std::fabs(boost - 1) < 0.01f ? *cap : ToInt(std::int64_t(boost * float(*cap)));
}

void Currencies::MakeSureCapIsAtLeast(CurrencyID currency, int cap) {
    if (GetCurrencyCapWithBoost(currency) < cap) CurrencyCaps.Set(currency, cap);
}

int Currencies::UpdateCurrencyCap(CurrencyID currency, int delta) {
    // Starts from the unboosted cap; otherwise the boost would be written into the stored cap and
    // applied again on the next read.
    const int oldCap = GetCurrencyCapWithoutBoost(currency);
    const int baseCap = Globals::CurrencyBaseStorageAmounts[currency];
    int cap = ToInt(std::int64_t(oldCap) + delta);
    if (cap < baseCap) {
        GuiManager::ErrorMessage(
            FormatText("Trying to reduce currency cap below the base starting value: {0}. Request cap: {1}",
                       currency, cap));
        cap = baseCap;
    }
    if (DEBUG::PrintCurrencyCapUpdates)
        Globals::LogEngineMessage(FormatText("{0} >> Old Cap: {1} New Cap: {2}", currency, oldCap, cap));
    CurrencyCaps.Set(currency, cap);

    const int boostedCap = GetCurrencyCapWithBoost(currency), amount = GetCurrencyAmount(currency);
    // Just a shrinking cap trims the wallet. If a cap of 150 falls by 30 and 140 are stored
    // without a boost, 120 remain and 20 are returned. Growing the cap leaves an overfull balance
    // as it is.
    if (delta >= 0 || IsUncapped(currency) || amount <= boostedCap) return 0;
    SetCurrencyAmount(currency, boostedCap, false);
    return amount - boostedCap;
}

// Drops what a boost made room for: 130 stone under a cap of 100 boosted to 150 become 100. The
// loss isn't returned.
void Currencies::ForceCurrencyAmountToCapWithoutBoost(CurrencyID currency) {
    const int cap = GetCurrencyCapWithoutBoost(currency);
    if (GetCurrencyAmount(currency) > cap) SetCurrencyAmount(currency, cap, false);
}

void Currencies::DEBUG_CheatCapTo(CurrencyID currency, int cap) {
    CurrencyCaps.Set(currency, cap);
    // Gems and dust keep their amount even above the new cap.
    if (cap < GetCurrencyAmount(currency) && !IsUncapped(currency)) SetCurrencyAmount(currency, cap, false);
}

int Currencies::k_energyEveryNSeconds() {
    const float period = float(_k_energyEveryNSeconds);
    const float boost = Boosts::Of(SeasonQuestRewardType::EnergyBoost);
    // A boost of 1.25 takes a quarter off the period: 1200 seconds become 900. Fractions are
    // rounded up to a whole second.
    const int boosted = int(std::ceil(period - (boost - 1) * period));
    return std::max(boosted, 1); // a boost of 2 would leave no time at all
}

void Currencies::UpdateEnergyFromAppointment() {
    if (!s_nextEnergyTime) {
        GuiManager::ErrorMessage(
            "Trying to update energy based on time since last login, but s_nextEnergyTime is null."
            " It should have been loaded.");
        // Without an appointment there is no telling how much time has passed, so nothing is
        // credited and a new wait begins.
        s_nextEnergyTime = TimeStamp(k_energyEveryNSeconds());
        return;
    }
    const std::int64_t due = s_nextEnergyTime->Appointment_GetElapsedCycles(k_energyEveryNSeconds(), true);
    // One unit per elapsed cycle. What doesn't fit under the cap is lost, as the returned overflow
    // isn't used.
    if (due > 0) Credit(CurrencyID::Energy, ToInt(due), EnumEconEarnType::TIME_PASS);
}

std::string Currencies::GetCurrencyLocKey(CurrencyID currency, bool plural) {
    static const std::map<CurrencyID, std::pair<const char*, const char*>> terms = {
        {CurrencyID::Emblems, {"Script/Currency_Coins_Singular", "Script/Currency_Coins_Plural"}},
        {CurrencyID::Stone, {"Script/Currency_Stone_Singular", "Script/Currency_Stone_Plural"}},
        {CurrencyID::Premium, {"Script/Currency_Premium_Singular", "Script/Currency_Premium_Plural"}},
        {CurrencyID::Energy, {"Script/Currency_Energy_Singular", "Script/Currency_Energy_Plural"}},
        {CurrencyID::Dust, {"Script/Currency_Dust_Plural", "Script/Currency_Dust_Plural"}},
        {CurrencyID::DragonMission_Energy, {"Script/DragonMissions_Energy", "Script/DragonMissions_Energy"}},
    };
    // Life and the boosters have no term here and give an empty text without a report.
    const auto found = terms.find(currency);
    return found == terms.end()
               ? ""
               : Localization::Translate(plural ? found->second.second : found->second.first);
}

} // namespace game
