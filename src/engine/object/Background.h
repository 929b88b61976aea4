#pragma once

#include "engine/base/MainThread.h"
#include "engine/object/Promise.h"

namespace engine {

namespace Background {
void Run(std::function<void()> work); // after all that was given before
}

// Does long work beside the game, one after the other. The result arrives on the main thread in a later
// frame. The work must touch nothing that the game changes meanwhile.
template <class Work> auto InBackground(Work work) {
    using Result = std::invoke_result_t<Work&>;
    Promise<Result> promise;
    Background::Run([promise, work = std::move(work)]() mutable {
        std::function<void()> settle;
        try {
            const auto result = std::make_shared<Result>(work());
            settle = [promise, result]() mutable { promise.Resolve(std::move(*result)); };
        } catch (...) {
            settle = [promise, error = std::current_exception()]() mutable { promise.Reject(error); };
        }
        MainThread::Post(std::move(settle));
    });
    return promise;
}

} // namespace engine
