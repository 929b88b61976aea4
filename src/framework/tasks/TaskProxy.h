#pragma once

#include "framework/tasks/TaskRoutine.h"

namespace game {

// Decides where, and how fast, a task's work is done.
class ITaskProxy {
public:
    virtual ~ITaskProxy() = default;
    virtual void Execute(TaskBody body) = 0;
};

// All of it now.
class DefaultProxy : public ITaskProxy {
public:
    void Execute(TaskBody body) override;
};

// A step each frame.
class ProxyWithRunner : public ITaskProxy {
public:
    void Execute(TaskBody body) override;
};

// On a thread of its own, without pauses. The end of the program cuts it off after the current step.
class MultiThreadedProxy : public ITaskProxy {
public:
    void Execute(TaskBody body) override;
};

} // namespace game
