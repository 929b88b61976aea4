#pragma once

#include "engine/base/Enum.h"

namespace game {

// Kinds of dragons by what they do best. Names stand in tables.
ENUM(MonsterTypeID, int, NONE = 0, RANDOM, Normal, Harvester, Builder, Zoomer, Defender, Worker, Trophy,
     Miner, Attacker, Matcher, Bomber, Alchemist, Healer, TreasureHunter)

} // namespace game
