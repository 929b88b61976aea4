#pragma once

#include "engine/json/Json.h"

namespace game {

// The object that an answer holds; null when it holds none.
inline engine::Json ReadJsonObject(const std::string& text) {
    try {
        const engine::Json json = engine::ParseJson(text);
        return json.is_object() ? json : engine::Json();
    } catch (const engine::JsonError&) {
        return {};
    }
}

} // namespace game
