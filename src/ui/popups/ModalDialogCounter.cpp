/*
 * Registers the component; the counting itself stands inline in the class.
 */
#include "ui/popups/ModalDialogCounter.h"

#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(ModalDialogCounter)

} // namespace game
