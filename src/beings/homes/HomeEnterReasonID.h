#pragma once

#include "engine/base/Enum.h"

namespace game {

// Why a dragon goes into a home: to sleep until it can work again, or because others need its room outside.
ENUM(HomeEnterReasonID, int, Sleep = 0, Relax)

} // namespace game
