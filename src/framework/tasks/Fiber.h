#pragma once

#include "engine/base/Event.h"
#include "framework/tasks/TaskRoutine.h"

#include <vector>

namespace game {

// Steps a routine and those that it yields. Entering one and coming back each take a step of their own.
class Fiber {
public:
    explicit Fiber(TaskBody body);

    // False when nothing is left to do. An error of the routine ends the fiber and comes out here.
    bool Step();

    engine::Event<const engine::Value&> FiberTerminated; // with what the routine yielded last

private:
    TaskBody m_body;
    std::vector<TaskRoutine> m_routines; // the innermost last
    bool m_isStepping = false;
};

} // namespace game
