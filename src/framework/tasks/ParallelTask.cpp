/*
 * Starts the children in one go and finishes once EndsNeeded results are in. With no children that
 * number is 0, so the task finishes at once.
 */
#include "framework/tasks/ParallelTask.h"

namespace game {

void ParallelTask::StartChildren() {
    for (const auto& child : m_tasks) Start(child);
    m_hasStartedAll = true;
    OnChildEnded(); // some may have ended inside their start
}

void ParallelTask::OnChildEnded() {
    // Without the flag, a ParallelOrTask whose first child ends inside Start would finish before
    // the others had started.
    if (m_hasStartedAll && m_results.Size() >= EndsNeeded()) FinishTask(m_results);
}

void ParallelTask::OnPaused() {
    for (const auto& child : m_tasks) child->Pause();
}
void ParallelTask::OnResumed() {
    for (const auto& child : m_tasks) child->Resume();
}
void ParallelTask::OnCanceled() {
    for (const auto& child : m_tasks) child->Cancel();
    SendResponse();
}

void ParallelAndTask::OnChildProgress(ITask& child, float progress) {
    m_progress[&child] = progress;
    float sum = 0;
    // Children that haven't reported count as 0: of four, one at 1 and one at 0.5 give 0.375.
    for (const auto& [task, share] : m_progress) sum += share;
    SendProgress(sum / float(m_tasks.size()));
}

} // namespace game
