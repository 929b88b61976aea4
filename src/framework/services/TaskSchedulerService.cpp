#include "framework/services/TaskSchedulerService.h"

#include "framework/services/SceneAttachment.h"

namespace game {
namespace {

template <class Wait>
engine::Routine RunLater(Wait wait, std::shared_ptr<bool> isCancelled, std::function<void()> task) {
    co_await wait;
    if (!*isCancelled) task();
}

template <class Wait> ITaskSchedulerService::Cancel Schedule(float milliseconds, std::function<void()> task) {
    const auto isCancelled = std::make_shared<bool>(false);
    SceneAttachment::AttachCoroutine(RunLater(Wait{milliseconds / 1000}, isCancelled, std::move(task)));
    return [isCancelled] { *isCancelled = true; };
}

} // namespace

ITaskSchedulerService::Cancel TaskSchedulerService::ScheduleTask(float delayInMilliseconds,
                                                                 std::function<void()> task) {
    return Schedule<engine::Seconds>(delayInMilliseconds, std::move(task));
}
ITaskSchedulerService::Cancel TaskSchedulerService::ScheduleTaskRealtime(float delayInMilliseconds,
                                                                         std::function<void()> task) {
    return Schedule<engine::RealSeconds>(delayInMilliseconds, std::move(task));
}

} // namespace game
