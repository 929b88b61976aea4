/*
 * Declares the service that holds the timers, their listeners and the offset to server time.
 * Timers and listeners are tied together by ID only, so either can go without the other.
 */
#pragma once

#include "data/time/ITimerService.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Routine.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace engine {
struct WebResponse;
}

namespace game {

class TimerService : public AbstractService, public ITimerService {
public:
    void Start() override;
    void Destroy() override;

    void AddTimer(TimerData timer, bool start) override;
    const TimerData* GetTimer(const std::string& id) override;
    void StartTimer(const std::string& id) override;
    void StopTimer(const std::string& id) override;
    void RemoveTimer(const std::string& id) override;
    std::vector<std::string> GetTimerIDList() const override;

    bool AddListener(const std::string& id, TimerCallback callback) override;
    void RemoveListener(const std::string& id) override;
    // The countdown routine is not stopped here; it ends by itself when it next finds the list
    // empty.
    void RemoveAllListeners() override { m_listeners.clear(); }
    bool HasListener(const std::string& id) const override;

    void UpdateRemoteTime() override;
    bool IsRemoteTimeDirty() const override { return m_isRemoteTimeDirty; }
    void MarkRemoteTimeDirty() override { m_isRemoteTimeDirty = true; }
    void MarkRemoteTimeClear() override { m_isRemoteTimeDirty = false; }
    double RemoteLastUpdatedTime() const override { return m_remoteLastUpdatedTime; }
    engine::DateTime RemoteLastUpdatedLocalTime() const override { return m_remoteLastUpdatedLocalTime; }
    double RemoteLocalTimeDelta() const override { return m_remoteLocalTimeDelta; }
    engine::DateTime UtcNow() const override;

private:
    // One registration; an ID can have several, and RemoveListener drops them all.
    struct TimerListener {
        std::string TimerID;
        TimerCallback Callback;
    };

    void Save();
    void BringUpToDate(TimerData& timer);
    engine::Routine CountDown();
    void TellListeners();

    void RequestTime();
    void ReadServerTime(const engine::WebResponse& response);
    void TakeServerTime(std::int64_t unixSeconds);
    void TryAgainLater(const std::string& fault);
    engine::Routine Retry(float delay);

    ServiceDependency<IPersistencyService> m_db{this};
    engine::OrderedMap<std::string, TimerData> m_timers;
    std::vector<TimerListener> m_listeners;
    // Started by AddListener when it isn't running; ends once no listeners are left.
    engine::RoutineHandle m_countdown;

    // Unix seconds as the server last gave them; 0 until the first answer.
    double m_remoteLastUpdatedTime = 0;
    engine::DateTime m_remoteLastUpdatedLocalTime;
    // Seconds to add to the device clock to get server time; 0, and so no correction, until an
    // answer came.
    double m_remoteLocalTimeDelta = 0;
    // Starts true, since no server time is known yet; a failed request sets it again but keeps the
    // last offset.
    bool m_isRemoteTimeDirty = true;
    bool m_isMakingRequest = false;
    // Index of the next wait in k_retryTimes; it must stay below the length of that table.
    int m_retryCount = 0;
    engine::RoutineHandle m_retry;
};

} // namespace game
