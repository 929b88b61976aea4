#pragma once

#include "engine/base/Event.h"
#include "engine/base/Log.h"

#include <exception>
#include <string>

namespace engine {

// What is told in the middle of somebody's work, which no listener may disturb: the error of one is logged,
// the others still hear it, and who was destroyed hears nothing more.
template <class... A> class News : public Event<A...> {
public:
    explicit News(const char* what) : m_what(what) {}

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
                Log::Exception(error, std::string("Told that ") + m_what + ", a listener failed");
            }
        }
    }

private:
    const char* m_what;
};

} // namespace engine
