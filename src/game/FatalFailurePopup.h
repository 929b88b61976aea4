#pragma once

#include "ui/popups/ModalDialogDefinition.h"

#include <string>

namespace game {

// Why the game can't go on, and the way out. Saves that can't be opened are no dead end when there is a copy.
ModalDialogDefinitionPtr FatalFailurePopup(const std::string& title, const std::string& body);

} // namespace game
