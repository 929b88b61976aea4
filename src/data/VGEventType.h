#pragma once

#include "engine/base/Enum.h"

namespace game {

// The kinds of live events.
ENUM(VGEventType, int, Grinding = 0, Merge5, MergeCombo, CampAndChill, WishingWell, DenChest)

} // namespace game
