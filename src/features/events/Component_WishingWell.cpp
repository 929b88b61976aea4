/*
 * Registers the well as a component and turns down whatever is offered through TakesObjects,
 * leaving the object untouched.
 */
#include "features/events/Component_WishingWell.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_WishingWell)

bool Component_WishingWell::CanThrowItemIntoWishingWell(const DrawnObject&) const {
    PENDING("wishing wells take nothing");
    return false;
}
bool Component_WishingWell::TryThrowItemIntoWishingWell(DrawnObject&) {
    return false;
}

} // namespace game
