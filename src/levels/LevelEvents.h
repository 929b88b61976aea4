#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

class Level;
class MatchObjectDefinition;
struct LevelData;

ENUM(EnumLevelEndStatus, int, SUCCESS = 1, LOSE, LEAVE, CAMP, RESTART, EVENT_OVER, DRAGON_HOME,
     DRAGON_MISSIONS)

// How a level was played.
namespace VGAnalyticsHelper {

// The land that is still dead.
struct DeadLand {
    int tiles = 0, immune = 0, lifeNeeded = 0;
    static DeadLand OfBoard();
};

void SendStartLevelEvent(const Level& level);
void SendEndLevelEvent(const Level& level, EnumLevelEndStatus status,
                       const DeadLand& land = DeadLand::OfBoard());
void SendEndMissionsEvent(const std::string& levelId, float seconds, int missions, int idleSeconds);
void SendEndLevelEventForLiveEventOver(const LevelData& level); // that the player had left before
// Something that the player could take home from a won level.
void SendLevelRewardEvent(const std::string& levelId, const MatchObjectDefinition& kind, bool isTaken,
                          int price);
// What lies on the board, and which kinds were harvested.
void SendItemListEvent();
void SendDragonHouseItemList();
void SendHarvestInfoEvent(const Level& level);

} // namespace VGAnalyticsHelper
} // namespace game
