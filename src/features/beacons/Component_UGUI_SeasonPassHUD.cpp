/*
 * A static hook for changes of dragon power, callable without an instance.
 */
#include "features/beacons/Component_UGUI_SeasonPassHUD.h"

#include "engine/base/Pending.h"

namespace game {

void Component_UGUI_SeasonPassHUD::OnDragonPowerChanged() {
    PENDING("the season pass has no button");
}

} // namespace game
