#pragma once

#include "engine/object/Task.h"

#include <functional>
#include <string>
#include <thread>

namespace game {

// Asynchronous work that nobody waits for, whose failure is still told.
class VGTaskExtensions {
public:
    using ExceptionHandler = std::function<void(const std::exception&)>;
    static inline ExceptionHandler DefaultExceptionHandler; // for those without their own

    template <class T>
    static void DoNotAwait(const engine::Promise<T>& operation, ExceptionHandler handler = {}) {
        operation.OnSettled([operation, handler] { HandleFailure(operation.Error(), handler); });
    }
    template <class T>
    static void DoNotAwait(const engine::Task<T>& operation, ExceptionHandler handler = {}) {
        DoNotAwait(operation.Result(), std::move(handler));
    }

private:
    static void HandleFailure(const std::exception_ptr& error, const ExceptionHandler& handler);
};

namespace TaskExtension {

// Logs the operation's failure once it comes.
template <class T>
void LogException(const engine::Promise<T>& operation, const std::string& message = "task is faulted") {
    operation.Catch([message](const std::exception_ptr& error) {
        try {
            std::rethrow_exception(error);
        } catch (const std::exception& e) {
            engine::Log::Exception(e, message);
        }
    });
}

} // namespace TaskExtension

namespace ThreadUtils {

// A thread of its own. Whoever drops the result waits for its end. What the action throws is logged.
[[nodiscard]] std::jthread RunOnThread(std::function<void()> action);

} // namespace ThreadUtils
} // namespace game
