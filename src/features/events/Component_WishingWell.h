#pragma once

#include "board/behaviours/TakesObjects.h"
#include "engine/object/Component.h"

namespace game {

// The well of a live event: what the player throws in buys a wish.
class Component_WishingWell : public engine::Component, public TakesObjects {
    COMPONENT(Component_WishingWell, engine::Component)

public:
    bool CanThrowItemIntoWishingWell(const DrawnObject& item) const;
    bool TryThrowItemIntoWishingWell(DrawnObject& item); // true: the well has it now

    bool CanTake(const DrawnObject& object) const override { return CanThrowItemIntoWishingWell(object); }
    bool TryTake(DrawnObject& object) override { return TryThrowItemIntoWishingWell(object); }
};

} // namespace game
