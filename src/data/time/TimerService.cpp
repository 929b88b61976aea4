/*
 * Keeps timers that run on the device clock, stores them as JSON text and tells listeners about
 * them once a second; it also learns how far the device clock is from the server's. Timers are not
 * counted down: BringUpToDate works out the remaining time from the activation time when it is
 * needed. Server time goes through RequestTime, ReadServerTime and TakeServerTime, or through
 * TryAgainLater and Retry back to RequestTime. The offset found there does not affect the timers.
 */
#include "data/time/TimerService.h"

#include "config/HCConsts.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/json/PlainText.h"
#include "engine/net/WebRequest.h"
#include "framework/infra/VGJson.h"
#include "framework/logging/ErrorReporting.h"
#include "platform/device/Network.h"
#include "platform/server/LocalServer.h"

#include <cmath>

using namespace engine;

namespace game {
namespace {

constexpr const char* k_storeKey = HCConsts::PERSISTENCY_KEY__TIMER_MANAGER_DATA;
constexpr float k_requestTimeout = 3;
constexpr std::int64_t k_latestTime = 253402300799; // the end of the year 9999
constexpr float k_retryTimes[] = {1, 1, 2, 3, 5, 10, 15, 30};

DateTime EndOf(const TimerData& timer) {
    return timer.ActivationTime + TimeSpan::FromSeconds(timer.Duration);
}

} // namespace

TimeSpan TimerData::TimeSinceUnlockStarted() const {
    return Clock::UtcNow() - ActivationTime;
}
// Gives the share of Duration that has passed since activation: 0.25 after 30 of 120 seconds, and
// more than 1 once it is over.
double TimerData::GetRemainingTimePercentage() const {
    return TimeSinceUnlockStarted().TotalSeconds() / Duration;
}

void TimerService::Start() {
    const std::string text = m_db->GetString(k_storeKey);
    if (text.empty()) return;
    Log().Info("Persisted timer management data restored from disk.");
    for (const TimerData& timer : VGJson::DeserializeEach<TimerData>(text)) m_timers.Add(timer.ID, timer);
}

void TimerService::Destroy() {
    Routines::Stop(m_countdown);
    Routines::Stop(m_retry);
}

void TimerService::Save() {
    std::vector<TimerData> timers;
    for (const auto& [id, timer] : m_timers) {
        const bool isOver = EndOf(timer) <= Clock::UtcNow();
        // Such a finished timer is left out of the stored data but is not removed from m_timers
        // here.
        if (!(isOver && id.find("ProgressionDupe_Case") != std::string::npos)) timers.push_back(timer);
    }
    m_db->SetString(k_storeKey, timers.empty() ? "" : JsonText(ToJson(timers)), true);
}

void TimerService::AddTimer(TimerData timer, bool start) {
    // Copied first, because the timer is moved from in the next line and the ID is needed after
    // it.
    const std::string id = timer.ID;
    if (id.empty() || !m_timers.Add(id, std::move(timer))) return;
    if (start)
        StartTimer(id);
    else
        Save();
}

const TimerData* TimerService::GetTimer(const std::string& id) {
    TimerData* timer = m_timers.Find(id);
    // A timer with RemoteSyncFlag is handed out as it stands, with the remaining time and status
    // last set.
    if (timer && !timer->RemoteSyncFlag) BringUpToDate(*timer);
    return timer;
}

void TimerService::BringUpToDate(TimerData& timer) {
    if (timer.ActivationTime > Clock::UtcNow()) { // the clock was ahead then
        // Starting over from now keeps the remaining time from exceeding the duration.
        timer.ActivationTime = Clock::UtcNow();
        Save();
    }
    // Whole seconds on both sides: a Duration of 10.7 counts as 10, and after 9.2 seconds the 0.8
    // left is cut to 0, which already means EXPIRED.
    const DateTime end = timer.ActivationTime + TimeSpan::FromSeconds(std::trunc(timer.Duration));
    timer.RemainingTime = std::max(std::trunc((end - Clock::UtcNow()).TotalSeconds()), 0.0);
    if (timer.RemainingTime < 1) timer.Status = EnumTimerStatus::EXPIRED;
}

void TimerService::StartTimer(const std::string& id) {
    TimerData* timer = m_timers.Find(id);
    if (!timer) return;
    timer->ActivationTime = Clock::UtcNow();
    timer->Status = EnumTimerStatus::STARTED;
    Save();
}

void TimerService::StopTimer(const std::string& id) {
    if (!m_timers.Contains(id)) return;
    RemoveListener(id);
    RemoveTimer(id);
}

void TimerService::RemoveTimer(const std::string& id) {
    if (!m_timers.Erase(id)) return;
    Save();
    engine::Log::Info("Timer removed: " + id);
}

std::vector<std::string> TimerService::GetTimerIDList() const {
    std::vector<std::string> ids;
    for (const auto& [id, timer] : m_timers) ids.push_back(id);
    return ids;
}

bool TimerService::AddListener(const std::string& id, TimerCallback callback) {
    TimerData* timer = m_timers.Find(id);
    if (!callback || !timer) return false;
    // Brought up to date first, so that a timer that ran out unnoticed is refused.
    BringUpToDate(*timer);
    if (timer->Status != EnumTimerStatus::STARTED) return false;
    // Must come before the routine starts, since CountDown ends when it finds no listeners.
    m_listeners.push_back({id, std::move(callback)});
    if (!m_countdown.IsRunning()) m_countdown = Routines::StartPersistent(CountDown());
    return true;
}

void TimerService::RemoveListener(const std::string& id) {
    std::erase_if(m_listeners, [&](const TimerListener& listener) { return listener.TimerID == id; });
}

bool TimerService::HasListener(const std::string& id) const {
    return std::any_of(m_listeners.begin(), m_listeners.end(),
                       [&](const TimerListener& listener) { return listener.TimerID == id; });
}

Routine TimerService::CountDown() {
    while (!m_listeners.empty()) {
        co_await RealSeconds{1};
        TellListeners();
    }
}

void TimerService::TellListeners() {
    // Listeners may come and go while they are told.
    for (const TimerListener& listener : std::vector(m_listeners)) {
        TimerData* found = m_timers.Find(listener.TimerID);
        if (!found) {
            RemoveListener(listener.TimerID);
            continue;
        }
        const bool wasRunning = found->Status == EnumTimerStatus::STARTED;
        BringUpToDate(*found);
        // A copy, because the callback may remove the timer while its values are still in use.
        const TimerData timer = *found;
        if (wasRunning && timer.Status == EnumTimerStatus::EXPIRED) Save();
        if (!HasListener(timer.ID)) continue; // an earlier one has removed them
        listener.Callback(timer.ID, timer.Duration, timer.RemainingTime, timer.Status);
    }
    // Finished timers lose their listeners only after the loop, so that several listeners of one
    // timer can all hear of the end. A callback that starts its timer again keeps them.
    std::erase_if(m_listeners, [this](const TimerListener& listener) {
        const TimerData* timer = m_timers.Find(listener.TimerID);
        return !timer || timer->Status != EnumTimerStatus::STARTED;
    });
}

DateTime TimerService::UtcNow() const {
    return Clock::UtcNow() + TimeSpan::FromSeconds(m_remoteLocalTimeDelta);
}

void TimerService::UpdateRemoteTime() {
    // Drops a waiting retry and goes back to the shortest delay. A request already under way is
    // not doubled; its answer serves.
    Routines::Stop(m_retry);
    m_retryCount = 0;
    RequestTime();
}

void TimerService::RequestTime() {
    const std::string url = platform::LocalServer::AddressOf("TIME", "/time");
    if (m_isMakingRequest || url.empty()) return;
    m_isMakingRequest = true;
    SendWebRequest({.url = url, .timeout = k_requestTimeout},
                   [this, isAlive = m_isAlive](const WebResponse& response) {
                       // The answer can arrive after the service is gone, so the captured flag is
                       // read before any member.
                       if (*isAlive) ReadServerTime(response);
                   });
}

void TimerService::ReadServerTime(const WebResponse& response) {
    // Cleared before anything can fail, or every later RequestTime would return at once.
    m_isMakingRequest = false;
    // Reported for the first failure of a series only; TryAgainLater raises the count.
    if (response.isNetworkFailure && m_retryCount == 0 && platform::Network::IsReachable())
        ErrorReporting::LogErrorToAnalytics("RequestTimeFailed", "SocketException: " + response.error,
                                            "TimerService");
    if (!response.IsSuccess()) return TryAgainLater("not 200: " + response.error);
    const Json answer = ReadableJson(response.body);
    const auto time = answer.is_object() ? answer.find("responseTimestamp") : answer.end();
    const std::int64_t seconds =
        time != answer.end() && time->is_number_integer() ? time->get<std::int64_t>() : 0;
    // A missing or non-integer value has become 0 and is refused here, as is a time in
    // milliseconds such as 1700000000000.
    if (seconds <= 0 || seconds > k_latestTime) return TryAgainLater("the answer holds no time");
    TakeServerTime(seconds);
}

void TimerService::TakeServerTime(std::int64_t unixSeconds) {
    m_retryCount = 0;
    m_remoteLastUpdatedTime = double(unixSeconds);
    m_remoteLastUpdatedLocalTime = Clock::UtcNow();
    // Positive when the device is behind: server 1000 and device 940 give 60, which UtcNow adds.
    m_remoteLocalTimeDelta = double(unixSeconds - m_remoteLastUpdatedLocalTime.UnixSeconds());
    m_isRemoteTimeDirty = false;
}

void TimerService::TryAgainLater(const std::string& fault) {
    Log().Info("--------------------->>> UpdateRemoteTime.Error {0}", fault);
    m_isRemoteTimeDirty = true;
    const float delay = k_retryTimes[m_retryCount];
    // The count stops at the last entry, so the waits run 1, 1, 2, 3, 5, 10, 15 and then 30
    // seconds for as long as it fails.
    m_retryCount = std::min<int>(m_retryCount + 1, std::size(k_retryTimes) - 1);
    Routines::Stop(m_retry);
    m_retry = Routines::StartPersistent(Retry(delay));
}

Routine TimerService::Retry(float delay) {
    co_await RealSeconds{delay};
    RequestTime();
}

} // namespace game
