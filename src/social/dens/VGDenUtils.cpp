#include "social/dens/VGDenUtils.h"

#include "engine/base/Pending.h"

namespace game {

void VGDenUtils::OnDragonPowerChanged(int) {
    PENDING("no dragon power opens the dens");
}

} // namespace game
