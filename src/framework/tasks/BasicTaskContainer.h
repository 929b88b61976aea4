#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/tasks/BasicTask.h"

#include <vector>

namespace game {

using TaskResults = engine::OrderedMap<std::shared_ptr<ITask>, engine::Value>;

// A task that runs others and results in theirs. A critical one that fails, fails the container.
class BasicTaskContainer : public BasicTask<TaskResults> {
public:
    void AddTask(std::shared_ptr<ITask> task);
    void RemoveTask(const std::shared_ptr<ITask>& task);

    VellEvent<BasicTaskContainer&, ITask&> StepTaskPreStartCallback;
    VellEvent<ITask&> StepTaskEndCallback; // also for what the children contain

protected:
    virtual void StartChildren() = 0;
    void Start(const std::shared_ptr<ITask>& child);
    virtual void OnChildEnded() = 0;
    virtual void OnChildProgress(ITask& child, float progress) = 0;

    std::vector<std::shared_ptr<ITask>> m_tasks;
    TaskResults m_results;

private:
    TaskRoutine HandleExecute() final;
    void TakeResult(ITask& child);
};

} // namespace game
