#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Text with marks:
//
//   <color=#rrggbb> <b> <i> <u> <s> <size=24> <size=80%> <mark=#rrggbbaa> <link=id> <indent=20>, each ended
//   by </...>; <sprite name=gem>; <br>; <noparse>; and the older [rrggbb] ... [-], [b], [i], [u], [s], [c]
//
// What looks like a mark but isn't one stays text.
namespace engine::RichText {

struct Look {
    std::optional<Color> color;
    std::optional<Color> mark; // behind the text
    float size = 0;            // 0: the text's own
    float sizeFactor = 1;
    float indent = 0;
    bool bold = false, italic = false, underline = false, strike = false;
    int link = -1; // index in Parsed::links
    bool operator==(const Look&) const = default;
};

struct Run {
    std::string text;
    std::string sprite; // instead of text
    Look look;
};

struct Parsed {
    std::vector<Run> runs;
    std::vector<std::string> links; // their ids
};

Parsed Parse(std::string_view text);

// Without its marks.
std::string Strip(std::string_view text);
// Makes a text of unknown origin harmless: none of it acts as a mark.
std::string Escape(std::string_view text);

} // namespace engine::RichText
