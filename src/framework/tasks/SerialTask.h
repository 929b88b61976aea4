#pragma once

#include "framework/tasks/BasicTaskContainer.h"

namespace game {

// Runs its tasks one after another, each started by the end of the one before, on whatever thread that came.
class SerialTask : public BasicTaskContainer {
protected:
    void StartChildren() override { StartNext(); }
    void OnPaused() override;
    void OnResumed() override;
    void OnCanceled() override;
    void OnChildEnded() override { StartNext(); }
    void OnChildProgress(ITask& child, float progress) override;

private:
    void StartNext();
    std::shared_ptr<ITask> Current() const { return m_started > 0 ? m_tasks[m_started - 1] : nullptr; }

    std::size_t m_started = 0;
};
using MultithreadedSerialTask = SerialTask;

} // namespace game
