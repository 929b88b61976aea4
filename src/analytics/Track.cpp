#include "analytics/Track.h"

#include "engine/base/Pending.h"

namespace game {

void Track::SpendGems_UnlockChest(int) {
    PENDING("the older analytics events aren't sent");
}

} // namespace game
