/*
 * Gives the player the den's chest that was won, and later turns that chest into its rewards.
 * Claim puts a chest object into the camp and clears the claimable level. Open looks up the
 * contents for the level, draws the random items and eggs, and gives everything in one step with
 * the payment. What a chest holds comes from the served setup or, when that is empty, from a copy
 * that is saved with the player. Chains and shop eggs are filtered by what the player has
 * discovered before the dice are thrown.
 */
#include "features/social/dens/chest/DenChestRewardSystem.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/HCUtils.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/AXOManager.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Random.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "features/social/dens/chest/DenChestAnalytics.h"
#include "features/social/dens/chest/DenChestState.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "save/engine/PlayerFile.h"

#include <algorithm>

namespace game {

using System = DenChestRewardSystem;
using engine::Random;

// Built at the first call, so it doesn't depend on the order in which the static objects of other
// files are set up.
static const ItemSource& FromDenChest() {
    static const ItemSource source = ItemSource::Custom(ItemSource::CustomSourceDenChest);
    return source;
}

constexpr int k_mostInDenChest = 100; // of each sort, whatever the server says

// --- What lies in them ---

// A chest that was won can be opened also when the dens are switched off: as it was when they were last
// served.
struct SaveData_DenChestContents {
    static constexpr const char* FileID = "DenChestContents";

    DenChestData Last;
    FIELDS_NAMED(SaveData_DenChestContents, (Last, "0"))
};
static DenChestData s_lastContents;

static const DenChestData& DenChestContents() {
    // The list of normal chests decides for the whole set. If it is empty, the premium chests,
    // thresholds and egg weights come from the remembered copy too, so two setups are never mixed.
    const DenChestData& served = k_denChestSetup->den_chest_setup_data;
    return served.denChestContents.empty() ? s_lastContents : served;
}
// Saving first refreshes the copy from the served setup. If nothing is served, DenChestContents
// returns the copy itself and it stays as it was, so an empty setup doesn't wipe what was
// remembered.
static const PlayerFile s_contentsFile(
    +[] {
        s_lastContents = DenChestContents();
        return SaveData_DenChestContents{s_lastContents};
    },
    +[](const SaveData_DenChestContents& saved) { s_lastContents = saved.Last; });

// --- Taking one ---

// The highest that this game has, for who has won a higher one.
static int KnownChestLevel(int won) {
    // Steps down until a prefab is found: with 7 won and prefabs up to 5, it tries 7 and 6 and
    // stops at 5. Level 1 is returned without a look, and 0 stays 0.
    int level = std::min(won, k_mostInDenChest);
    while (level > 1 && !MatchObjectDefinition::Find(VGDenUtils::GetDenChestPrefabName(level, false)))
        --level;
    return level;
}

int System::Claim() {
    // Read before Give, because the callback sets the claimable level to 0 while the analytics,
    // the event and the caller still need it.
    const int level = KnownChestLevel(DenChestState::ClaimableLevel);
    const Goods chest{.objects = {VGDenUtils::GetDenChestPrefabName(level, false)},
                      .source = FromDenChest(),
                      .isUnlocked = true,
                      .bubbleLabel = Game::InHomeCampArea() ? "" : "Script/Den_Chest",
                      .bubbleSource = LootOrbSource::DenChest};
    // The check and the clearing belong to the same step as the gift. A second call finds the
    // level at 0, the callback refuses, and no second chest is given.
    const bool isTaken = chest.Give([] {
        if (!VGDenUtils::DoesUserHaveClaimableDenChest()) return false;
        VGDenUtils::StoreClaimableDenChestLevel(0);
        return true;
    });
    if (!isTaken) return 0;
    DenChestAnalytics::SendFunnel(DenChestFunnelEventType::Claim, level);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DenChestOnClaimChest, level);
    return level;
}

// Without the dens there is no window in which he could take it.
static void OnDenChestLevelLoaded(const SystemEvent&) {
    // Until the configuration is ready the flag isn't read at all, so dens that are merely not
    // known yet don't count as switched off.
    const bool areDensOff = AXOManager::IsAXOReady() && !HalcyraAppConfig::DEN_FEATURE_ENABLED();
    if (areDensOff && Game::InHomeCampArea() && VGDenUtils::DoesUserHaveClaimableDenChest()) System::Claim();
}
// The comma expression subscribes while the program starts. The value true is only there to have
// something to initialize the constant with.
static const bool s_denChestComesHome =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, &OnDenChestLevelLoaded), true);

// Level 3 is found at index 2; levels below 1 or past the end of the list give null. The pointer
// leads into the served or remembered setup, so use it at once and don't keep it while that data
// may be replaced.
const VGDenChestContent* System::GetChestContents(int level, bool isPremium) {
    const DenChestData& data = DenChestContents();
    const auto& contents = isPremium ? data.premiumDenChestContents : data.denChestContents;
    return level >= 1 && level <= int(contents.size()) ? &contents[std::size_t(level) - 1] : nullptr;
}

bool System::Open(DrawnObject& chest, int level, bool isPremium) {
    const VGDenChestContent* content = GetChestContents(level, isPremium);
    if (!content) return false;
    // The fixed reward is listed as single copies: an amount of 3 gives three equal names. The
    // clamp also turns a negative amount into 0 before the cast to an unsigned size.
    std::vector<std::string> things(std::size_t(std::clamp(content->RewardAmount, 0, k_mostInDenChest)),
                                    content->RewardPrefabName);
    for (const auto& drawn :
         {DrawRandomItems(content->RandomChainItemCount), DrawRandomEggs(content->RandomPremiumEggCount)})
        things.insert(things.end(), drawn.begin(), drawn.end());
    // Taken before the chest is set to dying, since the analytics name its kind afterwards.
    const std::string kind = chest.GetOriginalPrefabName();
    // A normal chest has a price of 0, which passes the test of the balance below without asking
    // Currencies.
    const Price price{CurrencyID::Premium, isPremium ? content->GemCost : 0, EnumEconSpendType::DC_REWARD,
                      chest.Definition, std::int64_t(chest.GUID())};
    const Goods goods{.objects = things,
                      .source = FromDenChest(),
                      .bubbleLabel = "Script/Den_Chest_Rewards",
                      .bubbleSource = LootOrbSource::Unknown,
                      .from = chest.Position2D()};
    const bool isOpen = goods.Give([&] {
        constexpr float k_shrink = 0.2f;
        const bool canPay = price.amount <= 0 || Currencies::CanAfford(price.currency, price.amount);
        // The order matters. Without enough gems the chest isn't touched, and if the chest can't
        // be set to dying nothing is paid. Swapped, gems could be gone for a chest that stays
        // shut.
        return canPay && chest.TrySetToSetToDying(DeathReasonID::Tapped, false, k_shrink) && price.TryPay();
    });
    if (!isOpen) return false;
    DenChestAnalytics::SendRewards(kind, isPremium, things);
    if (isPremium)
        SystemEventManager::Instance().RaiseEvent(SystemEventType::DenChestOnOpenPremiumChest,
                                                  std::pair(engine::Ref<DrawnObject>(&chest), price.amount));
    return true;
}

// --- What is drawn ---

static bool IsKnown(const MatchObjectDefinition* kind) {
    return kind && (kind->DiscoveryState() == DiscoveryItemStateID::JustDiscoveredAndUnlockable ||
                    kind->DiscoveryState() == DiscoveryItemStateID::Discovered);
}
static int HighestKnownLevel(const std::string& chainId) {
    const auto* chain = DiscoveryChain::DiscoveryChains().Find(chainId);
    // Stays 0 if the chain isn't found or nothing in it has been discovered. The whole chain is
    // searched, so gaps do no harm: with levels 1, 2 and 4 known the answer is 4.
    int highest = 0;
    if (chain)
        for (const MatchObjectDefinition* kind : (*chain)->Chain)
            if (IsKnown(kind)) highest = std::max(highest, kind->VisibleLevel);
    return highest;
}

// Who has nearly reached the last threshold is still given the first item.
static std::size_t TierOf(int level, const std::vector<int>& thresholds) {
    // Must come first, as back() on an empty list is undefined.
    if (thresholds.empty()) return 0;
    if (level >= thresholds.back()) return thresholds.size() - 1;
    // Finds the first threshold that isn't below the level, leaving out the last. With thresholds
    // 3, 6 and 9, levels 0 to 3 give tier 0, levels 4 to 6 give tier 1, 7 and 8 fall back to tier
    // 0, and from 9 on it is tier 2.
    const auto reached = std::find_if(thresholds.begin(), thresholds.end() - 1,
                                      [&](int threshold) { return threshold >= level; });
    return reached == thresholds.end() - 1 ? 0 : std::size_t(reached - thresholds.begin());
}

// Each chain offers at most one candidate, the item of its tier; a chain whose list is too short
// or whose item this game doesn't have is left out. Draws don't remove the candidate, so the same
// item can come more than once. Without candidates the result is empty, whatever the count.
std::vector<std::string> System::DrawRandomItems(int count) {
    const DenChestData& data = DenChestContents();
    std::vector<std::string> candidates, drawn;
    for (const VGDenChestRandomChainItem& item : data.randomChainItems) {
        const std::size_t tier = TierOf(HighestKnownLevel(item.ChainID), data.randomChainItemThresholds);
        if (tier < item.PossibleItems.size() && MatchObjectDefinition::Find(item.PossibleItems[tier]))
            candidates.push_back(item.PossibleItems[tier]);
    }
    for (int i = 0; i < std::min(count, k_mostInDenChest) && !candidates.empty(); ++i)
        drawn.push_back(candidates[std::size_t(Random::Shared().Int(0, int(candidates.size())))]);
    return drawn;
}

static std::vector<std::string> PremiumEggs() {
    constexpr int k_egg = 1, k_nest = 6; // how the catalogue marks them
    std::vector<std::string> eggs;
    for (const ShopMenu_ItemDefinition* item : ShopMenu_ItemDefinition::WithTag("home")) {
        if (!item->ShowInShopMenu_Eggs || (item->RequireDiscoveryOf && !IsKnown(item->RequireDiscoveryOf)))
            continue;
        // An egg must be on show in the shop at present; for a nest that isn't asked.
        const bool isEgg = item->PermaCostIncrement == k_egg && item->CanShowInShop();
        if (!isEgg && item->PermaCostIncrement != k_nest) continue;
        std::string name = item->ObjectDef->PrefabName;
        // A nest stands for its egg: a name of the form XNest becomes X0. The result may not
        // exist, so it is looked up before it is added.
        if (name.ends_with("Nest")) name.replace(name.size() - 4, 4, "0");
        if (MatchObjectDefinition::Find(name)) eggs.push_back(name);
    }
    return eggs;
}
std::vector<std::string> System::DrawRandomEggs(int count) {
    constexpr int k_highestWeight = 1000; // each lot is drawn from a list
    const std::vector<std::string> eggs = PremiumEggs();
    std::vector<int> weights;
    // Only the weights are passed on, as a plain list in the order of the map. A weight of 5000
    // counts as 1000.
    for (const auto& [owned, weight] : DenChestContents().premiumEggWeightMap)
        weights.push_back(std::min(weight, k_highestWeight));
    HCUtils::ItemCounts owned = HCUtils::GetAllItemCountMap(eggs);
    std::vector<std::string> drawn;
    for (int i = 0; i < std::min(count, k_mostInDenChest) && !eggs.empty() && !weights.empty(); ++i) {
        // The pool is made anew for every egg, because the line after the draw raises the count of
        // the egg just drawn. That way the eggs of one chest influence each other's chances,
        // though the player doesn't own them yet.
        const std::vector<std::string> pool = HCUtils::GetSpawnPool(owned, eggs, weights);
        drawn.push_back(pool[std::size_t(Random::Shared().Int(0, int(pool.size())))]);
        ++owned[drawn.back()];
    }
    return drawn;
}

} // namespace game
