#pragma once

#include "engine/object/Promise.h"

#include <string>
#include <vector>

namespace game {

// Asks the parent company about texts that other players will see. Answers always come; what went wrong on
// the way isn't a success. Web addresses never get there.
class ProfanityFilter {
public:
    struct FilterResult {
        bool Success = false;
        std::string FilteredText; // "***" stands for what others shouldn't read
    };
    static engine::Promise<FilterResult> Filter(const std::string& text); // of a message

    struct ProfaneIdResult {
        bool Success = false; // a web address isn't one
        bool IsProfane = false;
        std::vector<std::string> ProfaneWords;
    };
    static engine::Promise<ProfaneIdResult> IsProfaneID(const std::string& id); // of a name or a description
};

} // namespace game
