/*
 * Reads the tables that tune the flying offers, lays the experiments' settings over them and
 * drives the offers frame by frame. Init has to run first, because Update moves no offer while
 * TuningMisc is empty. Each Update copies the experiment values into SaveData, and IsEnabled and
 * GetConfig answer from that copy, not from the experiments themselves. Apart from the frame
 * update, two handlers run on each loaded level: one resets the offers' waiting, the other hands
 * over bubble rewards in the camp.
 */
#include "features/flyby/FlyByShopsManager.h"

#include "config/ExperimentData.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Time.h"
#include "features/flyby/FlyByShopIAPOffer.h"
#include "features/flyby/FlyByShopItemsOffer.h"
#include "features/flyby/FlyByShopSetOffer.h"
#include "features/shop/gems/Billing.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "save/records/PlayerSection.h"

#include <algorithm>

namespace game {

using Manager = FlyByShopsManager;
using Feature = Manager::Feature;

// Pairs the player's save with Manager::SaveData, which holds the progress of the offers as well
// as the experiment values taken over last.
static const PlayerSection s_flyBySection("fly-by shops", &SaveData_PlayerData::FlyByShopsSaveData,
                                          Manager::SaveData);

// --- What the experiments say ---

struct FlyByShopsSetAndItemsOfferExperimentData : SaveData_FlyByShopsSetAndItemsOfferExperimentData {
    // The members are inherited from the save record, and here they just get the keys under which
    // the experiment delivers them. A field added to the record stays unread from the experiment
    // until it is listed here too.
    FIELDS_NAMED(FlyByShopsSetAndItemsOfferExperimentData, (SetOfferCampEnabled, "parachute_enable_camp"),
                 (SetOfferEventEnabled, "parachute_enable_event"),
                 (SetOfferCampConfigId, "parachute_camp_config_id"),
                 (SetOfferEventConfigId, "parachute_event_config_id"),
                 (SetOfferGemIncPercent, "parachute_gem_cost_inc_percent"),
                 (_setOfferBaseWeightTags, "parachute_base_weight_tags"),
                 (SetOfferEventGemIncPercent, "parachute_event_gem_cost_inc_percent"),
                 (_setOfferEventBaseWeightTags, "parachute_event_base_weight_tags"),
                 (SetOfferMoveHorizontal, "parachute_move_horizontal"), (ItemsOfferEnabled, "magic_enable"),
                 (ItemsOfferConfigId, "magic_config_id"),
                 (ItemsOfferGemIncPercent, "magic_gem_cost_inc_percent"),
                 (_itemsOfferBaseWeightTags, "magic_base_weight_tags"))
};
struct FlyByShopsIAPOfferExperimentData : SaveData_FlyByShopsIAPOfferExperimentData {
    FIELDS_NAMED(FlyByShopsIAPOfferExperimentData, (Enabled, "enable"), (ConfigId, "config_id"),
                 (_iapTags, "iap_package_tags"))
};
static const ExperimentData<FlyByShopsSetAndItemsOfferExperimentData> s_flyByExperiment("hc_fbs");
static const ExperimentData<FlyByShopsIAPOfferExperimentData> s_balloonExperiment("hc_fbs_mystic_offer");

// Whoever is no longer a part of them keeps what they said last.
static void TakeOverExperiments() {
    // While a player is assigned, this overwrites the saved values on each Update, so a change
    // made to them elsewhere lasts a frame at most.
    if (s_flyByExperiment.IsAssigned()) Manager::SaveData.SetAndItemsOfferExperimentData = *s_flyByExperiment;
    if (s_balloonExperiment.IsAssigned()) Manager::SaveData.IAPOfferExperimentData = *s_balloonExperiment;
}

bool Manager::IsEnabled(Feature feature) {
    const auto& settings = SaveData.SetAndItemsOfferExperimentData;
    switch (feature) {
    case Feature::CampSetOffer:
        return settings.SetOfferCampEnabled;
    case Feature::EventSetOffer:
        return settings.SetOfferEventEnabled;
    case Feature::ItemsOffer:
        return settings.ItemsOfferEnabled;
    case Feature::IAPOffer:
        return SaveData.IAPOfferExperimentData.Enabled;
    // Unset, and any number outside the enum, counts as switched off.
    default:
        return false;
    }
}

// Whatever is not one of the first three features gets the balloon's ID, so callers should pass a
// real feature. The result refers into SaveData and changes with it when the experiments are taken
// over again.
static const std::string& ConfigOfExperiment(Feature feature) {
    const auto& settings = Manager::SaveData.SetAndItemsOfferExperimentData;
    return feature == Feature::CampSetOffer    ? settings.SetOfferCampConfigId
           : feature == Feature::EventSetOffer ? settings.SetOfferEventConfigId
           : feature == Feature::ItemsOffer    ? settings.ItemsOfferConfigId
                                               : Manager::SaveData.IAPOfferExperimentData.ConfigId;
}

// --- Tables ---

ENUM(Data_FlyByShops_Configs, int, ConfigId, LevelStartCooldown, UnlockDragonPower, CooldownInS,
     FlaggedItemCooldown, OfferDurationInS, MaxGemCostFreeItem, FreeItemCooldown)
ENUM(Data_FlyByShops_Features, int, Feature, ConfigId)
ENUM(Data_FlyByShops_Misc, int, FailedToFindItemRetryCooldownInS, SetOfferCountWeightMultiplier1,
     SetOfferCountWeightMultiplier2, SetOfferCountWeightMultiplier3, SetOfferCountWeightMultiplier4,
     SetOfferAdjacentWeightMultiplier1, SetOfferAdjacentWeightMultiplier2, SetOfferAdjacentWeightMultiplier3,
     SetOfferAdjacentWeightMultiplier4, ItemOffersCountWeightMultiplier1, ItemOffersCountWeightMultiplier2,
     ItemOffersCountWeightMultiplier3, ItemOffersCountWeightMultiplier4, ItemOffersCountWeightMultiplier5,
     SetOfferPrefab, ItemsOfferPrefab, IAPOfferPrefab, ShopCostMultiplierForPermaIncreaseItems)

static engine::OrderedMap<std::string, Manager::Config> s_flyByConfigs;
static engine::OrderedMap<Feature, std::string> s_flyByFeatures; // the configuration that each uses

static void ReadFlyByConfigs() {
    using Column = Data_FlyByShops_Configs;
    // Clearing first lets Init run again without doubled rows. It also ends the life of the
    // entries GetConfig has pointed to, so nobody may keep such a pointer across an Init.
    s_flyByConfigs.Clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        if (!row.HasValue(Column::ConfigId)) continue;
        // The values fill Config by position and are all ints, so a swapped pair would still
        // compile. Keep this order the same as that of the struct's fields.
        const bool isNew = s_flyByConfigs.Add(
            row[Column::ConfigId].String(),
            {row[Column::LevelStartCooldown].Int32(), row[Column::UnlockDragonPower].Int32(),
             row[Column::CooldownInS].Int32(), row[Column::FlaggedItemCooldown].Int32(),
             row[Column::OfferDurationInS].Int32(), row[Column::MaxGemCostFreeItem].Int32(),
             row[Column::FreeItemCooldown].Int32()});
        // Add tells whether the ID was new. A repeated one is reported and reading goes on with
        // the next row.
        if (!isNew) row[Column::ConfigId].Report("is there already");
    }
}

static void ReadFlyByFeatures() {
    using Column = Data_FlyByShops_Features;
    s_flyByFeatures.Clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        if (!row.HasValue(Column::Feature)) continue;
        const std::string& config = row[Column::ConfigId].String();
        // A row that names an unknown configuration is reported and left out, so by itself it
        // gives its feature no entry and GetConfig answers null.
        if (!s_flyByConfigs.Contains(config))
            row[Column::ConfigId].Report("is no configuration");
        else if (!s_flyByFeatures.Add(row[Column::Feature].Enum<Feature>(), config))
            row[Column::Feature].Report("is there already");
    }
}

// Reads neighbouring columns by counting up from the first: with a count of 4 and
// SetOfferCountWeightMultiplier1 it takes the columns ending in 1 to 4. The numbered names must
// therefore stay together and in order in the enum, or other columns slip in unnoticed.
template <std::size_t count>
static std::array<float, count> ReadFactors(const ExcelRowData& row, Data_FlyByShops_Misc first) {
    std::array<float, count> factors{};
    for (std::size_t i = 0; i < count; ++i) factors[i] = row[int(first) + int(i)].Float();
    return factors;
}

static void ReadFlyByMisc() {
    using Column = Data_FlyByShops_Misc;
    // Emptied before the table is looked for, so a missing or empty table leaves no old tuning
    // behind and Update stops early.
    Manager::TuningMisc.reset();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>();
    if (!table || table->Rows.empty()) return;
    // The table is a single set of values: rows after the first are ignored.
    const ExcelRowData& row = table->Rows.front();
    Manager::TuningMisc = Manager::MiscData{row[Column::FailedToFindItemRetryCooldownInS].Int32(),
                                            ReadFactors<4>(row, Column::SetOfferCountWeightMultiplier1),
                                            ReadFactors<4>(row, Column::SetOfferAdjacentWeightMultiplier1),
                                            ReadFactors<5>(row, Column::ItemOffersCountWeightMultiplier1),
                                            row[Column::SetOfferPrefab].String(),
                                            row[Column::ItemsOfferPrefab].String(),
                                            row[Column::IAPOfferPrefab].String(),
                                            row[Column::ShopCostMultiplierForPermaIncreaseItems].Float()};
}

void Manager::Init() {
    // Configurations come before features, because each feature row is checked against them. The
    // other way round, a first Init would reject all feature rows.
    ReadFlyByConfigs();
    ReadFlyByFeatures();
    ReadFlyByMisc();
}

// The feature's row in the table decides whether there is an offer at all, and the experiment may
// then swap its configuration. If the row says "plain" and the experiment "rich", the result is
// "rich" when that ID exists, otherwise "plain". An experiment can't bring in a feature that has
// no row.
const Manager::Config* Manager::GetConfig(Feature feature) {
    const std::string* usual = s_flyByFeatures.Find(feature);
    if (!usual) return nullptr;
    const Config* ofExperiment = s_flyByConfigs.Find(ConfigOfExperiment(feature));
    return ofExperiment ? ofExperiment : s_flyByConfigs.Find(*usual);
}

// --- Play ---

static void LetOffersWait(const SystemEvent&) {
    FlyByShopBaseOffer::OnLevelLoaded();
}
static void DeliverLateBubble(const SystemEvent&) {
    // Runs after each loaded level, but the rewards are handed over in the home camp alone.
    // Arriving elsewhere leaves them for a later visit.
    if (Game::InHomeCampArea()) FlyByShopItemsOffer::BubbleRewards();
}
// The subscriptions are made while the statics are initialised. The comma expression runs both and
// ends in true, just to give the constant a value.
static const bool s_flyByArrivals =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, LetOffersWait),
     SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, DeliverLateBubble), true);

// Update asks this anew each frame, so a purchase under way withdraws the permission until it has
// ended.
bool Manager::CanShowIAP() {
    return Game::CanMakePurchase() && Billing::Ready() && !Billing::TransactionInProgress();
}

// One orb at a time. The event's parachutes wait until the player has had his gift in the camp.
void Manager::Update() {
    // Comes before everything else so that the offers updated below see this frame's settings. It
    // runs even without tuning, which keeps the saved copy current.
    TakeOverExperiments();
    if (!TuningMisc) return;
    // A long stall counts as one second at most: after a frame of 8 seconds the offers move on by
    // 1, so their timers don't leap.
    const float seconds = std::min(engine::Time::Delta(), 1.0f);
    FlyByShopSetOffer::InCamp().Update(seconds);
    // Until then the event's offer gets no Update at all, so no time passes for it here either.
    if (SaveData.CampFlyBySetOffer.HasUsedFirstFree) FlyByShopSetOffer::InEvent().Update(seconds);
    FlyByShopItemsOffer& items = FlyByShopItemsOffer::Instance();
    FlyByShopIAPOffer& pack = FlyByShopIAPOffer::Instance();
    // Each of the two is told whether the other leaves room. The bubble goes first, and the
    // balloon's check comes after it, so a bubble that becomes active in this call already holds
    // the balloon back in the same frame.
    items.Update(seconds, !pack.IsActive());
    pack.Update(seconds, !items.IsActive() && CanShowIAP());
}

} // namespace game
