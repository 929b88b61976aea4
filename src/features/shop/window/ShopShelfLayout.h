#pragma once

#include "engine/base/Math.h"
#include "features/shop/ShopV2Manager.h"

namespace engine {
class Object;
}

namespace game {

class VGScrollView;

// Where the parts of the shop's paper lie. Wide screens have two rows that run sideways, upright ones two
// columns that run down; what stays beside them is at the left or above. Zazo stands over his things.
struct ShopShelfLayout {
    ShopShelfLayout(engine::Vec2 panel, ShopV2Manager::ShopV2_Tab_Behavior tab, bool hasPinned);

    engine::Vec2 panel;
    bool isWide;
    bool runsSideways = isWide;
    engine::Vec2 card;
    int lines;                              // rows or columns
    engine::Rect list, pinned, zazo, clock; // from the panel's upper left, downwards

    void FitTo(std::size_t cards); // few stand in the middle, and are wider
    void Apply(VGScrollView& view) const;
    void Put(engine::Object& part, engine::Rect place) const;
    float TabWidth(float room, std::size_t count) const;

    struct Spot {
        int row, column;
    };
    static Spot SpotOf(std::size_t index);
};

} // namespace game
