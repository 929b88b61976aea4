#include "board/behaviours/Component_Constructible.h"

#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_Constructible)

} // namespace game
