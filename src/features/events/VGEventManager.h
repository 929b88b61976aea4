#pragma once

#include "data/time/TimeFormatUtils.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

#include <memory>
#include <string>

namespace game {

class MatchObjectDefinition;
enum class GameActionTypeID : int;

ENUM(VGEventType, int, Grinding = 0, Merge5, MergeCombo, CampAndChill, WishingWell, DenChest)
ENUM(EventState, int, Pending = 0, Countdown, Live, Finished)

// What the server says of a live event.
struct VGEventDefinition {
    VGEventType eventType = VGEventType::Grinding;
    EventState state = EventState::Pending;
    bool nerfSellValues = false;  // in its level everything sells for 1
    bool hideMergePoints = false; // merges there don't show their points
    bool HasWishingWell = false;
    engine::OrderedMap<int, std::string> CurrencyToPrefabNameDict; // objects by the points they stand for

    static std::string FormatTimeSpan(engine::TimeSpan span) { return TimeFormatUtils::InTwoUnits(span); }
};

class VGEventManager {
public:
    static inline std::shared_ptr<const VGEventDefinition> eventDefinition; // null: there is none now

    // In its own level, while it is live. There is an event definition then.
    static bool IsPlayerInEventLevelAndEventIsPlayable();

    // The points that the current event gives for it.
    static int GetActionRewardValue(GameActionTypeID action, const MatchObjectDefinition* target, int count);
};

} // namespace game
