/*
 * Answers no to every request to offer the video reward.
 */
#include "ads/HUD_Button_Ad.h"

#include "engine/base/Pending.h"

namespace game {

bool HUD_Button_Ad::WantsToShow() {
    PENDING("rewards for videos");
    return false;
}

} // namespace game
