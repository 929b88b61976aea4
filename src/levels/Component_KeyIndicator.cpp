#include "levels/Component_KeyIndicator.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_KeyIndicator)

void Component_KeyIndicator::ShowDeadInfoPopup() {
    PENDING("a keyhole on dead land doesn't say why it takes no key");
}

} // namespace game
