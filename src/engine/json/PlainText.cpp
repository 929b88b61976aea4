#include "engine/json/PlainText.h"

namespace engine {

Json ReadableJson(std::string_view text) {
    try {
        return ParseJson(text);
    } catch (const JsonError&) {
        return {};
    }
}

std::string PlainText(const Json& json) {
    if (json.is_null()) return "";
    if (json.is_string()) return json.get<std::string>();
    return json.is_boolean() ? json.get<bool>() ? "True" : "False" : JsonText(json);
}

std::string TextMember(const Json& object, const char* name) {
    const auto found = object.find(name);
    return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}

} // namespace engine
