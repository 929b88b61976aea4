/*
 * Flips whether the linked object is active; without one, nothing happens.
 */
#include "ui/widgets/Opener.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Opener)

void Opener::Toggle() {
    if (opened) opened->SetActive(!opened->IsActive());
}

} // namespace game
