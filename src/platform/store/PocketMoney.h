#pragma once

#include "engine/base/Fields.h"

#include <algorithm>
#include <cstdint>
#include <utility>

namespace platform {

// Play money that nobody can buy: some lies there at the first start, and every week brings more, also while
// nobody plays. Weeks are counted from the first start, so a clock that is set back takes nothing away, and
// gives nothing twice. While it shows less than the first start, the weeks go on from there: it may have been
// ahead then. Moments are Unix seconds.
struct PocketMoney {
    static constexpr std::int64_t k_atFirst = 500, k_aWeek = 250;

    std::int64_t amount = k_atFirst;
    std::int64_t since = 0;        // the first start
    std::int64_t weeks = 0;        // that were paid out
    std::int64_t sinceSetBack = 0; // the first start by a clock that shows less than that one; 0: it doesn't
    FIELDS(PocketMoney, amount, since, weeks, sinceSetBack)

    void PayOut(std::int64_t now) {
        if (now < k_earliest) return;
        if (since == 0) since = now;
        const std::int64_t paid = weeks * k_secondsInWeek;
        if (now < since) {
            if (sinceSetBack == 0 || now < sinceSetBack + paid) sinceSetBack = now - paid;
        } else if (std::exchange(sinceSetBack, 0) != 0) {
            since = std::min(since, now - paid); // weeks were lived by that clock: they count
        }
        const std::int64_t due = std::max(weeks, (now - Start()) / k_secondsInWeek);
        amount += (due - weeks) * k_aWeek;
        weeks = due;
    }
    // Until that much more is there; 1 also stands for less than a day.
    std::int64_t DaysUntil(std::int64_t more, std::int64_t now) const {
        const std::int64_t payments = std::max<std::int64_t>(1, (more + k_aWeek - 1) / k_aWeek);
        const std::int64_t seconds = Start() + (weeks + payments) * k_secondsInWeek - now;
        return std::max<std::int64_t>(1, (seconds + k_secondsInDay - 1) / k_secondsInDay);
    }

    bool operator==(const PocketMoney&) const = default;

private:
    std::int64_t Start() const { return sinceSetBack == 0 ? since : sinceSetBack; }

    // A clock that shows less was never set: counted from there, the next right one would pay out decades.
    static constexpr std::int64_t k_earliest = 1'700'000'000;
    static constexpr std::int64_t k_secondsInDay = 86400, k_secondsInWeek = 7 * k_secondsInDay;
};

} // namespace platform
