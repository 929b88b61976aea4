#pragma once

#include "framework/services/AbstractService.h"

#include <functional>

namespace game {

// Runs a callback once, later. The answer takes it back; that has no effect once it ran.
class ITaskSchedulerService : public IService {
public:
    using Cancel = std::function<void()>;
    virtual Cancel ScheduleTask(float delayInMilliseconds, std::function<void()> task) = 0; // game time
    virtual Cancel ScheduleTaskRealtime(float delayInMilliseconds, std::function<void()> task) = 0;
};

class TaskSchedulerService : public AbstractService, public ITaskSchedulerService {
public:
    Cancel ScheduleTask(float delayInMilliseconds, std::function<void()> task) override;
    Cancel ScheduleTaskRealtime(float delayInMilliseconds, std::function<void()> task) override;
};

} // namespace game
