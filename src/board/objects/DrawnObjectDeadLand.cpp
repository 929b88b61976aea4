// Dead land on board objects: it coats them, and they can't be used until it heals.

#include "beings/Component_FilledWithDeath.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Pending.h"

namespace game {

void DrawnObject::TryAddDeathComponents() {
    PENDING("the dead look of objects on dead land");
}
void DrawnObject::TryRemoveDeathComponents() {}
void DrawnObject::NeighborCellJustRevived(Cell&) {}

} // namespace game
