#include "shop/FlyByShopsManager.h"

#include "engine/base/Pending.h"

namespace game {

void FlyByShopsManager::Init() {
    PENDING("no offers come flying over the board");
}

} // namespace game
