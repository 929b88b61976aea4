/*
 * Finds a face for each letter, measures it and draws it as a small white picture on shared
 * textures. Fonts come from folders through FreeType, and fontconfig supplies system fonts for
 * letters they lack. Measures are in em, independent of the pixel size, while glyphs are drawn and
 * kept for each pixel size and outline. FaceFor is the centre: advances, kerning, line measures
 * and glyphs all ask it, and it remembers its choice until PreferLanguage changes the language.
 */
#include "engine/draw/text/Font.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/draw/gpu/Texture.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include <tuple>
#include <unordered_map>

namespace engine {
namespace {

FT_Library FreeType() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw InvalidOperation("FreeType doesn't start");
        return made;
    }();
    return library;
}

struct Face {
    FT_Face face = nullptr;
    int weight = 400;

    static std::unique_ptr<Face> Open(const std::string& file, int index = 0) {
        FT_Face face = nullptr;
        if (FT_New_Face(FreeType(), file.c_str(), index, &face)) return nullptr;
        // The OS/2 table states the weight as a number; without it, the style flag can only tell
        // bold from regular.
        const auto* os2 = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
        const int weight = os2 && os2->usWeightClass                ? os2->usWeightClass
                           : face->style_flags & FT_STYLE_FLAG_BOLD ? 700
                                                                    : 400;
        return std::make_unique<Face>(Face{face, weight});
    }
    // Font units to em: 1024 units in a face with 2048 to the em are 0.5.
    float ToEm(FT_Pos units) const { return float(units) / float(face->units_per_EM); }
};

// The system's best scalable font that has the letter; null when none has.
Face* SystemFaceWith(char32_t letter, int weight) {
    // Keeps faces open under path and index, since one file can hold several faces. Callers get
    // plain pointers that stay valid as the map grows.
    static std::unordered_map<std::string, std::unique_ptr<Face>> opened;
    FcPattern* wish = FcNameParse(reinterpret_cast<const FcChar8*>("sans-serif"));
    FcCharSet* letters = FcCharSetCreate();
    FcCharSetAddChar(letters, letter);
    FcPatternAddCharSet(wish, FC_CHARSET, letters);
    FcPatternAddBool(wish, FC_SCALABLE, FcTrue);
    // Fontconfig counts weights on a scale of its own, where 400 is 80 and 700 is 200.
    FcPatternAddInteger(wish, FC_WEIGHT, FcWeightFromOpenType(weight));
    FcConfigSubstitute(nullptr, wish, FcMatchPattern);
    FcDefaultSubstitute(wish);
    FcResult result;
    FcPattern* match = FcFontMatch(nullptr, wish, &result);

    Face* found = nullptr;
    FcChar8* file = nullptr;
    int index = 0;
    if (match && FcPatternGetString(match, FC_FILE, 0, &file) == FcResultMatch) {
        FcPatternGetInteger(match, FC_INDEX, 0, &index);
        // The file name belongs to the match, so it is copied before the match is destroyed.
        const std::string path(reinterpret_cast<const char*>(file));
        auto& face = opened[path + "#" + std::to_string(index)];
        if (!face) face = Face::Open(path, index);
        // Fontconfig returns the nearest font even when it lacks the letter, so the face itself
        // has the last word.
        if (face && FT_Get_Char_Index(face->face, letter)) found = face.get();
    }
    if (match) FcPatternDestroy(match);
    FcCharSetDestroy(letters);
    FcPatternDestroy(wish);
    return found;
}

// Places small pictures side by side in rows on textures.
class GlyphPages {
public:
    static constexpr int k_size = 512; // a few words need no more

    static GlyphPages& Shared() {
        static GlyphPages pages;
        return pages;
    }

    std::pair<Texture*, Rect> Add(const Image& picture) {
        // Letters stand apart, so that none bleeds into another.
        const int width = picture.Width() + 1, height = picture.Height() + 1;
        // The largest picture has 510 pixels a side: with its gap it takes 511, and 1 + 511 just
        // fits into 512. Larger ones get a null texture.
        if (std::max(width, height) >= k_size) return {}; // a few ornaments are as long as a sentence
        // The row is full: the next begins below the tallest picture of this one.
        if (m_x + width > k_size) {
            m_x = 1;
            m_y += m_rowHeight;
            m_rowHeight = 0;
        }
        // Only the last page is filled further. Pages are held by pointer, so the Texture* in
        // older glyphs stays good when the list grows.
        if (m_pages.empty() || m_y + height > k_size) {
            // Plain, because each new letter changes a few rows; a Smooth page would be uploaded
            // whole, with all its smaller copies.
            m_pages.push_back(std::make_unique<Texture>(Image(k_size, k_size), Texture::Wrap::Clamp,
                                                        Texture::Detail::Plain));
            m_x = m_y = 1;
            m_rowHeight = 0;
        }
        Texture* page = m_pages.back().get();
        page->Update(m_x, m_y, picture);
        const Rect uv{float(m_x) / k_size, float(m_y) / k_size, float(picture.Width()) / k_size,
                      float(picture.Height()) / k_size};
        // A picture 30 wide placed at x = 1 covers columns 1 to 30, column 31 stays clear, and the
        // next starts at 32.
        m_x += width;
        m_rowHeight = std::max(m_rowHeight, height);
        return {page, uv};
    }

private:
    std::vector<std::unique_ptr<Texture>> m_pages;
    int m_x = 0, m_y = 0, m_rowHeight = 0;
};

// Holds the face, not the wanted weight, so weights that end at the same face share their
// pictures. The outline is a whole number of 1/64 pixels, which keeps tiny float differences from
// making new entries.
struct GlyphKey {
    char32_t letter;
    const Face* face;
    bool isBolder;
    int pixelSize, outline;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphKeyHash {
    std::size_t operator()(const GlyphKey& key) const {
        std::size_t hash = std::hash<const void*>()(key.face) + key.isBolder;
        for (const std::size_t part :
             {std::size_t(key.letter), std::size_t(key.pixelSize), std::size_t(key.outline)})
            hash = hash * 1009 + part;
        return hash;
    }
};

// A file of a family: "3-ja-500" holds Japanese letters of weight 500.
struct FontFile {
    std::filesystem::path path;
    std::unique_ptr<Face> face; // null until it is needed
    bool isUnreadable = false;

    std::string Letters() const { // "3-ja"
        const std::string name = path.stem().string();
        // A name without a hyphen is kept whole, as rfind then gives npos.
        return name.substr(0, name.rfind('-'));
    }
    bool IsFor(const std::string& language) const {
        return !language.empty() && Letters().ends_with("-" + language);
    }
    // True for names that begin with a digit from 3 to 9 and a hyphen. Such files aren't opened
    // just to learn their family, but wait until a letter calls for them.
    static bool OpensLate(const std::filesystem::path& path) {
        const std::string name = path.stem().string();
        return name.size() > 1 && name[0] >= '3' && name[0] <= '9' && name[1] == '-';
    }
    Face* Opened() {
        // A file that fails is tried and logged once; after that it just yields null.
        if (!face && !isUnreadable) {
            face = Face::Open(path.string());
            isUnreadable = !face;
            if (isUnreadable) Log::Error("Can't read the font " + path.string());
        }
        return face.get();
    }
};

// Shared by all families; empty means no preference.
std::string s_fontLanguage;

} // namespace

// The faces belong to files or to the system's list, and faceOf merely points to them. They live
// on the heap, so those pointers survive when the vector of files grows.
struct Font::Data {
    std::vector<FontFile> files;
    std::unordered_map<std::uint64_t, Face*> faceOf; // letter and weight
    std::unordered_map<std::uint64_t, float> advances;
    std::unordered_map<GlyphKey, Glyph, GlyphKeyHash> glyphs;

    // The weight fills the upper 32 bits and the letter the lower, so no two pairs collide.
    static std::uint64_t Key(char32_t letter, int weight) { return std::uint64_t(weight) << 32 | letter; }

    // The first letters that have it, in the nearest weight.
    Face* OwnFaceWith(char32_t letter, int weight, const std::string& language) {
        constexpr char32_t firstOfLateFiles = 0x2000;
        Face* best = nullptr;
        std::string letters;
        for (FontFile& file : files) {
            if (!language.empty() && !file.IsFor(language)) continue;
            // Files with the same letters must stand next to each other, as AddFolder's sorting
            // puts them. Once a group has the letter, later groups aren't tried, even if their
            // weight is nearer.
            if (best && file.Letters() != letters) break;
            // Text in Latin, Greek or Cyrillic letters therefore doesn't open the late files.
            if (letter < firstOfLateFiles && FontFile::OpensLate(file.path)) continue;
            Face* face = file.Opened();
            if (!face || !FT_Get_Char_Index(face->face, letter)) continue;
            letters = file.Letters();
            // With weights 400 and 700, a wish for 600 takes 700 (100 away against 200). At 550
            // both are 150 away and the earlier file stays.
            if (!best || std::abs(face->weight - weight) < std::abs(best->weight - weight)) best = face;
        }
        return best;
    }

    // The language's own letters, then the family's, then the system's; else the family shows its box for a
    // missing letter.
    Face& FaceFor(char32_t letter, int weight) {
        const auto [place, isNew] = faceOf.try_emplace(Key(letter, weight), nullptr);
        if (!isNew) return *place->second;
        Face* best = s_fontLanguage.empty() ? nullptr : OwnFaceWith(letter, weight, s_fontLanguage);
        if (!best) best = OwnFaceWith(letter, weight, {});
        if (!best) best = SystemFaceWith(letter, weight);
        // For a letter that the face lacks, FreeType gives glyph 0, which is the box.
        if (!best) best = files.empty() ? SystemFaceWith('A', weight) : files.front().Opened();
        if (!best) throw InvalidOperation("There is no font on this system");
        return *(place->second = best);
    }
    // Line measures come from this one face, so lines keep their height whatever weights and
    // letters they hold.
    Face& MainFace() { return FaceFor('A', 400); }
};

Font::Font(std::unique_ptr<Data> data) : m_data(std::move(data)) {}
Font::~Font() = default;

namespace {

struct Families {
    // In the order of adding. The first family stands in for unknown names and receives the late
    // files.
    std::vector<std::pair<std::string, std::unique_ptr<Font>>> list;
    Font* Find(std::string_view name) {
        for (const auto& [family, font] : list)
            if (family == name) return font.get();
        return nullptr;
    }
};
Families& Known() {
    static Families families;
    return families;
}

} // namespace

void Font::AddFolder(const std::filesystem::path& folder) {
    std::error_code missing;
    std::vector<std::filesystem::path> files;
    // With the error code, a folder that doesn't exist gives an empty list instead of an
    // exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, missing)) {
        const std::string kind = entry.path().extension();
        if (kind == ".ttf" || kind == ".otf" || kind == ".woff" || kind == ".woff2")
            files.push_back(entry.path());
    }
    // Folders list their files in no fixed order. Sorting makes the choice of faces repeatable,
    // and within a folder it puts files with low numbers first and keeps weights of the same
    // letters together.
    std::sort(files.begin(), files.end());
    for (const auto& path : files) {
        FontFile file{.path = path, .face = nullptr};
        // Joins the first family without being opened, whatever family its file names. If there is
        // no family yet, it has to be opened to start one.
        if (FontFile::OpensLate(path) && !Known().list.empty()) {
            Known().list.front().second->m_data->files.push_back(std::move(file));
            continue;
        }
        const Face* face = file.Opened();
        if (!face) continue;
        const std::string family = face->face->family_name ? face->face->family_name : path.stem().string();
        Font* font = Known().Find(family);
        if (!font) {
            Known().list.emplace_back(family, new Font(std::make_unique<Data>()));
            font = Known().list.back().second.get();
        }
        font->m_data->files.push_back(std::move(file));
    }
}

void Font::PreferLanguage(const std::string& code) {
    // Does nothing when the language stays the same, so the remembered faces aren't lost. Glyphs
    // are kept in either case, since their key names the face.
    if (std::exchange(s_fontLanguage, code) == code) return;
    for (const auto& [family, font] : Known().list) {
        font->m_data->faceOf.clear();
        font->m_data->advances.clear();
    }
}

Font& Font::Named(std::string_view family) {
    if (Font* found = Known().Find(family)) return *found;
    if (!Known().list.empty()) return *Known().list.front().second;
    static Font system(std::make_unique<Data>()); // every letter from the system
    return system;
}

float Font::Ascent() const {
    const Face& face = m_data->MainFace();
    return face.ToEm(face.face->ascender);
}
float Font::Descent() const {
    const Face& face = m_data->MainFace();
    // FreeType counts the descender upwards, so it is usually negative: -512 of 2048 units becomes
    // 0.25 em below the baseline.
    return -face.ToEm(face.face->descender);
}
float Font::LineHeight() const {
    const Face& face = m_data->MainFace();
    return face.ToEm(face.face->height);
}

float Font::Advance(char32_t letter, int weight) {
    const auto [place, isNew] = m_data->advances.try_emplace(Data::Key(letter, weight), 0.f);
    if (isNew) {
        const Face& face = m_data->FaceFor(letter, weight);
        // Unscaled loading gives font units, whatever pixel size GetGlyph has last set on this
        // face. A letter that doesn't load keeps the width 0.
        if (!FT_Load_Glyph(face.face, FT_Get_Char_Index(face.face, letter), FT_LOAD_NO_SCALE))
            place->second = face.ToEm(face.face->glyph->metrics.horiAdvance);
    }
    return place->second;
}

float Font::Kerning(char32_t left, char32_t right, int weight) {
    if (left == U' ') return 0; // our typeface pulls "Coin Vault" together to one word
    const Face& face = m_data->FaceFor(left, weight);
    // Kerning pairs glyph numbers of one face, so letters from two faces get none.
    if (!FT_HAS_KERNING(face.face) || &face != &m_data->FaceFor(right, weight)) return 0;
    FT_Vector kerning{};
    FT_Get_Kerning(face.face, FT_Get_Char_Index(face.face, left), FT_Get_Char_Index(face.face, right),
                   FT_KERNING_UNSCALED, &kerning);
    return face.ToEm(kerning.x);
}

// Replaces the shape by its outer border, filled: the letter grown by the width, given in 1/64
// pixels, and not a ring around it. The old shape is freed by the call.
static void DrawBorder(FT_Glyph& shape, int width) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(FreeType(), &stroker);
    FT_Stroker_Set(stroker, width, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&shape, stroker, false, true);
    FT_Stroker_Done(stroker);
}

// White, with a clear margin of a pixel, so that the edge stays soft when it doesn't fall on whole pixels.
static Image PictureOf(const FT_Bitmap& bitmap) {
    // The colour is white throughout and only alpha carries the letter, so the vertex colour can
    // tint it. Rows of the bitmap are pitch bytes apart, which can be more than its width.
    Image picture(int(bitmap.width) + 2, int(bitmap.rows) + 2, {1, 1, 1, 0});
    for (int y = 0; y < int(bitmap.rows); ++y)
        for (int x = 0; x < int(bitmap.width); ++x)
            picture.At(x + 1, y + 1)[3] = bitmap.buffer[y * bitmap.pitch + x];
    return picture;
}

const Font::Glyph& Font::GetGlyph(char32_t letter, int weight, int pixelSize, float outline) {
    constexpr int titles = 600;
    constexpr float bolder = 0.03f; // em, where only a lighter face has the letter
    // An outline of 0.05 em at 40 pixels is 2 pixels, or 128.
    const int border = int(std::lround(outline * float(pixelSize) * 64)); // in FreeType's 1/64 pixels
    const Face& face = m_data->FaceFor(letter, weight);
    // Thickens the letter artificially when a title weight is wanted but the face found is lighter
    // than 600.
    const bool isBolder = weight >= titles && face.weight < titles;
    const auto [place, isNew] = m_data->glyphs.try_emplace({letter, &face, isBolder, pixelSize, border});
    Glyph& glyph = place->second; // stays empty for blanks, and for what can't be drawn
    // This also returns empty entries, so a letter that failed isn't tried at every call.
    if (!isNew) return glyph;

    // The size is a state of the shared face, so it must be set before each load.
    FT_Set_Pixel_Sizes(face.face, 0, FT_UInt(pixelSize));
    // Without NO_BITMAP a face could deliver a ready-made bitmap, which can be neither thickened
    // nor outlined.
    if (FT_Load_Glyph(face.face, FT_Get_Char_Index(face.face, letter),
                      FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
        return glyph;
    // At 40 pixels this is 76/64, about 1.2 pixels. Advance doesn't know of it, so the spacing
    // stays that of the lighter face.
    if (isBolder && face.face->glyph->format == FT_GLYPH_FORMAT_OUTLINE)
        FT_Outline_Embolden(&face.face->glyph->outline, FT_Pos(bolder * float(pixelSize) * 64));
    FT_Glyph shape = nullptr;
    // Copies the shape out of the face's single slot, so it can be changed and freed apart from
    // it.
    if (FT_Get_Glyph(face.face->glyph, &shape)) return glyph;
    if (border > 0) DrawBorder(shape, border);
    // On success the bitmap takes the shape's place and the old one is freed; on failure the shape
    // stays an outline, so drawn may be read only when isDrawn holds.
    const bool isDrawn = !FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true);
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
    if (isDrawn && drawn->bitmap.width > 0 && drawn->bitmap.rows > 0) {
        const Image picture = PictureOf(drawn->bitmap);
        std::tie(glyph.texture, glyph.uv) = GlyphPages::Shared().Add(picture);
        const float em = 1 / float(pixelSize);
        // The lower left corner and size in em, from the pen position on the baseline, with the
        // clear margin included. A 20 x 30 bitmap with left 2 and top 30 at 40 pixels gives a 22 x
        // 32 picture: x = 1/40, y = (30 + 1 - 32)/40 = -1/40, width 0.55, height 0.8.
        glyph.area = {float(drawn->left - 1) * em, float(drawn->top + 1 - picture.Height()) * em,
                      float(picture.Width()) * em, float(picture.Height()) * em};
    }
    FT_Done_Glyph(shape);
    return glyph;
}

} // namespace engine
