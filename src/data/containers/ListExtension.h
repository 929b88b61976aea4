#pragma once

#include "engine/base/Errors.h"
#include "engine/base/Random.h"

#include <vector>

namespace game {

// Draws from lists that must not be empty; both throw OutOfRange for one that is.
class ListExtension {
public:
    template <class T> static const T& RandomItem(const std::vector<T>& list) {
        if (list.empty()) throw engine::OutOfRange("Cannot select a random item from an empty list");
        return list[engine::Random::Shared().Int(0, int(list.size()))];
    }
    template <class T> static T RemoveRandom(std::vector<T>& list) {
        if (list.empty()) throw engine::OutOfRange("Cannot remove a random item from an empty list");
        const auto chosen = list.begin() + engine::Random::Shared().Int(0, int(list.size()));
        T item = std::move(*chosen);
        list.erase(chosen);
        return item;
    }
};

} // namespace game
