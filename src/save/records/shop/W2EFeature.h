#pragma once

#include "engine/base/Enum.h"

namespace game {

// What players can get for a video.
ENUM(W2EFeature, int, Undefined = 0, DuplicateItem, QuestSkip, ChestRoom, RefillRenewableCurrency)

} // namespace game
