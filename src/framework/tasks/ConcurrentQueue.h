#pragma once

#include "engine/base/Errors.h"

#include <deque>
#include <mutex>
#include <vector>

namespace game {

// First in, first out, for any number of threads. Each call is whole by itself; between two, others may act.
template <class T> class ConcurrentQueue {
public:
    ConcurrentQueue() = default;
    explicit ConcurrentQueue(const std::vector<T>& elements) : m_elements(elements.begin(), elements.end()) {}

    std::size_t Count() const {
        const std::lock_guard lock(m_mutex);
        return m_elements.size();
    }
    void Enqueue(T element) {
        const std::lock_guard lock(m_mutex);
        m_elements.push_back(std::move(element));
    }
    // These two throw when the queue is empty.
    T Dequeue() {
        const std::lock_guard lock(m_mutex);
        T element = std::move(First());
        m_elements.pop_front();
        return element;
    }
    T Peek() {
        const std::lock_guard lock(m_mutex);
        return First();
    }
    void Clear() {
        const std::lock_guard lock(m_mutex);
        m_elements.clear();
    }
    std::vector<T> ToArray() const {
        const std::lock_guard lock(m_mutex);
        return {m_elements.begin(), m_elements.end()};
    }

private:
    T& First() {
        if (m_elements.empty()) throw engine::InvalidOperation("Queue empty.");
        return m_elements.front();
    }

    mutable std::mutex m_mutex;
    std::deque<T> m_elements;
};

} // namespace game
