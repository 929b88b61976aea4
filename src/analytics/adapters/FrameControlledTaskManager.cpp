/*
 * Runs queued jobs from Update, which counts down each job's own wait and calls it when that is
 * over. A job that returns true leaves the list; one that returns false waits for the next pause
 * in k_pauses.
 */
#include "analytics/adapters/FrameControlledTaskManager.h"

#include "engine/base/Errors.h"
#include "framework/logging/Logger.h"

#include <algorithm>
#include <iterator>

namespace game {

static constexpr std::int64_t k_pauses[]{30, 45, 75, 150, 450, 900, 3600}; // frames between two tries
static Logger& s_frameTaskLog = Logger::Factory::Create<FrameControlledTaskManager>();

void FrameControlledTaskManager::Push(std::string name, FrameControlledTask task,
                                      bool removeIfExceptionOccurs) {
    if (name.empty()) throw engine::ArgumentError("name");
    if (!task) throw engine::ArgumentError("frameControlledTask");
    s_frameTaskLog.Debug("Task '{0}' pushed.", name);
    m_tasks.push_back({std::move(name), std::move(task), removeIfExceptionOccurs});
}

void FrameControlledTaskManager::Clear() {
    s_frameTaskLog.Debug("Task list cleared.");
    m_tasks.clear();
}

// A new task starts with a wait of 1, so its first Update tries it. If it keeps returning false,
// it is tried at Updates 1, 31, 76, 151 and so on, and in the end every 3600. A task pushed by a
// running task is reached in the same pass.
void FrameControlledTaskManager::Update() {
    for (auto model = m_tasks.begin(); model != m_tasks.end();)
        model = --model->framesToWait <= 0 && IsDone(*model) ? m_tasks.erase(model) : std::next(model);
}

bool FrameControlledTaskManager::IsDone(FrameTaskModel& model) const {
    const auto waitForNextTry = [&](int step) {
        model.framesToWait = k_pauses[std::min<std::size_t>(std::size_t(step), std::size(k_pauses) - 1)];
    };
    try {
        if (model.task()) return true;
        waitForNextTry(model.tries++);
    } catch (const std::exception& error) {
        s_frameTaskLog.Error("Task '{0}' failure with an exception.{1}", model.name,
                             model.removeIfExceptionOccurs ? " It will be removed from the task list." : "",
                             error);
        if (model.removeIfExceptionOccurs) return true;
        // An exception doesn't count as a try, so the last pause is repeated: after three plain
        // failures it is 75 again.
        waitForNextTry(std::max(model.tries - 1, 0));
    }
    return false;
}

} // namespace game
