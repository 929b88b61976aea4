/*
 * Brings failures of unawaited work to the log. A null error means success and is passed over.
 */
#include "framework/tasks/VGTaskExtensions.h"

#include "engine/base/Log.h"

namespace game {

void VGTaskExtensions::HandleFailure(const std::exception_ptr& error, const ExceptionHandler& handler) {
    if (!error) return;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        engine::Log::Error("[VGTaskExtensions] Caught exception: " + engine::ErrorDetails(e));
        // The caller's own handler replaces the default one; with neither, the log entry is all
        // there is.
        if (handler)
            handler(e);
        else if (DefaultExceptionHandler)
            DefaultExceptionHandler(e);
    }
}

std::jthread ThreadUtils::RunOnThread(std::function<void()> action) {
    return std::jthread([action = std::move(action)] {
        // An exception that left the thread's function would end the whole program through
        // std::terminate.
        try {
            action();
        } catch (const std::exception& error) {
            engine::Log::Exception(error, "a thread of its own");
        }
    });
}

} // namespace game
