#include "framework/tasks/BasicTaskContainer.h"

namespace game {

void BasicTaskContainer::AddTask(std::shared_ptr<ITask> task) {
    if (task && !std::ranges::count(m_tasks, task)) m_tasks.push_back(std::move(task));
}
void BasicTaskContainer::RemoveTask(const std::shared_ptr<ITask>& task) {
    std::erase(m_tasks, task);
}

void BasicTaskContainer::Start(const std::shared_ptr<ITask>& child) {
    StepTaskPreStartCallback.Invoke(*this, *child);
    // A running child keeps its container alive, an ended one no longer.
    const auto self = std::static_pointer_cast<BasicTaskContainer>(shared_from_this());
    child->EndCallbackInternal.AddListener([container = self](ITask& ended) mutable {
        if (const auto current = std::exchange(container, nullptr)) current->TakeResult(ended);
    });
    const std::weak_ptr weak = self;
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
