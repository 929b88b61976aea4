/*
 * Finds the part from which a being shoots by searching the children of the being's object, so
 * callers can look it up at each use and needn't keep a pointer.
 */
#include "beings/Component_ProjectileLauncher.h"

#include "beings/Being.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_ProjectileLauncher)

Component_ProjectileLauncher* Component_ProjectileLauncher::Of(const Being& being) {
    return being.Owner()->GetInChildren<Component_ProjectileLauncher>();
}

void Component_ProjectileLauncher::StartShootingAt(DrawnObject&) {
    PENDING("beings aim, but nothing flies yet");
}
void Component_ProjectileLauncher::StopShooting() {}

} // namespace game
