/*
 * Lets a being carry an item on its head to a free place and put it down. Step rests, chooses a
 * destination, walks there and drops the item; if the place is no longer good, it rests and
 * chooses again. When the being is needed elsewhere, the item goes to the nearest place or into a
 * loot orb. A null m_item means that the item is gone or handed over, and nothing is left to drop.
 */
#include "beings/actions/CarryAction.h"

#include "beings/Being.h"
#include "beings/BeingClips.h"
#include "beings/BeingDefinition.h"
#include "board/PlaceRules.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/anim/Component_RotatesWithMovement.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"

namespace game {

// An item that needs no cells of its own is treated as 1 by 1, whatever its definition says.
static int WidthOf(const DrawnObject& item) {
    return item.RequiresCellPlacement() ? item.Definition->WidthInTiles : 1;
}
static int HeightOf(const DrawnObject& item) {
    return item.RequiresCellPlacement() ? item.Definition->HeightInTiles : 1;
}

CarryAction::CarryAction(Being& being, DrawnObject& item) : m_being(being), m_item(&item) {
    item.YouAreBeingCarried(being);
    BalanceOnHead();
    BeingClips::PlayOnce(being, "Dragon_PickUp");
}

// The head is the first picture of a dragon's parts.
void CarryAction::BalanceOnHead() {
    constexpr float k_sinksIn = 0.12f;
    const auto* head = m_being.Owner()->GetInChildren<engine::SpriteRenderer>();
    if (!head) return;
    const engine::Bounds bounds = head->WorldBounds();
    // The item sits slightly below the top of the head: with the top at 2.0, its root is at 1.88.
    m_item->SetRootPosition({bounds.Center().x, bounds.max.y - k_sinksIn});
}

bool CarryAction::Step() {
    if (!m_item) return false;
    BalanceOnHead();
    if (!m_destination) {
        if (m_being.m_idleTimer.Going())
            m_being.m_idleTimer.Update(engine::Time::Delta());
        else
            ChooseDestination();
        return true;
    }
    const engine::Vec2 beside = m_being.PlaceBeside(m_destination.Center(), WidthOf(*m_item));
    if (!m_being.GoTo(beside, m_being.BeingDef()->CarrySpeed())) return true;
    // Cleared before the check, so that a refused place is not tried again and the next frame
    // starts with the rest.
    const MetaCell place = std::exchange(m_destination, {});
    // The place was free when it was chosen, but others may have filled it or the board during the
    // walk.
    if (place.Occupied() || Board::Instance()->BoardTooFullFor(*m_item->Definition))
        m_being.m_idleTimer.Reset(); // and then elsewhere
    else
        Drop(place, false);
    return true;
}

// --- Where to ---

void CarryAction::ChooseDestination() {
    const Board& board = *Board::Instance();
    // Where dragons live it looks for its own kind first; elsewhere a coin decides. If that is
    // skipped or finds nothing, a place near the being will do.
    if (PlaceRules::Here().dragonsLiveHere || Globals::CoinFlip()) m_destination = PlaceNearOthersOfItsKind();
    if (!m_destination) m_destination = PlaceNear(m_being.Position2D());
    if (m_destination && !board.BoardTooFullFor(*m_item->Definition)) return;
    // A place is of no use on a board that is too full. The timer puts off the next search, which
    // would otherwise run every frame.
    m_destination = {};
    m_being.m_idleTimer.Reset();
}

MetaCell CarryAction::PlaceNearOthersOfItsKind() const {
    const Board& board = *Board::Instance();
    const MatchObjectDefinition& kind = *m_item->Definition;
    std::vector<MetaCell> others = board.GetMetaCellsWithOccupantOfType(kind, false);
    // If there are none of the same kind, objects of its chain will do, looked up with its own
    // chain position.
    if (others.empty() && kind.HasChain)
        others = board.GetMetaCellsWithOccupantOfSameChainAs(kind.m_locKey_Chain, kind.ChainPosition, false);
    if (others.empty()) return {};
    return board.GetMetaCellNear(Globals::RandomElement(others),
                                 {.width = WidthOf(*m_item),
                                  .height = HeightOf(*m_item),
                                  .adjacency = CellAdjacencySearchTypeID::PreferAdjacent,
                                  .allowOverlapOfCenter = false});
}

MetaCell CarryAction::PlaceNear(engine::Vec2 place) const {
    return Board::Instance()->GetMetaCellNear(place,
                                              {.width = WidthOf(*m_item), .height = HeightOf(*m_item)});
}

// --- Putting it down ---

void CarryAction::Drop(const MetaCell& place, bool forced) {
    // m_item is emptied first. Should SetToIdle lead to Stop, TryForceDrop finds nothing to drop,
    // and the item isn't put down twice.
    DrawnObject& item = *std::exchange(m_item, nullptr);
    item.BeDroppedFromCarry(place);
    // Not when another action has already taken over, which must not be ended here.
    if (m_being.CurrentAction() == this) m_being.SetToIdle();
    if (!forced) {
        BeingClips::PlayOnce(m_being, "Dragon_Drop");
        if (auto* facing = m_being.FlipController()) facing->LookTowards(place.Center().x);
    }
    m_being.JustDroppedCarryItem(item, forced); // may begin to work on it
}

// True means that the being's head is free, also when it carried nothing. On false it still has
// the item.
bool CarryAction::TryForceDrop() {
    if (!m_item) return true;
    if (Board::Instance()->BoardTooFullFor(*m_item->Definition)) return TryDropIntoLootOrb();
    const MetaCell place = PlaceNear(m_being.Position2D());
    if (place) Drop(place, true);
    return bool(place);
}

bool CarryAction::TryDropIntoLootOrb() {
    m_item->MainInitialization(); // it may have been made in this frame
    m_item->YouAreGoingToBeDroppedIntoLootOrbFromCarry();
    if (!LootOrb::CreateFromInstance(*m_item, true)) {
        // Takes back the line that released the item, so that a failed try leaves it carried as
        // before.
        m_item->YouAreBeingCarried(m_being);
        return false;
    }
    // The orb was made from the item, so the item itself has to go, or there would be two.
    std::exchange(m_item, nullptr)->DestroyDrawnObject(DeathReasonID::None);
    return true;
}

bool CarryAction::TryInterrupt(bool allowForceDropOfItem) {
    // Without leave to drop the item, the being keeps it and can't be interrupted.
    return allowForceDropOfItem && TryForceDrop();
}

void CarryAction::Stop() {
    // The last resort after a place nearby and an orb. Both return false only while m_item is
    // still held, so it can be used here. It is released again because the failed orb had put it
    // back into the carried state.
    if (!TryForceDrop() && !TryDropIntoLootOrb()) {
        m_item->YouAreGoingToBeDroppedIntoLootOrbFromCarry();
        m_item->SwoopToFreeMetaCell();
    }
}

} // namespace game
