#pragma once

#include "engine/object/Component.h"

namespace game {

// Shows a still of the world behind a popup instead of the live one.
class ScreenBackdrop : public engine::Component {
    COMPONENT(ScreenBackdrop, engine::Component)
public:
    void RequestFreezeFrame();
    void DisableFreezeFrame();
};

} // namespace game
