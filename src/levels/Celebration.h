#pragma once

#include "ui/popups/ModalDialogDefinition.h"

#include <string>

namespace game {

// A banner over the board that says what has just opened. It waits until the player is free to look, one
// after the other, and is dropped when he leaves. The action follows it.
void Celebrate(const std::string& term, Action then = {});

} // namespace game
