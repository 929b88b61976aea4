#pragma once

#include "engine/object/Routine.h"

namespace game {

// Who merged on what he needed as a key, or threw it away, isn't stuck: the wind brings another one, while
// the level is played.
engine::Routine BringLostKeys();

} // namespace game
