#include "features/social/dens/VGDenUtils.h"

#include "board/objects/BoardHooks.h"
#include "engine/base/Pending.h"

namespace game {

static const bool s_denChests = (BoardHooks::IsChestOfItsOwnKind = VGDenUtils::IsDenChest, true);

void VGDenUtils::OnDragonPowerChanged(int) {
    PENDING("no dragon power opens the dens");
}

} // namespace game
