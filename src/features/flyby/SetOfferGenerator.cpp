// What comes on a parachute, and where.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "features/flyby/FlyByShopSetOffer.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace game {

using SetOffer = FlyByShopSetOffer;

// Gives null without a board, for an object without m_metaCell, and where the cell at its position
// is dead, fogged or occupied by something else. Callers use this to tell what really lies on
// usable land.
Cell* SetOffer::TryGetCellForDrawnObject(const DrawnObject& object) {
    Cell* cell =
        Board::Instance() && object.m_metaCell ? Board::Instance()->GetCell(object.Position2D()) : nullptr;
    return cell && !cell->Dead() && !cell->Fogged() && cell->Occupant() == &object ? cell : nullptr;
}

// Needs a board, which FindBestPlace ensures by getting a cell for the object first. The set
// counts a neighbour once even if it touches the object with several cells.
static int LikeNeighbours(const DrawnObject& object) {
    std::set<const DrawnObject*> neighbours;
    for (const Cell* cell : Board::Instance()->GetAdjacentCells(object.m_metaCell)) {
        const DrawnObject* other = cell->Dead() || cell->Fogged() ? nullptr : cell->Occupant();
        if (other && other->Definition == object.Definition) neighbours.insert(other);
    }
    return int(neighbours.size());
}

// Of those beside most of their like, any one.
struct BestPlace {
    // Stays null when no copy lies on usable land, and Consider then drops the kind.
    Cell* cell = nullptr;
    int neighbours = 0;
};
static BestPlace FindBestPlace(const std::vector<DrawnObject*>& copies) {
    std::vector<Cell*> cells;
    int most = 0;
    for (const DrawnObject* copy : copies) {
        Cell* cell = SetOffer::TryGetCellForDrawnObject(*copy);
        if (!cell) continue;
        const int neighbours = LikeNeighbours(*copy);
        // A higher count throws out the cells gathered so far. Copies with 1, 2, 0 and 2 like
        // neighbours leave the second and the fourth, with most at 2.
        if (neighbours > most) cells.clear();
        most = std::max(most, neighbours);
        if (neighbours == most) cells.push_back(cell);
    }
    return {Globals::RandomElement(cells), most};
}

// Turns a count into an index and holds it within the table: with four factors, 0 and 1 use the
// first and 7 uses the last.
template <std::size_t size> static float FactorFor(int count, const std::array<float, size>& factors) {
    return factors[std::size_t(std::clamp(count - 1, 0, int(size) - 1))];
}

std::optional<SetOffer::Choice> SetOffer::Consider(const MatchObjectDefinition& kind) const {
    constexpr std::size_t k_mostCopies = 4; // who has more needs no help
    const int cost = PriceOf(kind);
    if (kind.FlyBy_SetOffer_Weight <= 0 || cost <= 0 || Saved().FlaggedItems.Contains(kind.PrefabName))
        return {};
    // The price limit holds for the camp's first free parachute alone. Neither later ones nor
    // those of the event are checked against it here.
    if (Cost() == 0 && m_isInCamp && !Saved().HasUsedFirstFree && cost > GetConfig().MaxGemCostFreeItem)
        return {};
    const auto& copies = DrawnObject::ObjectsOfKind(kind);
    // The player must own at least one already, since the parachute brings another of the same
    // kind and lands by a copy.
    if (copies.empty() || copies.size() > k_mostCopies) return {};
    const auto& settings = FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData;
    const float ofTags = FactorOf(kind.FlyByTags, m_isInCamp ? settings._setOfferBaseWeightTags
                                                             : settings._setOfferEventBaseWeightTags);
    // A tag factor of zero rules the kind out, and the search of the board is spared.
    const BestPlace place = ofTags > 0 ? FindBestPlace(copies) : BestPlace();
    if (!place.cell) return {};
    const auto weight = float(kind.FlyBy_SetOffer_Weight);
    // The tag factor scales this first part but not the bonus for neighbours. With weight 10, tag
    // factor 2, a count factor of 0.5 and a neighbour factor of 1.5, the sum is 10 + 15 = 25.
    // Without like neighbours it stays at 10.
    float sum = ofTags * weight * FactorFor(int(copies.size()), Tuning().SetOfferCountWeightMultipliers);
    if (place.neighbours > 0)
        sum += weight * FactorFor(place.neighbours, Tuning().SetOfferAdjacentWeightMultipliers);
    return Choice{&kind, place.cell, int(std::nearbyint(sum))};
}

// Considers all kinds afresh and draws one by weight. Kinds whose weight rounds to zero are left
// out first, and if nothing can be picked the result is empty.
std::optional<SetOffer::Choice> SetOffer::Choose() const {
    std::vector<Choice> choices;
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions())
        if (const auto choice = Consider(*kind); choice && choice->weight > 0) choices.push_back(*choice);
    const auto chosen =
        Globals::PickWeighted(choices, [](const Choice& choice) { return float(choice.weight); });
    return chosen == choices.end() ? std::nullopt : std::optional(*chosen);
}

} // namespace game
