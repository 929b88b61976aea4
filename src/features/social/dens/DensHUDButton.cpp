#include "features/social/dens/DensHUDButton.h"

#include "engine/base/Pending.h"

namespace game {

void DensHUDButton::Refresh(bool) {
    PENDING("the dens");
}

} // namespace game
