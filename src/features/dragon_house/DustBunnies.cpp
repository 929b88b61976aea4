/*
 * Answers 0 both for the visible bunnies and for the seconds until the next spawn.
 */
#include "features/dragon_house/DustBunnies.h"

#include "engine/base/Pending.h"

namespace game {

int DustBunnies::GetVisibleBunniesCount() {
    PENDING("there are no dust bunnies");
    return 0;
}
int DustBunnies::GetSecondsUntilNextSpawn() {
    return 0;
}

} // namespace game
