#include "framework/tasks/TaskRunner.h"

#include "engine/base/Log.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(TaskRunner)

void TaskRunner::Tick() {
    // Fibers added meanwhile have their first step in the next frame.
    for (const auto& fiber : std::vector(Fibers)) {
        bool isRunning = false;
        try {
            isRunning = fiber->Step();
        } catch (const std::exception& error) {
            engine::Log::Exception(error, "a task");
        }
        if (!isRunning) std::erase(Fibers, fiber);
    }
}

} // namespace game
