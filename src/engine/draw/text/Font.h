#pragma once

#include "engine/base/Math.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Texture;

// A family of typefaces. Letters that it lacks come from the system's fonts. Sizes are given in em: 1 is the
// font's size. Measuring needs no graphics driver.
class Font {
public:
    // Every font file below the folder, by the family's name. The first family found is the default. Files
    // are asked in the order of their names. Those whose names begin with 3 or more hold only letters from
    // U+2000 on and belong to the default; they are opened when such a letter is first looked for.
    static void AddFolder(const std::filesystem::path& folder);
    // Files with this code in their names, "3-ja-500", are asked first: languages draw shared letters
    // differently.
    static void PreferLanguage(const std::string& code);
    static Font& Named(std::string_view family); // the default for an empty or unknown name

    struct Glyph {
        Texture* texture = nullptr; // null for blanks
        Rect uv;
        Rect area; // in em, from the pen's place on the base line
    };

    float Ascent() const;
    float Descent() const; // below the base line, positive
    float LineHeight() const;
    float Advance(char32_t letter, int weight);
    float Kerning(char32_t left, char32_t right, int weight);

    // The letter's picture for a size in pixels; the outline, in em, makes it thicker all around.
    const Glyph& GetGlyph(char32_t letter, int weight, int pixelSize, float outline = 0);

    ~Font();

private:
    struct Data;
    explicit Font(std::unique_ptr<Data> data);
    std::unique_ptr<Data> m_data;
};

} // namespace engine
