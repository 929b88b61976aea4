#pragma once

#include "engine/object/Promise.h"

namespace game {

// The answer, or what `onError(const std::exception&)` makes of a failure.
template <class T, class F> engine::Promise<T> Recover(const engine::Promise<T>& answer, F onError) {
    engine::Promise<T> told;
    answer.OnSettled([answer, told, onError]() mutable {
        if (!answer.IsRejected()) return told.Resolve(answer.Value());
        try {
            answer.Value();
        } catch (const std::exception& error) {
            told.Resolve(T(onError(error)));
        }
    });
    return told;
}

} // namespace game
