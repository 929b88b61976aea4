#pragma once

#include "engine/base/DateTime.h"
#include "features/events/LiveEventDocument.h"

namespace game {

// The chests that a live event sells in its level. The small one is free every three hours.
class VGGachaManager {
public:
    ENUM_IN_CLASS(GachaLevel, int, Small = 0, Medium, Large, ExtraLarge)

    static bool IsGachaUnlocked();                             // after some healed land, or some points
    static const LiveEventGachaTierRO* Find(GachaLevel level); // null when it can't be sold
    static engine::TimeSpan TimeUntilFree();                   // zero: now
    static bool IsFree(GachaLevel level);
    static bool Purchase(GachaLevel level);
};

} // namespace game
