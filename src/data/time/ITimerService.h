#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Delegate.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "framework/services/IService.h"

#include <string>
#include <vector>

namespace game {

ENUM(EnumTimerStatus, int, STOPPED = 0, STARTED, PAUSED, EXPIRED)

// A named countdown on the device's UTC clock.
struct TimerData {
    std::string ID;
    engine::DateTime ActivationTime; // UTC
    double RemainingTime = 0;        // seconds, as last computed
    double Duration = 0;
    EnumTimerStatus Status = EnumTimerStatus::STOPPED;
    bool RemoteSyncFlag = false; // only its listeners bring it up to date, not who asks for it
    FIELDS(TimerData, ID, ActivationTime, RemainingTime, Duration, Status, RemoteSyncFlag)

    engine::TimeSpan TimeSinceUnlockStarted() const;
    double GetRemainingTimePercentage() const; // despite its name the fraction that has passed
};

// Named timers that survive restarts, and the difference between the server's clock and the device's.
class ITimerService : public IService {
public:
    using TimerCallback = engine::Delegate<void(const std::string& id, double duration, double remainingTime,
                                                EnumTimerStatus status)>;

    // Ignores a timer without an id or with one that is taken.
    virtual void AddTimer(TimerData timer, bool start) = 0;
    // Brought up to date; null when there is none.
    virtual const TimerData* GetTimer(const std::string& id) = 0;
    virtual void StartTimer(const std::string& id) = 0;
    virtual void StopTimer(const std::string& id) = 0; // removes it and its listeners
    virtual void RemoveTimer(const std::string& id) = 0;
    virtual std::vector<std::string> GetTimerIDList() const = 0;

    // Told once a second, and last when the timer expires. False when no such timer runs.
    virtual bool AddListener(const std::string& id, TimerCallback callback) = 0;
    virtual void RemoveListener(const std::string& id) = 0; // all of that timer
    virtual void RemoveAllListeners() = 0;
    virtual bool HasListener(const std::string& id) const = 0;

    // Asks the server for its time, and again until it answers.
    virtual void UpdateRemoteTime() = 0;
    // True until the first answer, and whenever the device's clock may have been changed since.
    virtual bool IsRemoteTimeDirty() const = 0;
    virtual void MarkRemoteTimeDirty() = 0;
    virtual void MarkRemoteTimeClear() = 0;
    virtual double RemoteLastUpdatedTime() const = 0; // Unix seconds on the server's clock
    virtual engine::DateTime RemoteLastUpdatedLocalTime() const = 0;
    virtual double RemoteLocalTimeDelta() const = 0; // seconds by which the server is ahead
    // The server's time, as well as it is known: for what servers and other devices wrote.
    virtual engine::DateTime UtcNow() const = 0;
};

} // namespace game
