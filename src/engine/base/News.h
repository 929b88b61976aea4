#pragma once

#include "engine/base/Event.h"
#include "engine/base/Log.h"

#include <exception>
#include <string>
#include <utility>

namespace engine {

// What is told in the middle of somebody's work, which no listener may disturb: the error of one is logged, the others
// still hear it, and who was destroyed hears nothing more.
template <class... A> class News : public Event<A...> {
public:
    explicit News(std::string what) : m_what(std::move(what)) {}

    void operator()(A... args) {
        const auto listeners = this->Snapshot();
        if (!listeners) return;
        for (const auto& listener : *listeners) {
            if (listener.IsOrphaned()) {
                this->Remove(listener);
                continue;
            }
            try {
                listener(args...);
            } catch (const std::exception& error) {
                Log::Exception(error, "Told that " + m_what + ", a listener failed");
            }
        }
    }

private:
    std::string m_what;
};

} // namespace engine
