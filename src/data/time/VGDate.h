#pragma once

#include "engine/base/DateTime.h"

#include <cstdint>

namespace game {

// The clock of features that begin and end at the player's midnight.
class VGDate {
public:
    // The device's UTC time.
    static engine::DateTime UtcNow();
    // The server's, as far as it is known: for times that a server or another device wrote.
    static engine::DateTime ServerUtcNow();

    // Seconds on the player's own wall clock, corrected by what the server says: local midnight is a multiple
    // of 86400. It runs ahead of Unix time by the time zone, so never compare it with a time that a server or
    // another device wrote; ServerUtcNow is for that. The same for the whole frame.
    static std::int64_t CurrentUnixTimeInS_Synced();

    // The player's day, which begins at his midnight; counted from 1970.
    static int Today();
    static std::int64_t SecondsToMidnight(); // 1 to a whole day
    static constexpr std::int64_t k_secondsOfDay = 86400;

    // What the date's clock reads, taken as UTC whatever its kind.
    static std::int64_t ToUnixTime(const engine::DateTime& date);
    static engine::DateTime FromUnixTime(std::int64_t seconds);
};

} // namespace game
