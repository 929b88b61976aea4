#include "board/objects/discovery/HUD_Button_Discovery.h"

#include "engine/base/Pending.h"

namespace game {

bool HUD_Button_Discovery::WantsToShow() {
    PENDING("the button for discoveries");
    return false;
}

} // namespace game
