#pragma once

#include "framework/tasks/BasicTaskContainer.h"

namespace game {

// Starts all its tasks at once.
class ParallelTask : public BasicTaskContainer {
protected:
    virtual std::size_t EndsNeeded() const = 0;

    void StartChildren() override;
    void OnPaused() override;
    void OnResumed() override;
    void OnCanceled() override;
    void OnChildEnded() override;

private:
    bool m_hasStartedAll = false;
};

// Ends when all have ended.
class ParallelAndTask : public ParallelTask {
protected:
    std::size_t EndsNeeded() const override { return m_tasks.size(); }
    void OnChildProgress(ITask& child, float progress) override;

private:
    std::map<ITask*, float> m_progress;
};

// Ends when the first has ended; the others go on.
class ParallelOrTask : public ParallelTask {
protected:
    std::size_t EndsNeeded() const override { return std::min<std::size_t>(m_tasks.size(), 1); }
    void OnChildProgress(ITask&, float progress) override { SendProgress(progress); }
};

} // namespace game
