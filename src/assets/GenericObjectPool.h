#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace game {

// Keeps what takes long to make until somebody needs one again.
template <class T> class GenericObjectPool {
public:
    explicit GenericObjectPool(std::function<T()> make, std::function<void(T&)> end = {}, int capacity = 1024)
        : m_make(std::move(make)), m_end(std::move(end)), m_capacity(capacity) {}
    GenericObjectPool(GenericObjectPool&&) = default;
    ~GenericObjectPool() { Free(); }

    int Capacity() const { return m_capacity; }
    int Count() const { return int(m_kept.size()); }

    T Acquire() {
        if (m_kept.empty()) return m_make();
        T object = std::move(m_kept.back());
        m_kept.pop_back();
        return object;
    }
    // To give one back twice does no harm. What finds no room ends.
    void Release(T object) {
        if (std::ranges::find(m_kept, object) != m_kept.end()) return;
        m_kept.push_back(std::move(object));
        if (Count() > m_capacity) Free(1);
    }
    void Fill(int count) {
        while (Count() < std::min(count, m_capacity)) m_kept.push_back(m_make());
    }
    void Free(int count = -1) { // -1: all
        for (int left = count < 0 ? Count() : std::min(count, Count()); left > 0; --left) {
            if (m_end) m_end(m_kept.back());
            m_kept.pop_back();
        }
    }

private:
    std::function<T()> m_make;
    std::function<void(T&)> m_end;
    int m_capacity;
    std::vector<T> m_kept;
};

} // namespace game
