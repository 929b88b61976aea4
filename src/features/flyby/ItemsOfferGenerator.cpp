// What lies in the bubble.
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "features/flyby/FlyByShopItemsOffer.h"
#include "features/flyby/FlyByShopSetOffer.h"

#include <algorithm>
#include <cmath>

namespace game {

using ItemsOffer = FlyByShopItemsOffer;

// Of all levels of the kind's chain on the player's land; counting ends at that many.
static int CountOfChain(const MatchObjectDefinition& kind, int mostCounted) {
    // Counting starts at the chain's sibling with index 1, not at the kind itself, so lower levels
    // count as well. A kind without such a sibling starts from itself.
    const MatchObjectDefinition* level = DiscoveryChain::GetChainSiblingAtIndex(&kind, 1);
    int count = 0;
    for (level = level ? level : &kind; level && count < mostCounted;
         level = level->ChainObj ? level->ChainObj->GetNextAfter(*level) : nullptr)
        count +=
            int(std::ranges::count_if(DrawnObjectLists::ObjectsOfKind(*level), [](const DrawnObject* object) {
                // The same test as for parachutes: an object counts if it occupies a cell that is
                // neither dead nor fogged.
                return FlyByShopSetOffer::TryGetCellForDrawnObject(*object) != nullptr;
            }));
    // The loop stops between levels, not within one, so the sum can overshoot. With a limit of 5,
    // 3 objects of one level and 4 of the next make 7, which is cut to 5.
    return std::min(count, mostCounted);
}

// Even a gift needs a gem cost above zero, and that cost must not exceed MaxGemCostFreeItem. The
// last test looks at what has been drawn so far, so that drawn items come from different chains.
bool ItemsOffer::MayBeOffered(const MatchObjectDefinition& kind, bool asGift) const {
    const int cost = kind.FlyBy_ItemOffer_GemCost();
    return kind.FlyBy_ItemOffer_Weight > 0 && cost > 0 &&
           (!asGift || cost <= GetConfig().MaxGemCostFreeItem) &&
           !Saved().FlaggedItems.Contains(kind.PrefabName) &&
           kind.DiscoveryState() != DiscoveryItemStateID::Undiscovered &&
           std::ranges::none_of(m_offers, [&](const Item& other) {
               return other.OfferItem == &kind || other.OfferItem->m_locKey_Chain == kind.m_locKey_Chain;
           });
}

// None and one on the land both use the first factor, five or more the last. With a weight of 10,
// a tag factor of 1.5 and three objects whose factor is 0.5, the product 7.5 becomes 8. A result
// rounded to 0 keeps the kind out of the draw.
int ItemsOffer::WeightOf(const MatchObjectDefinition& kind) const {
    const auto& factors = Tuning().ItemOffersCountWeightMultipliers;
    const int count = CountOfChain(kind, int(factors.size()));
    const auto& settings = FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData;
    return int(std::nearbyint(FactorOf(kind.FlyByTags, settings._itemsOfferBaseWeightTags) *
                              float(kind.FlyBy_ItemOffer_Weight) *
                              factors[std::size_t(std::max(count - 1, 0))]));
}

// Adds one item at most, and none if no kind qualifies. The weights are gathered anew for each
// draw, because the item drawn before rules out its whole chain.
void ItemsOffer::Draw(bool asGift) {
    engine::OrderedMap<const MatchObjectDefinition*, float> weights;
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions())
        if (MayBeOffered(*kind, asGift))
            if (const int weight = WeightOf(*kind); weight > 0) weights.Set(kind.get(), float(weight));
    if (const MatchObjectDefinition* kind = Globals::RandomElementWeighted(weights))
        m_offers.push_back({kind, asGift});
}

// The first gift stays the same until the player has taken it.
void ItemsOffer::TakeOrDrawGift() {
    auto& saved = Saved();
    const MatchObjectDefinition* chosen =
        saved.HasUsedFirstFree ? nullptr : MatchObjectDefinition::Find(saved.ActiveFreeOfferPrefab);
    // The remembered gift skips the checks of MayBeOffered, so it returns even though it was
    // flagged when first offered. A name that no longer finds a kind leads to a new draw below.
    if (chosen) return m_offers.push_back({chosen, true});
    saved.ActiveFreeOfferPrefab.clear();
    // The first gift doesn't wait. Later, with a FreeItemCooldown of 3, two purchases bring no
    // gift and the third makes one due.
    if (saved.HasUsedFirstFree && saved.PurchasesSinceLastFree < GetConfig().FreeItemCooldown) return;
    Draw(true);
    if (m_offers.empty()) return;
    // Generate has emptied the list before, so the front item is the gift. The purchase count
    // starts over when the gift is offered, not when it is taken.
    saved.ActiveFreeOfferPrefab = m_offers.front().OfferItem->PrefabName;
    saved.PurchasesSinceLastFree = 0;
}

// The gift, if one is due, takes the first place and paid items fill up to three. Fewer are
// accepted, and false means that nothing could be drawn; the flags then stay as they were.
bool ItemsOffer::Generate() {
    constexpr std::size_t NUM_ITEMS_IN_OFFER = 3;
    m_offers.clear();
    TakeOrDrawGift();
    for (std::size_t i = m_offers.size(); i < NUM_ITEMS_IN_OFFER; ++i) Draw(false);
    if (m_offers.empty()) return false;
    // The old flags are counted down before the new ones are set, so that today's items start with
    // the full FlaggedItemCooldown.
    CountDownFlags(Saved().FlaggedItems);
    for (const Item& item : m_offers)
        Saved().FlaggedItems.Set(item.OfferItem->PrefabName, GetConfig().FlaggedItemCooldown);
    return true;
}

} // namespace game
