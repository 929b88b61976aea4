/*
 * Builds the offers of dragons for hire for one mission and prices them in gems. Each config row
 * is turned into a wanted power, the owned breeds' chains are not consulted but the game's whole
 * breed list is, and the nearest dragon becomes an offer. Offers of equal power are dropped and
 * the rest sorted. The price is worked out later from what the offer stores.
 */
#include "features/dragon_missions/DragonForHire.h"

#include "beings/dragons/DragonBreed.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "texts/Localization.h"

#include <algorithm>
#include <cmath>

namespace game {

using enum DragonMissionDragonAttribute;

// The price grows more slowly than power and falls with more slots. Power 32 gives a strength of
// about 8; with 3 slots that is 16 / 1.5, rounded up to 11 gems. A specific attribute at a factor
// of 1.5 makes it 16.5, rounded up again to 17.
int DragonForHire::GetPremiumCost() const {
    const float strength = std::pow(float(DragonDefinition->DragonPower), 0.6f);
    const float gems = std::ceil(2 * strength / (0.75f + 0.25f * float(NumSlots)));
    return int(Attribute == Unset || Attribute == Any ? gems : std::ceil(AttributeGemCostPerDP * gems));
}

// The nearest to that power; rather a little stronger than weaker.
static const MatchObjectDefinition* FindDragonAround(int power, DragonMissionDragonAttribute attribute) {
    const MatchObjectDefinition* best = nullptr;
    const auto distance = [&](const MatchObjectDefinition& kind) {
        return std::abs(kind.DragonPower - power);
    };
    for (const DragonBreed& breed : GameData::breeds) {
        const auto* chain = DiscoveryChain::DiscoveryChains().Find(breed.id);
        if (!chain || (attribute != Any && std::ranges::count(breed.attributes, attribute) == 0)) continue;
        for (const MatchObjectDefinition* kind : (*chain)->Chain) {
            if (!kind || !kind->IsADragon()) continue;
            // A nearer dragon wins, and a stronger one also replaces a best that is too weak, even
            // from farther away: for power 100, 120 replaces 95.
            if (!best || distance(*kind) < distance(*best) ||
                (kind->DragonPower > power && best->DragonPower < power))
                best = kind;
            // The rest of the chain is skipped once the power is reached, which relies on power
            // rising along the chain.
            if (kind->DragonPower >= power) break;
        }
    }
    return best;
}

std::vector<DragonForHire> GetDragonsForHire(DragonMissionDragonAttribute attribute,
                                             const DragonMission& mission,
                                             const DragonMissionMasteryLevelConfig& level) {
    constexpr int k_lastName = 279;
    std::vector<DragonForHire> offers;
    if (!k_dragonMissionsExperiment->HireADragonEnabled || attribute == Unset) return offers;
    const int slots = int(level.DragonSlots.size());
    const int wanted = DragonMissionsManager::GetSuccessMeterMaxDP(mission, level);
    for (const DragonForHireConfig& row : DragonMissionTables::Get().dragonsForHire) {
        // The row's share is split over the slots and rounded up: 0.5 of 90 over 4 slots is 11.25,
        // so 12 is looked for.
        const int power = int(std::ceil(row.DPContributionPercentage / float(slots) * float(wanted)));
        const MatchObjectDefinition* dragon = FindDragonAround(power, attribute);
        // Different rows can land on equally strong dragons. Only the first of them makes an
        // offer, so there may be fewer offers than rows.
        if (!dragon || std::ranges::any_of(offers, [&](const DragonForHire& other) {
                return other.DragonDefinition->DragonPower == dragon->DragonPower;
            }))
            continue;
        offers.push_back({.DragonDefinition = dragon,
                          .Name = Localization::Translate("DragonName/Name_" +
                                                          std::to_string(Globals::RandomInt(0, k_lastName))),
                          .Attribute = attribute,
                          .NumSlots = slots,
                          .AttributeGemCostPerDP = row.AttributeGemCostPerDP});
    }
    // Weakest first, whatever the order of the rows.
    std::ranges::sort(offers, {},
                      [](const DragonForHire& offer) { return offer.DragonDefinition->DragonPower; });
    return offers;
}

} // namespace game
