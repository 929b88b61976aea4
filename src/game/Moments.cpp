/*
 * Keeps a list of tasks for each moment and runs it in order, going on after a task that throws.
 */
#include "game/Moments.h"

#include "engine/base/Log.h"

#include <array>
#include <exception>
#include <string>

namespace game {

static std::vector<Moments::Task>& TasksOf(MomentID moment) {
    // Made at first use, so static Moments objects can register early. Ending must stay the last
    // MomentID, since it sizes the array.
    static std::array<std::vector<Moments::Task>, std::size_t(MomentID::Ending) + 1> s_tasks;
    return s_tasks[std::size_t(moment)];
}

Moments::Moments(MomentID moment, std::vector<Task> tasks) {
    // Replaces an earlier list.
    TasksOf(moment) = std::move(tasks);
}

void Moments::Run(MomentID moment) {
    for (const Task& task : TasksOf(moment)) {
        try {
            task.run();
        } catch (const std::exception& error) {
            engine::Log::Exception(error, std::string(task.what) + " failed");
        }
    }
}

} // namespace game
