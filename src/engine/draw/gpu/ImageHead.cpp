#include "engine/draw/gpu/ImageHead.h"

#include <cstdint>

namespace engine {

static int NumberAt(std::string_view bytes, std::size_t place, int length) {
    std::uint32_t number = 0;
    for (int i = 0; i < length; ++i) number = number << 8 | std::uint8_t(bytes[place + std::size_t(i)]);
    return int(number & 0x7fffffff);
}

// A row of segments: a mark, its length, what it holds. One of them begins the picture.
static std::optional<ImageHead> ReadJpeg(std::string_view bytes) {
    for (std::size_t place = 2; place + 9 <= bytes.size();) {
        if (bytes[place] != '\xff') return {};
        const int mark = NumberAt(bytes, place + 1, 1);
        const bool hasLength = mark >= 0xc0 && (mark < 0xd0 || mark > 0xd7);
        if (!hasLength) return {}; // none stands before the size
        const bool isFrame = mark >= 0xc0 && mark <= 0xcf && mark != 0xc4 && mark != 0xc8 && mark != 0xcc;
        if (isFrame) return ImageHead{NumberAt(bytes, place + 7, 2), NumberAt(bytes, place + 5, 2)};
        place += mark == 0xff ? 1 : 2 + std::size_t(NumberAt(bytes, place + 2, 2)); // marks may be padded
    }
    return {};
}

std::optional<ImageHead> ImageHead::Read(std::string_view bytes) {
    if (bytes.starts_with("\x89PNG\r\n\x1a\n") && bytes.size() >= 24)
        return ImageHead{NumberAt(bytes, 16, 4), NumberAt(bytes, 20, 4)};
    return bytes.starts_with("\xff\xd8") ? ReadJpeg(bytes) : std::nullopt;
}

} // namespace engine
