#pragma once

#include "engine/object/Component.h"

#include <string>

namespace game {

// A tap copies the game's version and the player's ids, so that they can be sent to the customer support.
class VGIdClipboardCopier : public engine::Component {
    COMPONENT(VGIdClipboardCopier, engine::Component)
public:
    void OnTap();
    METHODS(VGIdClipboardCopier, OnTap)

    static std::string IdText();
};

} // namespace game
