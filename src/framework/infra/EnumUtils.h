#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"

#include <string>

namespace game::EnumUtils {

// Reads a member's name in any letter case, or its number; else throws.
template <engine::NamedEnum E> E Parse(std::string_view text) {
    if (const auto value = engine::EnumParseIgnoreCase<E>(text)) return *value;
    throw engine::ArgumentError("Requested value '" + std::string(text) + "' was not found.");
}

template <engine::NamedEnum E> std::string ToString(E value, bool toLower = false) {
    return toLower ? engine::ToLower(engine::EnumName(value)) : engine::EnumName(value);
}

} // namespace game::EnumUtils
