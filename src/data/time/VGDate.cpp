/*
 * Gives the time now by the device, by the server or as local wall-clock seconds, and derives the
 * player's day from the last of these.
 */
#include "data/time/VGDate.h"

#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/base/Time.h"
#include "framework/services/VGServices.h"

using namespace engine;

namespace game {

DateTime VGDate::UtcNow() {
    return Clock::UtcNow();
}

DateTime VGDate::ServerUtcNow() {
    const ITimerService* timers = VGServices::GetTimerService();
    return timers ? timers->UtcNow() : Clock::UtcNow();
}

std::int64_t VGDate::CurrentUnixTimeInS_Synced() {
    static int s_frame = -1;
    static std::int64_t s_seconds = 0;
    // Worked out once per frame, so Today and SecondsToMidnight agree within a frame even if
    // midnight passes.
    if (s_frame == Time::Frame()) return s_seconds;
    s_frame = Time::Frame();
    const ITimerService* timers = VGServices::GetTimerService();
    const TimeSpan delta = TimeSpan::FromSeconds(timers ? timers->RemoteLocalTimeDelta() : 0);
    return s_seconds = ToUnixTime(Clock::LocalNow() + delta);
}

int VGDate::Today() {
    return int(CurrentUnixTimeInS_Synced() / k_secondsOfDay);
}
std::int64_t VGDate::SecondsToMidnight() {
    // At midnight the remainder is 0 and a whole 86400 comes back; one second before, the
    // remainder 86399 leaves 1.
    return k_secondsOfDay - CurrentUnixTimeInS_Synced() % k_secondsOfDay;
}

std::int64_t VGDate::ToUnixTime(const DateTime& date) {
    return (date - DateTime::FromUnixSeconds(0)).Ticks() / TimeSpan::k_ticksPerSecond;
}
DateTime VGDate::FromUnixTime(std::int64_t seconds) {
    return DateTime::FromUnixSeconds(seconds);
}

} // namespace game
