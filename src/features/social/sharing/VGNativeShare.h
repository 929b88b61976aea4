#pragma once

#include "framework/infra/Clipboard.h"

namespace game::VGNativeShare {

// Hands the text to the player, who sends it to whom he likes: a computer's place for that is the clipboard.
inline bool Share(const std::string& text) {
    return Clipboard::SetText(text);
}

} // namespace game::VGNativeShare
