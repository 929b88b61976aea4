#pragma once

#include <string>
#include <string_view>

namespace game::CompressUtils {

// Base64 of the text's length (4 bytes, the lowest first) and its gzip stream.
std::string CompressGzip(std::string_view text);
// Throws for a text that wasn't packed so, or that says another length than it holds, or more than 64 MB.
std::string DecompressGzip(std::string_view packed);

} // namespace game::CompressUtils
