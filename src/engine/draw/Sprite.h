#pragma once

#include "engine/draw/gpu/Texture.h"

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace engine {

// A part of a texture, and how it stands in the world.
struct Sprite {
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
        bool operator==(const Border&) const = default;
    };

    std::string name;
    TexturePtr texture;
    Rect rect;              // pixels, from the texture's lower left
    Vec2 pivot{0.5f, 0.5f}; // share of the rectangle that stands on the object's position
    float pixelsPerUnit = 128;
    Border border;             // pixels that keep their size when the sprite is stretched
    std::vector<Color> colors; // those that make up most of it, for bits that fly off
    std::string shape;         // where there is something to see, as its atlas says; empty: everywhere

    Vec2 Size() const { return rect.Size() / pixelsPerUnit; }
    Rect Area() const; // units, around the pivot
    Rect Uv() const;   // from the top left, 0 to 1
    bool HasBorder() const { return border != Border{}; }
    // At a share of its size, from the lower left.
    bool ShowsAt(Vec2 share) const;

    // The whole texture.
    static std::shared_ptr<const Sprite> From(TexturePtr texture, float pixelsPerUnit = 128,
                                              Vec2 pivot = {0.5f, 0.5f});
    static std::shared_ptr<const Sprite> From(TexturePtr texture, Rect rect, Vec2 pivot,
                                              float pixelsPerUnit = 128);
};

using SpritePtr = std::shared_ptr<const Sprite>;

// In templates a sprite is its name in the library.
void FromTemplate(const nlohmann::ordered_json& json, SpritePtr& sprite);

} // namespace engine
