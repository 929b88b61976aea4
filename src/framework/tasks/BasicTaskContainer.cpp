#include "framework/tasks/BasicTaskContainer.h"

namespace game {

void BasicTaskContainer::AddTask(std::shared_ptr<ITask> task) {
    if (task && !std::ranges::count(m_tasks, task)) m_tasks.push_back(std::move(task));
}
void BasicTaskContainer::RemoveTask(const std::shared_ptr<ITask>& task) {
    std::erase(m_tasks, task);
}

TaskRoutine BasicTaskContainer::HandleExecute() {
    // Its own work is done at once, but it has to live until it ends.
    EndCallbackInternal.AddListener([self = shared_from_this()](ITask&) mutable { self.reset(); });
    StartChildren();
    co_return;
}

void BasicTaskContainer::Start(const std::shared_ptr<ITask>& child) {
    StepTaskPreStartCallback.Invoke(*this, *child);
    // The last children of a parallel task may outlive it.
    const std::weak_ptr weak = std::static_pointer_cast<BasicTaskContainer>(shared_from_this());
    child->EndCallbackInternal.AddListener([weak](ITask& ended) {
        if (const auto container = weak.lock()) container->TakeResult(ended);
    });
    child->ProgressCallback.AddListener([weak](ITask& task, float progress) {
        if (const auto container = weak.lock()) container->OnChildProgress(task, progress);
    });
    if (auto* inner = dynamic_cast<BasicTaskContainer*>(child.get()))
        inner->StepTaskEndCallback.AddListener([weak](ITask& ended) {
            if (const auto container = weak.lock()) container->StepTaskEndCallback.Invoke(ended);
        });
    child->Execute();
}

void BasicTaskContainer::TakeResult(ITask& child) {
    m_results.Set(child.shared_from_this(), child.GetUntypedResult());
    StepTaskEndCallback.Invoke(child);
    if (child.HasError() && child.IsCritical) FinishTaskWithError("Critical Task Failed", child.GetError());
    OnChildEnded();
}

} // namespace game
