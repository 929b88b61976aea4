#pragma once

#include "engine/base/Errors.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

struct GzipError : Error {
    explicit GzipError(const std::string& message) : Error("GzipError", message) {}
};

std::string Gzip(std::string_view data);
// Throws GzipError for damaged or cut data, and as soon as more than `limit` bytes come out.
std::string Gunzip(std::string_view packed, std::size_t limit = 64 << 20);
bool IsGzip(std::string_view data);

std::uint32_t Crc32(std::string_view data);

} // namespace engine
