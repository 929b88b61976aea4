#include "engine/json/PlainText.h"

namespace engine {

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
