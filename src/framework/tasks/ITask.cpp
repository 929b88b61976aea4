/*
 * Drives a task from creation to its end. Execute hands the work to the proxy, and the ways of
 * ending here ask MayEnd first or, like Cancel, test IsActive, so that a task that has ended stays
 * so. The state is set before listeners hear of it through SendResponse.
 */
#include "framework/tasks/ITask.h"

#include "engine/base/Log.h"

namespace game {
namespace {

// Rethrowing is the way to reach the exception's text. A null error gives an empty string, which
// LogFailure reads as having no cause.
std::string DetailsOf(const std::exception_ptr& error, bool onlyMessage) {
    if (!error) return {};
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return onlyMessage ? e.what() : engine::ErrorDetails(e);
    } catch (...) {
        return "unknown error";
    }
}

} // namespace

void ITask::Execute(engine::Value clientParams) {
    if (m_status != TaskStatus::Created) return;
    if (clientParams) ClientParams = std::move(clientParams);
    PreStartCallback.Invoke(*this);
    m_startTime = engine::Clock::UtcNow();
    // Must come before the proxy runs: DefaultProxy does all the work inside its Execute, and
    // MayEnd refuses an end while the task isn't active.
    m_status = TaskStatus::Running;
    if (!Proxy) Proxy = MakeDefaultProxy();
    Proxy->Execute([self = shared_from_this()] { return self->HandleExecute(); });
}

void ITask::Pause() {
    if (!IsActive()) return;
    m_status = TaskStatus::Paused;
    OnPaused();
}
void ITask::Resume() {
    if (m_status != TaskStatus::Paused) return;
    m_status = TaskStatus::Resumed;
    // The status is already Resumed here, because the kept end asks MayEnd again and would be
    // refused while Paused.
    if (const auto end = std::exchange(m_endOnResume, nullptr)) end();
    OnResumed();
}
void ITask::Cancel() {
    if (!IsActive()) return;
    m_status = TaskStatus::Canceled;
    OnCanceled();
}

bool ITask::MayEnd(std::function<void()> end) {
    // Only the first end that comes during a pause is kept. For a canceled or ended task nothing
    // is kept and the answer is false.
    if (m_status == TaskStatus::Paused && !m_endOnResume) m_endOnResume = std::move(end);
    return IsActive();
}

void ITask::Finish() {
    m_status = TaskStatus::Finished;
    SendResponse();
}

void ITask::FinishTaskWithError(const std::string& message, std::exception_ptr cause) {
    if (!MayEnd([=, this] { FinishTaskWithError(message, cause); })) return;
    m_status = TaskStatus::Error;
    if (EnableLogs) LogFailure(message, DetailsOf(cause, true));
    m_error = std::make_exception_ptr(TaskError(message, cause));
    SendResponse();
}
void ITask::FinishTaskWithError(std::exception_ptr error) {
    if (!MayEnd([=, this] { FinishTaskWithError(error); })) return;
    m_status = TaskStatus::Error;
    LogFailure(DetailsOf(error, false), {});
    m_error = error;
    SendResponse();
}

void ITask::LogFailure(const std::string& message, const std::string& cause) const {
    if (!IsCritical && cause.empty()) return engine::Log::Warning(message);
    engine::Log::Error("Task failed name : " + Name() + " , with error " + message +
                       (cause.empty() ? "" : " and sub message" + cause));
}

void ITask::SendResponse() {
    const auto self = shared_from_this(); // a listener may let go of the last other reference
    EndCallbackInternal.Invoke(*this);
    EndCallback.Invoke(*this);
    SendProgress(1);
}

std::int64_t ITask::ElapsedTime() const {
    return std::int64_t((engine::Clock::UtcNow() - m_startTime).TotalMilliseconds());
}

} // namespace game
