#pragma once

#include "data/Globals.h"
#include "ui/GuiManager.h"

#include <vector>

namespace game {

template <class T> struct ElementWeightPair {
    T Element;
    float Weight = 0;
};

// A list that only grows, from which an element is chosen at random by its weight.
template <class T> class WeightedList {
public:
    std::vector<ElementWeightPair<T>> Elements;

    void Add(T element, float weight) { Elements.push_back({std::move(element), weight}); }

    // Null, and a report, outside the list.
    const ElementWeightPair<T>* operator[](int index) const {
        if (index >= 0 && index < int(Elements.size())) return &Elements[index];
        GuiManager::ErrorMessage("Trying to access element in WeightedList that is out of bounds.");
        return nullptr;
    }

    // The element type's default when the list is empty.
    T GetRandomElementWeighted() const {
        const auto chosen = Globals::PickWeighted(Elements, [](const auto& pair) { return pair.Weight; });
        return chosen == Elements.end() ? T{} : chosen->Element;
    }
};

} // namespace game
