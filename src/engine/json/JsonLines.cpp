#include "engine/json/JsonLines.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <vector>

namespace engine {
namespace {

using Json = nlohmann::ordered_json;

// The places to take, from the document down to the part: the n-th member or element each time.
bool FindPart(const Json& part, const Json& within, std::vector<std::size_t>& places) {
    if (&part == &within) return true;
    if (!within.is_structured()) return false;
    places.push_back(0);
    for (const Json& element : within) {
        if (FindPart(part, element, places)) return true;
        ++places.back();
    }
    places.pop_back();
    return false;
}

// Reads valid JSON, without making anything of it.
struct Scanner {
    std::string_view text;
    std::size_t at = 0;

    void SkipBlanks() { at = std::min(text.find_first_not_of(" \t\r\n,:", at), text.size()); }
    void SkipValue() {
        SkipBlanks();
        if (at >= text.size()) return;
        const char first = text[at];
        if (first == '"') {
            for (++at; at < text.size() && text[at] != '"'; ++at)
                if (text[at] == '\\') ++at;
            ++at;
        } else if (first == '{' || first == '[') {
            ++at;
            for (SkipBlanks(); at < text.size() && text[at] != '}' && text[at] != ']'; SkipBlanks())
                SkipValue();
            ++at;
        } else
            at = std::min(text.find_first_of(",]} \t\r\n", at), text.size());
    }
    // From the beginning of an object or list to that of its n-th part.
    void Enter(std::size_t place) {
        SkipBlanks();
        const bool object = at < text.size() && text[at] == '{';
        ++at;
        for (; place > 0; --place) {
            if (object) SkipValue(); // the key
            SkipValue();
        }
        if (object) SkipValue();
        SkipBlanks();
    }
};

} // namespace

int LineOf(const Json& part, const Json& document, std::string_view text) {
    std::vector<std::size_t> places;
    if (!FindPart(part, document, places)) return 0;
    Scanner scanner{text};
    for (const std::size_t place : places) scanner.Enter(place);
    const std::size_t end = std::min(scanner.at, text.size());
    return 1 + int(std::count(text.begin(), text.begin() + end, '\n'));
}

} // namespace engine
