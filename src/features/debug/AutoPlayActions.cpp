/*
 * Searches the board for the next move or tap of the bot and moves nothing itself.
 * FindAllMergeableGroups sorts the objects on the land by kind, and the merge and pair searches
 * carry the Alive ones of these groups towards others; keyholes, harvests and floaters are looked
 * for on the board directly. A result with a target is a move, one without is a tap, and an empty
 * one means that nothing fits. The groups hold plain pointers, so they must be gathered again once
 * the board has changed.
 */
#include "features/debug/AutoPlayActions.h"

#include "beings/AutonomyLevelID.h"
#include "beings/dragons/Monster.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "data/Globals.h"
#include "engine/object/Scene.h"
#include "levels/WindLoot.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/Component_KeyObject.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace game::AutoPlayActions {
namespace {

using Objects = std::vector<DrawnObject*>;
using Cells = std::vector<Cell*>;

// The object must stand on the board; the searches sort out those without an m_metaCell before
// they come here.
Cell* CellOf(const DrawnObject& object) {
    return object.m_metaCell.Anchor();
}

Cells CellsAround(const Cell& cell) {
    Cells around;
    for (const auto& [x, y] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
        if (Cell* next = Board::Instance()->GetCell(cell.XIndex() + x, cell.YIndex() + y))
            around.push_back(next);
    return around;
}
bool Touch(const Cell& a, const Cell& b) {
    // Diagonal cells don't touch: (2,3) and (3,3) give 1, but (2,3) and (3,4) give 2.
    return std::abs(a.XIndex() - b.XIndex()) + std::abs(a.YIndex() - b.YIndex()) == 1;
}
// On dead land or ice: others come to it.
bool Stays(const DrawnObject& object) {
    return object.Dead() || CellOf(object)->IsSticky;
}
bool HasPair(const DrawnObject& object, bool thatStays = false) {
    return std::ranges::any_of(CellsAround(*CellOf(object)), [&](const Cell* cell) {
        const DrawnObject* other = cell->Occupant();
        return other && other != &object && other->Definition == object.Definition &&
               (!thatStays || Stays(*other));
    });
}

// What stands there can make room, unless it is a rock, a ruin or a gate.
bool IsFree(const Cell& cell) {
    return !cell.Dead() && !cell.IsSticky && (!cell.Occupied() || cell.Occupant()->IsInADraggableState());
}
bool IsValidTargetCell(const Cell* cell, const DrawnObject& object) {
    // A cell with a silhouette is left to FindKeyholeMergeInLevel. The last test is whether a
    // MetaCell for this object's definition can be had there.
    return cell && IsFree(*cell) && !cell->KeyObjectSilhoutte &&
           MetaCell(cell->XIndex(), cell->YIndex(), *object.Definition);
}

// A living cell beside both, or, where they touch each other already, beside one of them.
Cell* FindJoinedCell(const Cell& a, const Cell& b, bool besideBoth) {
    Cells joined = CellsAround(a);
    const Cells others = CellsAround(b);
    // For (2,2) and (4,2) only (3,2) is left; for (2,2) and (3,3) both (3,2) and (2,3) are. Cells
    // that touch have no common neighbour, so joining the two lists puts no cell in twice.
    if (besideBoth)
        std::erase_if(joined, [&](Cell* cell) { return std::ranges::count(others, cell) == 0; });
    else
        joined.insert(joined.end(), others.begin(), others.end());
    std::erase_if(joined, [&](const Cell* cell) { return !IsFree(*cell) || cell == &a || cell == &b; });
    return Globals::RandomElement(joined);
}
Cell* FindTargetMergeCell(const DrawnObject& x, const DrawnObject& y) {
    Cell &a = *CellOf(x), &b = *CellOf(y);
    if (!Touch(a, b)) return FindJoinedCell(a, b, true);
    if (!Stays(y)) return &b; // they gather where one of them stands
    return Stays(x) ? FindJoinedCell(a, b, false) : &a;
}

// The first two wait and the third is carried to them. Callers may pass the same list more than
// once, hence the tests that all three differ. The order within the lists decides which move is
// found first.
PossibleAction FindMergeAction(const Objects& first, const Objects& second, const Objects& third) {
    for (DrawnObject* x : first)
        for (DrawnObject* y : second) {
            if (x == y) continue;
            Cell* target = FindTargetMergeCell(*x, *y);
            for (DrawnObject* z : third)
                if (z != x && z != y && IsValidTargetCell(target, *z)) return ActionData{z, target};
        }
    return {};
}

PossibleAction FindPairAction(const Objects& first, const Objects& second) {
    for (DrawnObject* x : first) {
        // One that stays and has its like beside it is a finished pair. A living one with a
        // partner isn't skipped, as a third may still join it.
        if (Stays(*x) && HasPair(*x)) continue;
        const Cells around = CellsAround(*CellOf(*x));
        const auto free = std::ranges::find_if(around, [](const Cell* cell) { return IsFree(*cell); });
        if (free == around.end()) continue;
        // What lies beside one that stays isn't taken away again. A living pair is split only for
        // an object that stays; otherwise living pairs could trade their members without end.
        for (DrawnObject* y : second)
            if (y != x && !HasPair(*y, true) && (Stays(*x) || !HasPair(*y)) && IsValidTargetCell(*free, *y))
                return ActionData{y, *free};
    }
    return {};
}

// Some merge with others of their category: whoever is carried decides what comes of it.
PossibleAction FindMixedMerge(const std::vector<MergeCandidateGroup>& groups) {
    for (const MergeCandidateGroup& leaders : groups) {
        const MatchRecipe& recipe = *leaders.Definition->MatchRecipe;
        if (!recipe.HasInputCategory()) continue;
        Objects others;
        for (DrawnObject* object : DrawnObject::ObjectsOfCategory(recipe.InputCategory()))
            if (object->m_metaCell && (Stays(*object) || object->IsInADraggableState()))
                others.push_back(object);
        if (others.size() < 3) continue;
        // Those that stay come first, so they are tried as the waiting two before the living ones.
        std::ranges::stable_partition(others, [](const DrawnObject* object) { return Stays(*object); });
        const PossibleAction found = FindMergeAction(others, others, leaders.Alive);
        // A leader may stand on the target already. Such a move would change nothing, so the
        // others are brought together instead.
        if (found && found->MoveTarget != CellOf(*found->MoveObject)) return found;
        // They come together first, whoever that is.
        Cells around = CellsAround(*CellOf(*Globals::RandomElement(others)));
        std::erase_if(around, [](const Cell* cell) { return !cell->EmptyAndAlive() || cell->IsSticky; });
        // One random try for each group: if this object stays, or no empty cell was left, the next
        // group has its turn.
        DrawnObject* next = Globals::RandomElement(others);
        if (!around.empty() && !Stays(*next)) return ActionData{next, around.front()};
    }
    return {};
}

bool IsLarge(const MatchObjectDefinition& kind) {
    return kind.WidthInTiles > 1 || kind.HeightInTiles > 1;
}

// Looks around each cell of the place. A neighbour two cells wide can be met twice, and the count
// keeps it in the list once.
Objects AlikeAround(const MetaCell& place, const DrawnObject& object) {
    Objects alike;
    for (int x = place.CellIndex_Left(); x <= place.CellIndex_Right(); ++x)
        for (int y = place.CellIndex_Bottom(); y <= place.CellIndex_Top(); ++y)
            for (const Cell* cell : CellsAround(*Board::Instance()->GetCell(x, y)))
                if (DrawnObject* other = cell->Occupant(); other && other != &object &&
                                                           other->Definition == object.Definition &&
                                                           !std::ranges::count(alike, other))
                    alike.push_back(other);
    return alike;
}

// Beside two others, or first beside one, wherever it fits.
PossibleAction FindLargeMerge(const MergeCandidateGroup& group) {
    Board& board = *Board::Instance();
    PossibleAction pair;
    for (DrawnObject* object : group.Alive)
        for (Cell* cell : board.EmptyLivingCells()) {
            const MetaCell place =
                board.GetMetaCell(cell->XIndex(), cell->YIndex(), group.Definition->WidthInTiles,
                                  group.Definition->HeightInTiles, OOBErrorTypeID::SuppressErrors);
            if (!place || !place.CanBeOccupiedBy(*object)) continue;
            const Objects alike = AlikeAround(place, *object);
            if (alike.empty()) continue;
            // A single neighbour is enough if it has another of its kind beside it that isn't the
            // object itself. With next = {object} the test is 1 > 1 and fails; with {object, c} it
            // is 2 > 1, and three come together.
            const Objects next = AlikeAround(alike[0]->m_metaCell, *alike[0]);
            if (alike.size() > 1 || next.size() > std::size_t(std::ranges::count(next, object)))
                return ActionData{object, cell};
            // Kept for later rather than returned, as another cell or object may still complete
            // three. One that already has a partner isn't moved, or it would wander from pair to
            // pair.
            if (!pair && AlikeAround(object->m_metaCell, *object).empty()) pair = ActionData{object, cell};
        }
    return pair;
}

// Of what hovers over the land, all come to the first.
PossibleAction FindFloatingMerge() {
    for (DrawnObject* first : DrawnObject::OffGridObjects()) {
        const MatchObjectDefinition* kind = first->Definition;
        if (!kind || !kind->Matchable() || !kind->Draggable || first->IsABeing()) continue;
        Cell* place = Board::Instance()->GetCell(first->Position2D());
        const Objects alike = DrawnObject::ObjectsOfKind(*kind);
        if (!place || alike.size() < 3) continue;
        // The first marks the meeting place. Each call sends one of the others, so the gathering
        // takes several rounds of the bot.
        for (DrawnObject* other : alike)
            if (other != first && !place->ContainsPoint(other->Root()->Position()) &&
                other->IsInADraggableState())
                return ActionData{other, place};
        if (alike.back()->IsInADraggableState()) return ActionData{alike.back(), place}; // all are there
    }
    return {};
}

// Takes the first one that is off the grid and can be selected. The filter is a plain function
// pointer, so a lambda passed here can't capture anything.
template <class Part> DrawnObject* FindFloating(bool (*isWanted)(const DrawnObject&)) {
    for (Part* part : engine::Scene::FindAll<Part>()) {
        auto* object = part->template Get<DrawnObject>();
        if (object && !object->Dead() && !object->m_metaCell && object->IsInASelectableState() &&
            isWanted(*object))
            return object;
    }
    return nullptr;
}

} // namespace

std::vector<MergeCandidateGroup> FindAllMergeableGroups() {
    // The map sorts by level and then by name, so the groups come out with the lowest level first.
    std::map<std::pair<int, std::string>, MergeCandidateGroup> groups;
    for (DrawnObject* object : DrawnObject::All()) {
        const MatchObjectDefinition* kind = object->Definition;
        if (!kind || !object->m_metaCell || !kind->Matchable() || !kind->Draggable || !kind->Saves ||
            !kind->RequiresCellPlacement)
            continue;
        MergeCandidateGroup& group = groups[{kind->ItemLevel, kind->PrefabName}];
        group.Definition = kind;
        // One that neither stays nor can be dragged at the moment goes into neither list.
        if (Stays(*object))
            group.Dead.push_back(object);
        else if (object->IsInADraggableState())
            group.Alive.push_back(object);
    }
    std::vector<MergeCandidateGroup> found;
    // Without a living one there is nothing to carry, so the group is dropped.
    for (auto& [order, group] : groups)
        if (!group.Alive.empty()) found.push_back(std::move(group));
    return found;
}

PossibleAction FindBestMergeInLevel(const std::vector<MergeCandidateGroup>& groups) {
    if (const PossibleAction found = FindFloatingMerge()) return found;
    for (const MergeCandidateGroup& group : groups) {
        if (IsLarge(*group.Definition)) {
            if (const PossibleAction found = FindLargeMerge(group)) return found;
            continue;
        }
        // At least one that stays and two living ones are needed. Two that stay are tried first,
        // which takes only one living object; then one that stays with a living one beside it or
        // near it.
        if (group.Dead.empty() || group.Dead.size() + group.Alive.size() < 3) continue;
        if (const PossibleAction found = FindMergeAction(group.Dead, group.Dead, group.Alive)) return found;
        if (const PossibleAction found = FindMergeAction(group.Dead, group.Alive, group.Alive)) return found;
    }
    // Small objects that are all alive wait until no group offers a merge with one that stays,
    // whatever their level.
    for (const MergeCandidateGroup& group : groups)
        if (group.Alive.size() >= 3 && !IsLarge(*group.Definition))
            if (const PossibleAction found = FindMergeAction(group.Alive, group.Alive, group.Alive))
                return found;
    return FindMixedMerge(groups);
}

PossibleAction FindBestPairInLevel(const std::vector<MergeCandidateGroup>& groups) {
    for (const MergeCandidateGroup& group : groups) {
        // FindLargeMerge looks for the pairs of large ones itself.
        if (IsLarge(*group.Definition)) continue;
        if (const PossibleAction found = FindPairAction(group.Dead, group.Alive)) return found;
        if (const PossibleAction found = FindPairAction(group.Alive, group.Alive)) return found;
    }
    return {};
}

PossibleAction FindKeyholeMergeInLevel() {
    for (const Component_KeyObject* key : engine::Scene::FindAll<Component_KeyObject>()) {
        const auto* silhouette = key->Get<DrawnObject>();
        if (!silhouette || !silhouette->Definition) continue;
        const MetaCell place = Board::Instance()->GetMetaCell_CenteredOn(
            silhouette->DrawnObjectPosition().XY(), *silhouette, false);
        if (!place || place.Dead()) continue;
        // The silhouette is of the same kind as its key, so it has to be left out here.
        for (DrawnObject* object : DrawnObject::ObjectsOfKind(*silhouette->Definition))
            if (object != silhouette && object->m_metaCell && !object->Dead() &&
                object->IsInADraggableState())
                return ActionData{object, place.Anchor()};
    }
    return {};
}

// A large object counts only while it has taps left, and this holds for harvests too.
static bool StandsReady(const DrawnObject& object) {
    const MatchObjectDefinition* kind = object.Definition;
    return kind && kind->RequiresCellPlacement && kind->Saves && object.m_metaCell &&
           (!IsLarge(*kind) || object.m_tapsLeft > 0) && object.IsInASelectableState();
}
// Coins are only picked up where they are in the way.
static bool IsWorthATap(const DrawnObject& object) {
    const MatchObjectDefinition& kind = *object.Definition;
    return object.m_tapsLeft > 0 ||
           (kind.TapBehavior && kind.InfiniteTaps && Board::Instance()->BoardTooFullFor(kind));
}

PossibleAction FindBestHarvestInLevel(bool allowHarvest, bool allowTap, bool allowPair) {
    // A harvest alone is pointless without an available dragon. Where taps are allowed, the search
    // goes on without this test.
    if (allowHarvest && !allowTap && !Monster::FindAvailableDragon()) return {};
    Objects found;
    for (DrawnObject* object : DrawnObject::All()) {
        if (!StandsReady(*object)) continue;
        const bool canHarvest = allowHarvest && object->Harvest_IsAvailable(AutonomyLevelID::UserDirected);
        const bool canTap = allowTap && IsWorthATap(*object) && (allowPair || !HasPair(*object));
        if (canHarvest || canTap) found.push_back(object);
    }
    if (found.empty()) return {};
    // False sorts before true: those with taps left come first, then those with something in their
    // CustomLootBundle. The minus puts level 5 before level 3, and the name settles the rest.
    std::ranges::stable_sort(found, {}, [](DrawnObject* object) {
        return std::tuple(object->m_tapsLeft < 1, object->CustomLootBundle().PeekAllPrefabIds().empty(),
                          -object->Definition->ItemLevel, object->Definition->PrefabName);
    });
    // A coin decides between the first and a random one, so an object whose tap brings nothing
    // can't hold the bot for good.
    return ActionData{Globals::CoinFlip() ? Globals::RandomElement(found) : found.front()};
}

PossibleAction FindBestFloaterInLevel() {
    // Clouds come before orbs, and orbs before what the wind carries. None of them gets a target,
    // so Do passes them to Tap.
    for (const Component_FogArea* area : engine::Scene::FindAll<Component_FogArea>())
        if (DrawnObject* cloud = area->PieceToOpenBy()) return ActionData{cloud};
    DrawnObject* object = FindFloating<LootOrb>([](const DrawnObject& orb) { return orb.m_tapsLeft > 0; });
    if (!object) object = FindFloating<Component_WindCarried>([](const DrawnObject&) { return true; });
    return object ? PossibleAction(ActionData{object}) : PossibleAction();
}

} // namespace game::AutoPlayActions
