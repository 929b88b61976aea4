#pragma once

#include "engine/base/DateTime.h"

#include <string>

namespace game {

// Signs requests to the parent company's services.
struct AxoToken {
    std::string OvId, AppId; // the player's id there, and the game's
    std::string Seed, SharedSecret;

    std::string Generate() const; // for a day of the server's time: a device's clock may be years off
    std::string Generate(std::int64_t expiry) const;
    static std::int64_t GetEpoch(engine::DateTime moment) { return moment.ToUtc().UnixSeconds(); }
};

} // namespace game
