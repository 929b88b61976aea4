#pragma once

#include "engine/base/Enum.h"

#include <functional>

namespace game {

// Rewarded videos that take the place of gems or of waiting.
class W2EManager {
public:
    ENUM_IN_CLASS(Feature, int, Undefined = 0, DuplicateItem, QuestSkip, ChestRoom, RefillRenewableCurrency)

    static bool IsW2EAvailable(Feature feature, int gemCost);
    // False when it isn't available; else the action runs once the video has been watched.
    static bool TryPlayW2EVideo(Feature feature, int gemCost, std::function<void()> onWatched);
};

} // namespace game
