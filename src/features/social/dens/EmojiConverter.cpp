/*
 * Turns emoji into sprite tags, and lets only such tags through as marks when a player's text is
 * shown. The functions share one list of emoji, loaded from a data asset on first use:
 * ReplaceEmojis writes a tag from an emoji's index, and ForDisplay checks the index it reads
 * against the same list. Both must use the same k_emojiBegins, or replaced emoji would show as
 * escaped text.
 */
#include "features/social/dens/EmojiConverter.h"

#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/content/DataAsset.h"
#include "engine/draw/text/RichText.h"

namespace game {

struct EmojiDefinition {
    struct EmojiChar {
        int index = 0;
        std::string unicode;
        FIELDS(EmojiChar, index, unicode)
    };
    int SpriteSheetWidth = 0, SpriteSheetHeight = 0;
    std::vector<EmojiChar> emojis;
    FIELDS(EmojiDefinition, SpriteSheetWidth, SpriteSheetHeight, emojis)

    static const std::vector<EmojiChar>& All() {
        static const auto definition = engine::LoadDataAsset<EmojiDefinition>("Dens/EmojiDefinition");
        if (!definition) throw engine::KeyNotFound("there are no emoji");
        return definition->emojis;
    }
};

static constexpr std::string_view k_emojiBegins = "<sprite name=e16_";

bool EmojiConverter::ContainsEmoji(const std::string& text) {
    if (text.empty()) return false;
    return std::ranges::any_of(EmojiDefinition::All(), [&](const auto& emoji) {
        return text.find(emoji.unicode) != std::string::npos;
    });
}

std::string EmojiConverter::ReplaceEmojis(const std::string& text) {
    if (text.empty()) return text;
    std::string replaced = text;
    // Goes in the list's order, so an emoji whose characters also begin a longer one must stand
    // after it, or it would break the longer one up.
    for (const auto& emoji : EmojiDefinition::All())
        replaced = engine::ReplaceAll(std::move(replaced), emoji.unicode,
                                      std::string(k_emojiBegins) + std::to_string(emoji.index) + ">");
    return replaced;
}

std::string EmojiConverter::ForDisplay(const std::string& text) {
    std::string shown;
    std::string_view rest = text;
    while (true) {
        const std::size_t begin = rest.find(k_emojiBegins);
        shown += engine::RichText::Escape(rest.substr(0, begin));
        if (begin == std::string_view::npos) return shown;
        rest.remove_prefix(begin);
        const std::size_t end = rest.find('>');
        const auto index =
            end == std::string_view::npos
                ? std::nullopt
                : engine::ParseNumber<int>(rest.substr(k_emojiBegins.size(), end - k_emojiBegins.size()));
        const bool isKnown = index && std::ranges::any_of(EmojiDefinition::All(), [&](const auto& emoji) {
                                 return emoji.index == *index;
                             });
        // A known tag passes whole. Otherwise only its '<' is escaped and the search goes on right
        // behind it, so a good tag inside a broken one is still found, and the rest gets shorter
        // in each round, which ends the loop.
        const std::size_t length = isKnown ? end + 1 : 1;
        shown +=
            isKnown ? std::string(rest.substr(0, length)) : engine::RichText::Escape(rest.substr(0, length));
        rest.remove_prefix(length);
    }
}

} // namespace game
