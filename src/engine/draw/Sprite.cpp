/*
 * Works out where a sprite lies in the world and in its texture, tests its shape, and makes
 * sprites from textures or template names.
 */
#include "engine/draw/Sprite.h"

#include "engine/draw/SpriteLibrary.h"

namespace engine {

Rect Sprite::Area() const {
    const Vec2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Rect Sprite::Uv() const {
    const Vec2 whole = texture->Size();
    // The rectangle counts from the bottom and uv from the top: in a texture 256 high, a rectangle
    // at y 100 with height 50 has its top at 150 and starts at 106 / 256.
    return {rect.x / whole.x, (whole.y - rect.Top()) / whole.y, rect.width / whole.x, rect.height / whole.y};
}

bool Sprite::ShowsAt(Vec2 share) const {
    constexpr int k_fields = 16, k_digitsInRow = 4, k_bitsInDigit = 4;
    if (share.x < 0 || share.x >= 1 || share.y < 0 || share.y >= 1) return false;
    // A shape of any other length counts as filled everywhere.
    if (shape.size() != k_fields * k_digitsInRow) return true;
    // Rows are stored from the top, four hex digits each. A share of (0.3, 0.9) gives row 1 and
    // column 4, so digit 5 and its highest bit.
    const int row = k_fields - 1 - int(share.y * k_fields), column = int(share.x * k_fields);
    const char digit = shape[std::size_t(row * k_digitsInRow + column / k_bitsInDigit)];
    const int bits = digit <= '9' ? digit - '0' : digit - 'a' + 10;
    return bits >> (k_bitsInDigit - 1 - column % k_bitsInDigit) & 1;
}

SpritePtr Sprite::From(TexturePtr texture, float pixelsPerUnit, Vec2 pivot) {
    // Measured before the move below empties `texture`.
    const Rect whole{0, 0, texture->Size().x, texture->Size().y};
    return From(std::move(texture), whole, pivot, pixelsPerUnit);
}

SpritePtr Sprite::From(TexturePtr texture, Rect rect, Vec2 pivot, float pixelsPerUnit) {
    return std::make_shared<Sprite>(
        Sprite{.texture = std::move(texture), .rect = rect, .pivot = pivot, .pixelsPerUnit = pixelsPerUnit});
}

void FromTemplate(const nlohmann::ordered_json& json, SpritePtr& sprite) {
    sprite = json.is_null() ? nullptr : SpriteLibrary::Get(json.get<std::string>());
}

} // namespace engine
