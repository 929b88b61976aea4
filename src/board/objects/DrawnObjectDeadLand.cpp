// Dead land on board objects: it coats them, and they can't be used until it heals.

#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardEvents.h"
#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/HCUtils.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/Flasher.h"

namespace game {

// 0: it stands on living land, or on none.
static int DeadLevelBelow(const DrawnObject& object) {
    if (object.RequiresCellPlacement())
        return object.m_metaCell ? object.m_metaCell.GetAverageDeathLevel() : 0;
    const Cell* cell = Board::Instance()->GetCell(object.Position2D());
    return cell && cell->Dead() ? cell->DeathComponent()->GetDeadLevel().Level : 0;
}

void DrawnObject::TryAddDeathComponents() {
    if (Definition->ImmuneToDeathComponent || Dead()) return;
    const int level = DeadLevelBelow(*this);
    if (level == 0) return;
    DeathComponent = Owner()->Add<Component_FilledWithDeath>();
    DeathComponent->FakeDeath(level, m_root); // it heals with the land
    OnDeathComponentAdded(this, DeathComponent.Get());
    BoardObjects::Here().CoveredByDeadLand(*this);
}

void DrawnObject::TryRemoveDeathComponents() {
    if (!Dead() || OnAnyDeadCell()) return;
    DeathComponent->RemoveAllDeathComponents();
    DeathComponent = nullptr;
    OnDeathComponentRemoved(this);
    Flasher::FlashWhite(m_root);
    BoardObjects::Here().FreedFromDeadLand(*this);
    TryAddTapArrow(false);
    if (HCUtils::IsGemLockedChest(*this))
        VGAnalyticsHelper::SendChestEvent("get", Game::CurrentLevel()->ID, *this);
    OnBecomeAlive(this);
}

bool DrawnObject::OnAnyDeadCell() const {
    return m_metaCell && m_metaCell.HasAnyDeadCells();
}

void DrawnObject::NeighborCellJustRevived(Cell&) {
    if (Definition->Event_AdjacentTileRestored) Definition->Event_AdjacentTileRestored(this);
}

} // namespace game
