#pragma once

#include "engine/base/Enum.h"

namespace engine {

// How a value gets from its start to its end. The numbers are those that templates and tables may hold.
// Punch swings away and comes back: it ends at the start value.
ENUM(Ease, int, InQuad = 0, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
     InQuint, OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
     InOutCirc, Linear, Spring, InBounce, OutBounce, InOutBounce, InBack, OutBack, InOutBack, InElastic,
     OutElastic, InOutElastic, Punch)

ENUM(TweenLoop, int, None = 0, Restart = 1, PingPong = 2)

// The share of the way done at the share t of the time; both run from 0 to 1.
float Eased(Ease ease, float t);

} // namespace engine
