#include "levels/Component_KeyObject.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "levels/Component_KeyIndicator.h"

namespace game {

REGISTER_COMPONENT(Component_KeyObject)

void Component_KeyObject::MakeDead() {
    PENDING("the looks of a keyhole's silhouette");
}
void Component_KeyObject::MakeAlive() {}
void Component_KeyObject::ValidUnlockPending() {}
void Component_KeyObject::ValidUnlockPending_Ended() {}

} // namespace game
