#include "levels/Component_FogArea.h"

#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_FogArea)

} // namespace game
