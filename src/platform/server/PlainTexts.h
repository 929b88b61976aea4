#pragma once

#include "engine/base/Text.h"

#include <algorithm>

namespace platform {

// Letters that aren't seen, but break lines, turn the direction, or make two names look the same.
inline bool IsInvisible(char32_t letter) {
    return letter < ' ' || (letter >= 0x7F && letter < 0xA0) || (letter >= 0x200B && letter <= 0x200F) ||
           (letter >= 0x2028 && letter <= 0x202E) || (letter >= 0x2060 && letter <= 0x206F) ||
           letter == 0xFEFF;
}
inline bool IsPlainText(const std::string& text) {
    const std::u32string letters = engine::ToCodePoints(text);
    return std::none_of(letters.begin(), letters.end(), IsInvisible);
}
inline std::string MakePlain(const std::string& text) {
    std::u32string letters = engine::ToCodePoints(text);
    std::erase_if(letters, IsInvisible);
    return engine::FromCodePoints(letters);
}

} // namespace platform
