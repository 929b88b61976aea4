#pragma once

#include "engine/base/Errors.h"

#include <nlohmann/json.hpp>

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// A JSON value. Objects keep the order of their members.
using Json = nlohmann::ordered_json;

// Says where in a file or document something is wrong, and what.
struct JsonError : Error {
    explicit JsonError(const std::string& problem, const std::string& place = {})
        : Error("JsonError", place.empty() ? problem : place + ": " + problem),
          problem(problem),
          place(place) {}
    std::string problem, place;
};

// Throws JsonError; its place is the source's name and the line. For what strangers send, say how many values
// it may hold.
Json ParseJson(std::string_view text, const std::string& source = "text",
               std::size_t mostValues = std::string_view::npos);
// For files that people edit: // and /* */ comments are allowed. Throws FileError too.
Json ReadJsonFile(const std::filesystem::path& file);

// Compact, or indented by two. Never throws: a byte that isn't UTF-8 becomes U+FFFD.
std::string JsonText(const Json& json, bool indented = false);

} // namespace engine
