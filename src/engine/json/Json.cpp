#include "engine/json/Json.h"

#include "engine/store/Files.h"

namespace engine {
namespace {

// Whoever walks a value calls himself for each level.
bool IsTooDeep(std::string_view text) {
    constexpr int k_deepest = 1000;
    int depth = 0;
    bool isInText = false;
    for (std::size_t i = 0; i < text.size() && depth <= k_deepest; ++i) {
        const char letter = text[i];
        if (letter == '"')
            isInText = !isInText;
        else if (isInText)
            i += letter == '\\'; // and what it escapes
        else
            depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
    }
    return depth > k_deepest;
}

Json Parse(std::string_view text, const std::string& source, bool comments) {
    if (IsTooDeep(text)) throw JsonError("Too many values inside each other", source);
    try {
        return Json::parse(text, nullptr, true, comments);
    } catch (const Json::parse_error& error) {
        const auto read = text.substr(0, error.byte);
        const auto line = 1 + std::count(read.begin(), read.end(), '\n');
        // The library's own text starts with its error number and the place.
        std::string problem = error.what();
        if (const std::size_t colon = problem.find(": "); colon != std::string::npos)
            problem.erase(0, colon + 2);
        throw JsonError(problem, source + ":" + std::to_string(line));
    } catch (const Json::exception& error) { // a number that is too large
        throw JsonError(error.what(), source);
    }
}

} // namespace

Json ParseJson(std::string_view text, const std::string& source) {
    return Parse(text, source, false);
}

Json ReadJsonFile(const std::filesystem::path& file) {
    return Parse(Files::Read(file), file.string(), true);
}

std::string JsonText(const Json& json, bool indented) {
    return json.dump(indented ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

} // namespace engine
