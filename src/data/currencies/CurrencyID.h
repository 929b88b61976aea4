#pragma once

#include "engine/base/Enum.h"

namespace game {

// Saved and sent as numbers. To players Emblems are coins, Stone is stone bricks, Premium is gems, Energy is
// chalices and Dust is dragon dust.
ENUM(CurrencyID, int, NONE = 0, Emblems, Stone, Premium, Energy, Life, Booster_Shovel, Booster_Bomb,
     Booster_Swapper, Rewarded, Dust, DragonMission_Energy)

} // namespace game
