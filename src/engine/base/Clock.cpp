#include "engine/base/Clock.h"

#include <chrono>
#include <ctime>
#include <mutex>

namespace engine::Clock {
namespace {

std::mutex s_mutex; // log lines ask for the time on any thread
std::optional<DateTime> s_now;
std::optional<TimeSpan> s_offset;

} // namespace

DateTime UtcNow() {
    {
        const std::lock_guard lock(s_mutex);
        if (s_now) return *s_now;
    }
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TimeSpan::k_ticksPerSecond>>;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime::FromUnixSeconds(0) + TimeSpan(std::chrono::duration_cast<Ticks>(now).count());
}

DateTime LocalNow() {
    return UtcNow().ToLocal();
}

std::int64_t UnixSeconds() {
    return UtcNow().UnixSeconds();
}

TimeSpan LocalOffset(DateTime utc) {
    {
        const std::lock_guard lock(s_mutex);
        if (s_offset) return *s_offset;
    }
    const std::time_t seconds = utc.UnixSeconds();
    std::tm local{};
    return localtime_r(&seconds, &local) ? TimeSpan::FromSeconds(local.tm_gmtoff) : TimeSpan();
}

void Set(DateTime utc) {
    const std::lock_guard lock(s_mutex);
    s_now = utc.WithKind(DateKind::Utc);
}

void Advance(TimeSpan span) {
    const std::lock_guard lock(s_mutex);
    if (s_now) s_now = *s_now + span;
}

void SetLocalOffset(TimeSpan offset) {
    const std::lock_guard lock(s_mutex);
    s_offset = offset;
}

void Reset() {
    const std::lock_guard lock(s_mutex);
    s_now.reset();
    s_offset.reset();
}

} // namespace engine::Clock
