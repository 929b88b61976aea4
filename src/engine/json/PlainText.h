#pragma once

#include "engine/json/Json.h"

namespace engine {

// As a value stands in a table: a text without its quotes, "True", "" for null, else its JSON.
std::string PlainText(const Json& json);

} // namespace engine
