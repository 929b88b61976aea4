#pragma once

#include "engine/base/Fields.h"

#include <algorithm>
#include <cstdint>

namespace platform {

// Play money that nobody can buy: some lies there at the first start, and every week brings more, also while
// nobody plays. Weeks are counted from the first start, so a clock that is set back takes nothing away, and
// gives nothing twice. Where it was ahead at the first start, they count anew from now. Moments are Unix
// seconds.
struct PocketMoney {
    static constexpr std::int64_t k_atFirst = 500, k_aWeek = 250;

    std::int64_t amount = k_atFirst;
    std::int64_t since = 0; // the first start
    std::int64_t weeks = 0; // that were paid out
    FIELDS(PocketMoney, amount, since, weeks)

    void PayOut(std::int64_t now) {
        if (now < k_earliest) return;
        if (since == 0 || now < since) since = now;
        const std::int64_t due = std::max(weeks, (now - since) / k_secondsInWeek);
        amount += (due - weeks) * k_aWeek;
        weeks = due;
    }
    // Until that much more is there; 1 also stands for less than a day.
    std::int64_t DaysUntil(std::int64_t more, std::int64_t now) const {
        const std::int64_t payments = std::max<std::int64_t>(1, (more + k_aWeek - 1) / k_aWeek);
        const std::int64_t seconds = since + (weeks + payments) * k_secondsInWeek - now;
        return std::max<std::int64_t>(1, (seconds + k_secondsInDay - 1) / k_secondsInDay);
    }

private:
    // A clock that shows less was never set: counted from there, the next right one would pay out decades.
    static constexpr std::int64_t k_earliest = 1'700'000'000;
    static constexpr std::int64_t k_secondsInDay = 86400, k_secondsInWeek = 7 * k_secondsInDay;
};

} // namespace platform
