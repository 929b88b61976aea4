/*
 * Decides what surprises hold and puts it into them when they are made. The handler for
 * DH_Gacha_Create finds the tier by the box's name, takes either drawn loot or the settled loot of
 * the first box, and adds it to the box's bundle. OddsOf describes the same tier from the same
 * weights and range. A second handler puts dust bunnies on one thing of the house. What has
 * happened once is remembered in the tutorial's save data.
 */
#include "features/dragon_house/HouseSurprises.h"

#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "ui/tooltips/LootInfo.h"

namespace game {

// The result points into the given entries, so it must not outlive them.
const DragonHouseGachaEntryR0*
HouseSurprises::GetRewardsFromGachaEntries(const std::vector<DragonHouseGachaEntryR0>& entries) {
    const auto drawn = Globals::PickWeighted(entries, [](const auto& entry) { return float(entry.Weight); });
    // An entry without weight is never handed out, even if the pick lands on it.
    return drawn != entries.end() && drawn->Weight > 0 ? &*drawn : nullptr;
}

static void AddRewards(std::vector<std::string>& loot, const DragonHouseGachaEntryR0& entry) {
    // A quantity of 3 adds the name three times; 0 adds nothing.
    for (int i = 0; i < entry.Quantity; ++i) loot.push_back(entry.RewardId);
}

std::vector<std::string> HouseSurprises::GenerateGachaLoot(const DragonHouseGachaTierR0& tier) {
    std::vector<std::string> loot;
    // Draws don't use entries up, so one can come again. Two draws that hit quantities 3 and 1
    // give four names.
    for (int draws = Globals::RandomInt(tier.MinRewards, tier.MaxRewards); draws > 0; --draws)
        if (const auto* entry = GetRewardsFromGachaEntries(tier.Items)) AddRewards(loot, *entry);
    return loot;
}

LootInfo HouseSurprises::OddsOf(const DragonHouseGachaTierR0& tier) {
    const MatchObjectDefinition* box = MatchObjectDefinition::Find(tier.PrefabName);
    // A tier without entries is described by what the box's own definition says.
    if (tier.Items.empty() && box) return LootInfo::Of(*box);
    std::vector<LootInfo::WeightedReward> rewards;
    for (const auto& entry : tier.Items) rewards.push_back({entry.RewardId, float(entry.Weight)});
    const std::string least = std::to_string(tier.MinRewards), most = std::to_string(tier.MaxRewards);
    // A range of 2 to 4 reads "2-4"; equal ends read as one number.
    return {.ItemCount = least == most ? least : least + "-" + most,
            .Items = LootInfo::OfDraws(rewards, tier.MinRewards, tier.MaxRewards)};
}

// --- What things of the house do when they are made ---

static void ReportEmpty(const std::string& box, const char* fault, const char* message) {
    // The box is named in the log only; the exception's texts are the same for every box.
    ErrorReporting::RecordLog("Gacha[" + box + "] is created");
    ErrorReporting::RecordException(fault, message);
}

// What the very first one holds is settled.
static std::vector<std::string> LootOf(const DragonHouseGachaTierR0& tier,
                                       const std::optional<DragonHouseGachaTierR0>& first) {
    // The flag is used up by the first surprise to get here, whichever it is. If that isn't the
    // configured one, it is drawn as usual, and so are all later ones.
    const bool isFirst = !std::exchange(DragonHouseManager::SaveData.Tutorial.DidPurchaseRiggedGacha, true);
    if (!isFirst || !first || first->PrefabName != tier.PrefabName)
        return HouseSurprises::GenerateGachaLoot(tier);
    std::vector<std::string> loot;
    // Every entry is added in its quantity; weights and the number of draws play no part.
    for (const auto& entry : first->Items) AddRewards(loot, entry);
    return loot;
}

// It is made again whenever its board is loaded: then it holds something already.
static const bool s_surpriseIsMade = CustomCalls::OnObject("DH_Gacha_Create", [](DrawnObject* box) {
    // A tapped box may be empty because it gave everything away, so it must not be filled anew.
    if (box->CustomLootBundle().HasLoot() || box->HasBeenTapped) return;
    const std::string name = box->GetOriginalPrefabName();
    const DragonHouseConfig* config = DragonHouseManager::Config();
    const DragonHouseGachaTierR0* tier = config ? config->GachaData.TryGet(name) : nullptr;
    if (!tier) return ReportEmpty(name, "NullGachaData", "Dragon house gacha data is null");
    const std::vector<std::string> loot = LootOf(*tier, config->Tutorial.RiggedGachaData);
    // Empty loot is a fault only if the tier has entries. Without them the box keeps to its own
    // definition, as in OddsOf.
    if (loot.empty() && !tier->Items.empty())
        return ReportEmpty(name, "NullGachaReward", "No gacha reward is created");
    for (const std::string& kind : loot) box->CustomLootBundle().AddLoot(kind, ItemSource::Custom("gacha"));
});

// The first plant is dusty.
static const bool s_dustyThingIsMade = CustomCalls::OnObject("DH_Rigged_Item_Create", [](DrawnObject* thing) {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    bool& isDone = DragonHouseManager::SaveData.Tutorial.DidSpawnRiggedItem;
    // The exchange stands last, so the one chance isn't spent while the config is missing or the
    // player is elsewhere.
    if (!config || !Game::InADragonHouseArea() || std::exchange(isDone, true)) return;
    // All configured bunnies go onto this one thing.
    for (const std::string& bunny : config->Tutorial.RiggedItemDusts)
        DustBunnySpawnHandler::AddBunnyForced(*thing, bunny, false);
});

} // namespace game
