#pragma once

#include <string>

namespace game {

// Emoji travel and show as sprites, so that everybody sees the same ones.
class EmojiConverter {
public:
    static bool ContainsEmoji(const std::string& text);
    static std::string ReplaceEmojis(const std::string& text); // by "<sprite name=e16_3>"
    // What a player wrote, for a label with marks: the sprites of emoji that there are, and no other mark.
    static std::string ForDisplay(const std::string& text);
};

} // namespace game
