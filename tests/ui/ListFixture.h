/*
 * Gives list tests numbered elements that are equal by value, not by address, and fills a list
 * with 0 to count - 1.
 */
#pragma once

#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "ui/lists/VGScrollView.h"

namespace game {

struct NumberData : VGScrollViewElementData {
    explicit NumberData(int number) : number(number) {}
    int number;
    bool Equals(const VGScrollViewElementData& other) const override {
        // Another data type gives null and so counts as unequal.
        const auto* same = dynamic_cast<const NumberData*>(&other);
        return same && same->number == number;
    }
};

inline void Fill(VGScrollView& list, int count) {
    for (int i = 0; i < count; ++i) list.AddElement(std::make_shared<NumberData>(i));
}

} // namespace game
