#pragma once

#include "engine/object/Component.h"

namespace game {

class DrawnObject;

// The well of a live event: what the player throws in buys a wish.
class Component_WishingWell : public engine::Component {
    COMPONENT(Component_WishingWell, engine::Component)

public:
    bool CanThrowItemIntoWishingWell(const DrawnObject& item) const;
    bool TryThrowItemIntoWishingWell(DrawnObject& item); // true: the well has it now
};

} // namespace game
