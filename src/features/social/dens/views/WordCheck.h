#pragma once

#include "engine/object/Task.h"

#include <optional>
#include <string>

namespace game {

enum class WordCheck { Fine, Profane, Failed };

// Whether others may read it. The server is asked, and looks again when it stores it.
engine::Promise<WordCheck> CheckWords(const std::string& text);

// The text as others may read it; none when it couldn't be checked.
engine::Promise<std::optional<std::string>> FilterWords(const std::string& text);

} // namespace game
