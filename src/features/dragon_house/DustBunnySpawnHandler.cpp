#include "features/dragon_house/DustBunnySpawnHandler.h"

#include "engine/base/Pending.h"

namespace game {

int DustBunnySpawnHandler::GetVisibleBunniesCount() {
    PENDING("there are no dust bunnies");
    return 0;
}
int DustBunnySpawnHandler::GetSecondsUntilNextSpawn() {
    return 0;
}

bool DustBunnySpawnHandler::HasBunnies(std::uint64_t) {
    return false;
}
bool DustBunnySpawnHandler::DoesReleaseBunnyOnTap(const DrawnObject&) {
    PENDING("no dust bunnies hide in objects");
    return false;
}

} // namespace game
