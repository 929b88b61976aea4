/*
 * Finds sprites by name in one shared library that atlases and Add fill. AddFolder only notes a
 * folder; the next Find reads it. Get gives a placeholder, one for each name, when a sprite isn't
 * there, and a later Add overwrites that same object, so pointers handed out earlier show the new
 * art.
 */
#include "engine/draw/SpriteLibrary.h"

#include "engine/base/ColorText.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"

#include <fstream>
#include <unordered_map>

namespace engine::SpriteLibrary {
namespace {

struct Library {
    std::unordered_map<std::string, SpritePtr> sprites;
    // Entries stay after their sprite has come, so that adding the name again updates the old
    // holders too.
    std::unordered_map<std::string, std::shared_ptr<Sprite>> placeholders;
    std::function<bool(const std::string&)> lateSource;
    std::vector<std::filesystem::path> unread; // folders
};
Library& Shared() {
    static Library library;
    return library;
}

void ReadAtlas(const std::filesystem::path& file) {
    const auto json = nlohmann::json::parse(std::ifstream(file));
    const TexturePtr texture = Texture::FromFile(std::filesystem::path(file).replace_extension(".png"));
    for (const auto& [name, entry] : json.at("sprites").items()) {
        auto sprite = std::make_shared<Sprite>();
        sprite->name = name;
        sprite->texture = texture;
        const float height = entry.at("h");
        // The atlas counts y from the top, the sprite from the bottom: in a texture 256 high, y 2
        // and h 120 give 256 - 2 - 120 = 134.
        sprite->rect = {entry.at("x"), float(texture->Height()) - float(entry.at("y")) - height,
                        entry.at("w"), height};
        if (const auto pivot = entry.find("pivot"); pivot != entry.end())
            sprite->pivot = {pivot->at(0), pivot->at(1)};
        sprite->pixelsPerUnit = entry.value("ppu", sprite->pixelsPerUnit);
        if (const auto border = entry.find("border"); border != entry.end())
            sprite->border = {border->at(0), border->at(1), border->at(2), border->at(3)};
        // A colour that can't be parsed becomes the default one instead of failing the atlas.
        for (const auto& color : entry.value("colors", std::vector<std::string>()))
            sprite->colors.push_back(ParseColor(color).value_or(Color{}));
        sprite->shape = entry.value("shape", "");
        Add(std::move(sprite));
    }
}

void ReadFolder(const std::filesystem::path& folder) {
    std::error_code missing;
    // With the error code, a folder that isn't there gives an empty walk, not an exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, missing)) {
        if (entry.path().extension() != ".json") continue;
        // A broken atlas is logged and the others still load. What it added before the error
        // stays.
        try {
            ReadAtlas(entry.path());
        } catch (const std::exception& error) {
            Log::Error(entry.path().string() + ": " + error.what());
        }
    }
}

// Stripes that nobody takes for art.
TexturePtr PlaceholderTexture() {
    static const TexturePtr texture = [] {
        Image stripes(64, 64);
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 64; ++x) {
                // Diagonal bands, 8 pixels wide: sums of x and y from 0 to 7 are light, 8 to 15
                // dark.
                const bool light = (x + y) / 8 % 2 == 0;
                const std::uint8_t pixel[] = {255, std::uint8_t(light ? 210 : 40),
                                              std::uint8_t(light ? 240 : 160), 255};
                std::memcpy(stripes.At(x, y), pixel, 4);
            }
        return std::make_shared<Texture>(std::move(stripes));
    }();
    return texture;
}

TexturePtr UnseenTexture() {
    static const TexturePtr texture = std::make_shared<Texture>(Image(1, 1));
    return texture;
}

} // namespace

void SetLateSource(std::function<bool(const std::string&)> source) {
    Shared().lateSource = std::move(source);
}

void AddFolder(const std::filesystem::path& folder) {
    Shared().unread.push_back(folder);
}

void Add(SpritePtr sprite) {
    std::string name = sprite->name;
    const auto waiting = Shared().placeholders.find(name);
    // Fills the object that earlier callers of Get hold. Later calls get the new sprite itself,
    // with the same content.
    if (waiting != Shared().placeholders.end()) *waiting->second = *sprite;
    Shared().sprites.insert_or_assign(std::move(name), std::move(sprite));
}

SpritePtr Find(std::string_view name) {
    Library& library = Shared();
    // The list is emptied before reading, so each noted folder is read once, and a folder noted
    // meanwhile doesn't disturb the loop.
    for (const auto& folder : std::exchange(library.unread, {})) ReadFolder(folder);
    const auto found = library.sprites.find(std::string(name));
    return found == library.sprites.end() ? nullptr : found->second;
}

SpritePtr Get(std::string_view name) {
    if (name.empty()) return nullptr;
    if (SpritePtr found = Find(name)) return found;

    // The entry is null only the first time, which limits the question to the late source and the
    // warning to one for each name. The reference stays valid even if the source adds further
    // names to the map.
    std::shared_ptr<Sprite>& placeholder = Shared().placeholders[std::string(name)];
    if (!placeholder) {
        // Must exist before the source is asked: a source that calls Add right away then finds it
        // and fills it.
        placeholder = std::make_shared<Sprite>(*Sprite::From(UnseenTexture()));
        const bool willCome = Shared().lateSource && Shared().lateSource(std::string(name));
        if (const SpritePtr cameAtOnce = willCome ? Find(name) : nullptr) return cameAtOnce;
        if (!willCome) {
            Log::Warning("There is no sprite \"" + std::string(name) + "\"");
            *placeholder = *Sprite::From(PlaceholderTexture(), 64);
        }
        placeholder->name = name;
    }
    return placeholder;
}

} // namespace engine::SpriteLibrary
