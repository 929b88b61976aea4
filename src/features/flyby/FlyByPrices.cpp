/*
 * Works out the gem prices of fly-by offers: a configured base cost, replaced for some eggs by
 * their scaled current shop price, then multiplied by the factor of the player's experiment for
 * that kind of offer.
 */
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/flyby/FlyByShopsManager.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"

#include <cmath>

namespace game {

// Eggs that get dearer in the shop get dearer here too.
int MatchObjectDefinition::FlyByGemCost(int baseCost, float experimentFactor) const {
    // Each step rounds by itself. With a shop cost of 25, a multiplier of 0.5 and a factor of 1.5,
    // 12.5 becomes 12 (halves go to the even number by default) and then 18, not 19.
    const auto rounded = [](float cost) { return int(std::nearbyint(cost)); };
    int cost = baseCost;
    const auto* inShop = ShopMenu_ItemDefinition::FindWithPermaIncrement(PrefabName);
    if (IsEgg && inShop && inShop->CurrencyType == CurrencyID::Premium && FlyByShopsManager::TuningMisc)
        cost = rounded(float(inShop->GetCurrentCost()) *
                       FlyByShopsManager::TuningMisc->ShopCostMultiplierPermaIncreaseItems);
    // A factor of zero or less means no experiment, and the cost stays as it is.
    return experimentFactor > 0 ? rounded(experimentFactor * float(cost)) : cost;
}
int MatchObjectDefinition::FlyBy_SetOffer_CampGemCost() const {
    return FlyByGemCost(m_flyBy_SetOffer_CampGemCost,
                        FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData.SetOfferGemIncPercent);
}
int MatchObjectDefinition::FlyBy_SetOffer_EventGemCost() const {
    return FlyByGemCost(
        m_flyBy_SetOffer_EventGemCost,
        FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData.SetOfferEventGemIncPercent);
}
int MatchObjectDefinition::FlyBy_ItemOffer_GemCost() const {
    return FlyByGemCost(m_flyBy_ItemOffer_GemCost,
                        FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData.ItemsOfferGemIncPercent);
}

} // namespace game
