#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string_view>

namespace engine {

// The line on which a part of a parsed document begins in its text, from 1; 0 when it isn't a part of it.
int LineOf(const nlohmann::ordered_json& part, const nlohmann::ordered_json& document, std::string_view text);

} // namespace engine
