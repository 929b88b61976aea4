/*
 * Keeps the bank as a list of kind names: an entry starts as k_unopenedEgg, is overwritten by what
 * was drawn or chosen, and leaves with all the others in Buy. Opening depends on Config(), which
 * is put together on first use from the experiment, the app settings and the tables, and is thrown
 * away when experiment data is regenerated. Saving joins the collected eggs with those that found
 * no place, and loading parts them again. Buy works only once no entry is left to open.
 */
#include "features/egg_bank/VGEggBankManager.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/ExperimentData.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGExperimentState.h"
#include "data/DragonPowerGoal.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/ToPrice.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "features/egg_bank/EggBankEvents.h"
#include "features/egg_bank/VGEggBankItemDropManager.h"
#include "framework/infra/VGJson.h"
#include "game/Game.h"
#include "levels/FilledGift.h"
#include "levels/Goods.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/features/SaveData_EggBank.h"

#include <fmt/ranges.h>

#include <algorithm>

namespace game {

// Filled and emptied only by loading. Buying the bank empty therefore doesn't move these eggs up;
// they get their next chance at the next load.
static std::vector<std::string> s_waitingEggs;
// The collected eggs go first, so that at the next load they are offered the places before those
// that wait.
static SaveData_EggBank SavedEggs() {
    SaveData_EggBank saved{VGEggBankManager::CollectedEggs};
    saved.CollectedEggs.insert(saved.CollectedEggs.end(), s_waitingEggs.begin(), s_waitingEggs.end());
    return saved;
}
static const PlayerFile s_eggFile(
    SavedEggs,
    +[](const SaveData_EggBank& saved) { VGEggBankManager::LoadEggsFromSaveData(saved.CollectedEggs); });

// A local static is built on first use, so static initialisers in other files can subscribe
// whatever order they run in.
engine::News<>& VGEggBankManager::Updated() {
    static engine::News<> s_updated("the egg bank changed");
    return s_updated;
}

// --- How it is set up ---

ENUM(Data_EggBankDropRates, int, Event, Chance, Count)
ENUM(Data_EggBankEggContent, int, Slot, Type, Misc, Chance)

static const ExperimentData<VGEggBankExperiment> k_eggBankExperiment("royal_egg_bank");

EggContent VGEggBankManager::ParseEggContent(const ExcelTextDataObject& table) {
    using Column = Data_EggBankEggContent;
    EggContent content;
    for (const ExcelRowData& row : table.Rows)
        content[row[Column::Slot].Enum<EggContentSlot>()].push_back(
            {row[Column::Type].String(), row[Column::Misc].Enum<SpecialSelector>(),
             row[Column::Chance].Float()});
    return content;
}

// Rows of the same event add up in its list, in the order of the table. An unknown name costs only
// its own row.
static void ParseDropRatesInto(VGEggBankExperiment& config, const ExcelTextDataObject& table) {
    using Column = Data_EggBankDropRates;
    for (const ExcelRowData& row : table.Rows) {
        const std::string& name = row[Column::Event].String();
        const auto event = name == "Daily Chest" ? VGEggBankItemDropEvent::DailyChest
                           : name == "Zazo"      ? VGEggBankItemDropEvent::Zazo
                                                 : VGEggBankItemDropEvent::None;
        if (event == VGEggBankItemDropEvent::None)
            engine::Log::Warning(
                engine::FormatText("Parsing egg bank drop chances: event {0} not recognized!", name));
        else
            config.DropChances[event].push_back({row[Column::Chance].Float(), row[Column::Count].Int32()});
    }
}

// Each source overrides the one before. Settings that can be read replace the experiment's values
// as a whole, without merging; then a threshold above 0 replaces just that number.
static VGEggBankExperiment ReadConfig() {
    VGEggBankExperiment config = *k_eggBankExperiment;
    if (const auto settings = HalcyraAppConfig::EGG_BANK_DATA())
        if (const auto fromSettings = VGJson::Deserialize<VGEggBankExperiment>(*settings))
            config = *fromSettings;
    if (const int threshold = HalcyraAppConfig::EGG_BANK_DP_THRESHOLD(); threshold > 0)
        config.Threshold = threshold;
    // The table is a fallback for the whole set: one event with drop chances from above is enough
    // to keep it from being read.
    if (config.DropChances.IsEmpty())
        if (const auto* table = ExcelTextDataObject::Find<Data_EggBankDropRates>())
            ParseDropRatesInto(config, *table);
    return config;
}
EggContent VGEggBankManager::UsualContent() {
    const auto* table = ExcelTextDataObject::Find<Data_EggBankEggContent>();
    return table ? ParseEggContent(*table) : EggContent();
}

static std::optional<VGEggBankExperiment> s_eggBankConfig; // none: to be read anew
// The bool exists only to have the subscription made at start-up. The config is dropped before
// Updated fires, so that listeners who ask for it get the new one.
static const bool s_eggBankFollowsExperiments = (
    VGExperimentState::DataRegenerated +=
    [] {
        s_eggBankConfig.reset();
        VGEggBankManager::Updated()();
    },
    true);

// The reference points into s_eggBankConfig and ends with the next reset, so fetch it anew instead
// of keeping it.
const VGEggBankExperiment& VGEggBankManager::Config() {
    if (!s_eggBankConfig) s_eggBankConfig = ReadConfig();
    return *s_eggBankConfig;
}
bool VGEggBankManager::IsFeatureActive() {
    return Config().IsEnabled;
}
int VGEggBankManager::GetFeatureThreshold() {
    return Config().Threshold;
}
// Given as a function, so that the answer follows the current config; it is 0 while the feature is
// off.
static const DragonPowerGoal s_eggBankGoal("EggBank/Title", [] {
    return VGEggBankManager::IsFeatureActive() ? VGEggBankManager::GetFeatureThreshold() : 0;
});

// --- The eggs ---

bool VGEggBankManager::IsDecision(const std::string& kind) {
    return kind == k_decisionEgg || kind == "Season_Egg";
}
int VGEggBankManager::EggsToOpen() {
    return int(std::ranges::count_if(CollectedEggs, CanOpen));
}

// Neither saves nor fires Updated, unlike TurnInto.
bool VGEggBankManager::AddEgg() {
    if (CollectedEggs.size() >= MaxEggs) return false;
    CollectedEggs.emplace_back(k_unopenedEgg);
    return true;
}

// The kind is looked up before anything changes, so a failure leaves the egg as it was and it can
// be tried again.
static bool TurnInto(std::string& egg, const std::string& kind) {
    if (!MatchObjectDefinition::Find(kind)) {
        engine::Log::Error("An egg of the bank can't hold \"" + kind + "\"");
        return false;
    }
    egg = kind;
    VGSaveLoad::SavePlayerData(); // nobody tries his luck twice
    VGEggBankManager::Updated()();
    return true;
}
bool VGEggBankManager::Open(std::size_t egg) {
    // The index is checked before it is used, and nothing is drawn unless the egg is unopened. If
    // a decision egg is drawn, the entry still counts in EggsToOpen until Decide replaces it.
    return egg < CollectedEggs.size() && CollectedEggs[egg] == k_unopenedEgg &&
           TurnInto(CollectedEggs[egg],
                    VGEggBankItemDropManager::DrawContent(EggContentSlot::Unopened, Config().EggContent));
}
bool VGEggBankManager::Decide(std::size_t egg, const std::string& chosen) {
    return egg < CollectedEggs.size() && IsDecision(CollectedEggs[egg]) &&
           TurnInto(CollectedEggs[egg], chosen);
}

void VGEggBankManager::LoadEggsFromSaveData(const std::vector<std::string>& eggs) {
    CollectedEggs.clear();
    s_waitingEggs.clear();
    for (const std::string& egg : eggs) {
        // With eight saved eggs of which the third is unknown, numbers 1, 2, 4, 5, 6 and 7 take
        // the six places, while 3 and 8 wait.
        const bool hasPlace = MatchObjectDefinition::Find(egg) && CollectedEggs.size() < MaxEggs;
        (hasPlace ? CollectedEggs : s_waitingEggs).push_back(egg);
    }
    if (!s_waitingEggs.empty())
        engine::Log::Error(
            fmt::format("[EggBank] These eggs have no place now: {}", fmt::join(s_waitingEggs, ", ")));
}

// --- Buying what was in them ---

int VGEggBankManager::GetCost() {
    // A price that isn't flat grows with the eggs: a value of 50 and four eggs make 200, which
    // ToPrice then converts. Multiplying in 64 bits keeps the product from overflowing an int.
    const EggBankPricing& pricing = Config().Pricing;
    return pricing.isFlat ? pricing.value
                          : ToPrice(std::int64_t(pricing.value) * std::int64_t(CollectedEggs.size()));
}

// The name must exist in the tables, as the result of Find is used directly. Loading and TurnInto
// let only known kinds in, and Buy looks up the mystery egg beforehand.
static SaveData_DrawnObject FromBank(const std::string& name) {
    SaveData_DrawnObject thing = DrawnObjectCreation::Create_SaveData(
        *MatchObjectDefinition::Find(name), ItemSource::Custom(ItemSource::CustomSourceEggBank));
    thing.m_newItemFromLootOrb = true; // goals count it when it comes out
    return thing;
}

static LootBundle AllFromBank(const std::vector<std::string>& things) {
    LootBundle all;
    for (const std::string& name : things) all.AddLoot(FromBank(name));
    if (things.size() < VGEggBankManager::MaxEggs) return all;
    SaveData_DrawnObject mystery = FromBank("EggBankMystery");
    // Rolled here, so what the mystery egg holds is settled at the purchase and not when it is
    // opened.
    mystery.m_customLootData = SaveData_LootBundle{VGEggBankItemDropManager::GetRandomMysteryEggLoot(), {}};
    all.AddLoot(std::move(mystery));
    return all;
}

DrawnObject* VGEggBankManager::Buy() {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find("EggBank");
    if (!kind || !MatchObjectDefinition::Find("EggBankMystery") || CollectedEggs.empty() ||
        EggsToOpen() > 0 || !Game::InHomeCampArea())
        return nullptr;
    DrawnObject* bank = nullptr;
    // Must be taken before the step below, which empties CollectedEggs: a price per egg would come
    // out as none.
    const int cost = GetCost();
    // The check of the gems comes first, so a player who can't pay keeps eggs and gems, and bank
    // stays null.
    VGSaveLoad::InOneStep([&] {
        if (!Currencies::CanAfford(CurrencyID::Premium, cost)) return false;
        Currencies::Charge(CurrencyID::Premium, cost);
        // The exchange empties the bank and hands its former eggs to AllFromBank, which still sees
        // their full number when it decides on the mystery egg.
        bank = DropFilledGift(kind->PrefabName, AllFromBank(std::exchange(CollectedEggs, {})));
        return true;
    });
    if (bank) SendEggBankEconSpendEvent(cost);
    Updated()();
    return bank;
}

} // namespace game
