#pragma once

#include "features/events/LiveEventDocument.h"

namespace game {

// What the analytics hear of live events.
namespace EventAnalytics {

void SendFunnel(const std::string& step); // "visible", "click", "over" and so on, of the current event
void SendFeatureState(const std::string& featureId, const std::string& state,
                      const std::string& failReason = {});
void SendScore(GameActionTypeID action, const MatchObjectDefinition* target, int points, int multiplier);
void SendReward(int tier, const MatchObjectDefinition& reward, int count);
void SendOver(bool isTaken, const MatchObjectDefinition* offered, float shareOfTier, int cost);
void SendDouble(const std::string& step, int spin, int gems, int totalObjects,
                const std::vector<int>& doubled);

} // namespace EventAnalytics
} // namespace game
