#pragma once

#include "engine/base/Clock.h"

#include <string>

namespace game {

// Signs requests to the parent company's services.
struct AxoToken {
    std::string OvId, AppId; // the player's id there, and the game's
    std::string Seed, SharedSecret;

    std::string Generate() const { return Generate(GetEpoch(engine::Clock::UtcNow()) + 24 * 3600); }
    std::string Generate(std::int64_t expiry) const;
    static std::int64_t GetEpoch(engine::DateTime moment) { return moment.ToUtc().UnixSeconds(); }
};

} // namespace game
