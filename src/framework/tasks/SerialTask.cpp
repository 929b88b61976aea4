/*
 * Runs the children in order; m_started counts those begun, so the current one is at m_started -
 * 1. StartNext does nothing during a pause, and OnResumed makes up for it.
 */
#include "framework/tasks/SerialTask.h"

namespace game {

void SerialTask::StartNext() {
    if (!IsActive()) return;
    if (m_started < m_tasks.size())
        Start(m_tasks[m_started++]);
    else
        FinishTask(m_results);
}

void SerialTask::OnPaused() {
    if (const auto current = Current()) current->Pause();
}
void SerialTask::OnResumed() {
    if (m_results.Size() == m_started)
        StartNext(); // the last one ended while this was paused
    else
        Current()->Resume();
}
void SerialTask::OnCanceled() {
    SendResponse();
    if (const auto current = Current()) current->Cancel();
}
void SerialTask::OnChildProgress(ITask&, float progress) {
    // The third of four children at half gives (3 - 1 + 0.5) / 4 = 0.625.
    SendProgress((float(m_started) - 1 + progress) / float(m_tasks.size()));
}

} // namespace game
