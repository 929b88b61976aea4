#pragma once

#include "engine/object/Frame.h"
#include "engine/object/Ref.h"

#include <algorithm>
#include <vector>

namespace engine {

// The components of one class that have something to do, such as players that play. Each is asked once a
// frame to `bool Work()`, and left alone after it says false, so that resting ones cost nothing.
template <class T> class WorkList {
public:
    explicit WorkList(FramePhase phase) { Frame::On(phase, {this, &WorkList::Run}); }

    void Add(T* worker) {
        const auto known = [&](const Ref<T>& other) { return other.Get() == worker; };
        if (std::ranges::none_of(m_workers, known)) m_workers.push_back(worker);
    }

private:
    void Run() {
        const std::size_t count = m_workers.size(); // others may come meanwhile
        for (std::size_t i = 0; i < count; ++i) {
            const Ref<T> worker = m_workers[i];
            if (!worker || !worker->Work()) m_workers[i] = nullptr;
        }
        std::erase_if(m_workers, [](const Ref<T>& worker) { return !worker; });
    }

    std::vector<Ref<T>> m_workers;
};

} // namespace engine
