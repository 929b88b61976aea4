#pragma once

#include "features/events/LiveEventDocument.h"

namespace game {

struct SaveData_Event;
struct SaveData_Experiment;

// What the analytics hear of live events.
namespace EventAnalytics {

// "entered", or why there is none any more: "no_data", "load_failed".
void SendExperiment(const std::string& type, const SaveData_Experiment* experiment);
void SendFunnel(const std::string& step); // "visible", "click", "over" and so on, of the current event
void SendFeatureState(const std::string& featureId, const std::string& state,
                      const std::string& failReason = {});
void SendScore(GameActionTypeID action, const MatchObjectDefinition* target, int points, int multiplier);
void SendReward(int tier, const MatchObjectDefinition& reward, int count);
void SendDenReward(const SaveData_Event& past, int place, const MatchObjectDefinition& reward);
// "join", "open" or "end". Without a size the group's isn't known.
void SendLeaderboard(const std::string& eventId, const std::string& step, int rank, int groupSize = 0);
void SendEndInfo(const SaveData_Event& record, const std::string& step); // why its end says what it says
void SendServerError(const std::string& type);                           // of events between dens
void SendOver(bool isTaken, const MatchObjectDefinition* offered, float shareOfTier, int cost);
void SendDouble(const std::string& step, int spin, int gems, int totalObjects,
                const std::vector<int>& doubled);

ENUM(WishingWellEventType, int, pay_coin = 0, pay_gems, pay_frog, start, expired, share, debug)
void SendWell(WishingWellEventType type); // with the wish that lasts
void SendWishingCoin(GameActionTypeID action, const MatchObjectDefinition& coin);

} // namespace EventAnalytics
} // namespace game
