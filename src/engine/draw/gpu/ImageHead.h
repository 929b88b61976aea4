#pragma once

#include <optional>
#include <string_view>

namespace engine {

// How large a picture will be, before its pixels take their memory: a few bytes may tell of billions.
struct ImageHead {
    int width = 0, height = 0;

    static std::optional<ImageHead> Read(std::string_view bytes); // of a PNG or JPEG; nothing for all else
};

} // namespace engine
