#include "engine/json/PlainText.h"

namespace engine {

std::string PlainText(const Json& json) {
    if (json.is_null()) return "";
    if (json.is_string()) return json.get<std::string>();
    return json.is_boolean() ? json.get<bool>() ? "True" : "False" : JsonText(json);
}

} // namespace engine
