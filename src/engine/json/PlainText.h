#pragma once

#include "engine/json/Json.h"

namespace engine {

// Null when the text can't be read, or nests so deeply that whoever copied it would end the program.
Json ReadableJson(std::string_view text);

// As a value stands in a table: a text without its quotes, "True", "" for null, else its JSON.
std::string PlainText(const Json& json);

// The text of that name in an object; "" when there is none.
std::string TextMember(const Json& object, const char* name);

} // namespace engine
