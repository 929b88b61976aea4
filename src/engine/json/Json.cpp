#include "engine/json/Json.h"

#include "engine/store/Files.h"

namespace engine {
namespace {

// Whoever walks a value calls himself for each level, and each takes many times the room of its text.
bool IsTooMuch(std::string_view text, std::size_t mostValues) {
    constexpr int k_deepest = 1000;
    int depth = 0;
    std::size_t values = 1;
    bool isInText = false;
    for (std::size_t i = 0; i < text.size() && depth <= k_deepest && values <= mostValues; ++i) {
        const char letter = text[i];
        const bool begins = letter == '[' || letter == '{';
        if (letter == '"')
            isInText = !isInText;
        else if (isInText)
            i += letter == '\\'; // and what it escapes
        else {
            depth += begins - (letter == ']' || letter == '}');
            values += begins || letter == ',';
        }
    }
    return depth > k_deepest || values > mostValues;
}

Json Parse(std::string_view text, const std::string& source, std::size_t mostValues, bool comments) {
    if (IsTooMuch(text, mostValues)) throw JsonError("Too many values", source);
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

Json ParseJson(std::string_view text, const std::string& source, std::size_t mostValues) {
    return Parse(text, source, mostValues, false);
}

Json ReadJsonFile(const std::filesystem::path& file) {
    return Parse(Files::Read(file), file.string(), std::string_view::npos, true);
}

std::string JsonText(const Json& json, bool indented) {
    return json.dump(indented ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

} // namespace engine
