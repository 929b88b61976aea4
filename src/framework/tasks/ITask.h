#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Enum.h"
#include "engine/base/Errors.h"
#include "framework/tasks/TaskProxy.h"
#include "framework/tasks/VellEvent.h"

#include <functional>
#include <memory>
#include <string>

namespace game {

ENUM(TaskStatus, int, Created = 0, Started, Running, Paused, Resumed, Canceled, Error, Finished)

// Why a task failed, and the error behind it.
struct TaskError : engine::Error {
    TaskError(const std::string& message, std::exception_ptr cause)
        : Error("TaskError", message), cause(cause) {}
    std::exception_ptr cause;
};

// What every task can do, whatever its result; see BasicTask. Make tasks with std::make_shared: they live as
// long as their work goes on.
class ITask : public std::enable_shared_from_this<ITask> {
public:
    virtual ~ITask() = default;

    // Starts it, once.
    void Execute(engine::Value clientParams = {});
    // A running task only. What its work ends with meanwhile, it ends with on resuming.
    void Pause();
    void Resume();
    void Cancel();

    TaskStatus Status() const { return m_status; }
    bool IsActive() const { return m_status == TaskStatus::Running || m_status == TaskStatus::Resumed; }
    bool IsSuccess() const { return m_status == TaskStatus::Finished; }
    bool HasError() const { return m_status == TaskStatus::Error; }
    bool IsCompleted() const { return IsSuccess() || HasError(); }
    std::exception_ptr GetError() const { return m_error; }
    virtual engine::Value GetUntypedResult() const = 0;
    std::int64_t ElapsedTime() const; // milliseconds since the start

    std::string Name() const { return m_name.empty() ? DefaultName() : m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    engine::Value ClientParams;        // for those who listen
    std::shared_ptr<ITaskProxy> Proxy; // without one, MakeDefaultProxy gives it
    bool IsCritical = false;           // its failure fails the container around it
    bool EnableLogs = false;

    // At the end, also after an error or a cancellation, come the internal end event, the end event and a
    // last progress of 1.
    VellEvent<ITask&> PreStartCallback;
    VellEvent<ITask&> EndCallbackInternal;
    VellEvent<ITask&> EndCallback;
    VellEvent<ITask&, float> ProgressCallback;

    static inline std::function<std::shared_ptr<ITaskProxy>()> MakeDefaultProxy =
        std::make_shared<DefaultProxy>;

protected:
    virtual std::string DefaultName() const = 0;
    virtual TaskRoutine HandleExecute() = 0;
    virtual void OnPaused() {}
    virtual void OnResumed() {}
    virtual void OnCanceled() { SendResponse(); }

    // Whether it can end now. While it is paused, `end` is called on resuming.
    bool MayEnd(std::function<void()> end);
    void SendProgress(float progress) { ProgressCallback.Invoke(*this, progress); }
    void SendResponse();
    void Finish();
    void FinishTaskWithError(const std::string& message, std::exception_ptr cause = nullptr);
    void FinishTaskWithError(std::exception_ptr error);

private:
    void LogFailure(const std::string& message, const std::string& cause) const;

    TaskStatus m_status = TaskStatus::Created;
    std::string m_name;
    std::exception_ptr m_error;
    engine::DateTime m_startTime;
    std::function<void()> m_endOnResume;
};

} // namespace game
