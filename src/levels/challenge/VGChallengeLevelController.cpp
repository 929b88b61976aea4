#include "levels/challenge/VGChallengeLevelController.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(VGChallengeLevelController)

void VGChallengeLevelController::OnExtraTimePurchased() {
    PENDING("levels have no countdown");
}
void VGChallengeLevelController::OnExtraTimeCancelled() {
    PENDING("levels have no countdown");
}

} // namespace game
