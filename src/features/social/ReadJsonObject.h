#pragma once

#include "engine/json/Json.h"

namespace game {

// The object that an answer holds; null when it holds none, or so much that the game would stand still.
inline engine::Json ReadJsonObject(const std::string& text) {
    constexpr std::size_t k_mostValues = 200'000;
    try {
        const engine::Json json = engine::ParseJson(text, "answer", k_mostValues);
        return json.is_object() ? json : engine::Json();
    } catch (const engine::JsonError&) {
        return {};
    }
}

} // namespace game
