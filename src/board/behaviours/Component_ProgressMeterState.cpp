#include "board/behaviours/Component_ProgressMeterState.h"

#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_ProgressMeterState)
REGISTER_COMPONENT(Component_SpellButtonData)

void Component_ProgressMeterState::SetData(const std::any& value) {
    if (ActiveMarker) ActiveMarker->SetActive(std::any_cast<bool>(value));
}

} // namespace game
