#pragma once

#include "save/records/features/SaveData_DragonMissions.h"

#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;
struct DragonMissionParams;
struct DragonMissionWorld;

// What the missions tell the analytics.
namespace DragonMissionEvents {

using FTUE = SaveData_DragonMissionFTUE::DragonMissionFTUEState;

void SendFtue(const std::string& step, const std::string& type);
void SendFtue(FTUE step, const std::string& type);
void SendBeaconFunnel(const std::string& type);
void SendWorldFunnel(const std::string& step, const DragonMissionWorld& world);
void SendMasteryStats();
void SendVisitBegins(); // of the map, told like that of a level
void SendVisitEnds(double seconds, double idleSeconds);

// One name for all tries of a mission until the game ends.
std::string RunIdOf(const std::string& missionId);

struct Details {
    int skipPrice = 0;
    const DragonMissionParams* chosen = nullptr;             // until the mission runs
    const SaveData_DragonMissionInstance* claimed = nullptr; // it runs no more
};
void SendMissionFunnel(const std::string& step, const std::string& missionId, const Details& details = {});

struct ChosenDragon {
    const MatchObjectDefinition* kind;
    int gems = 0;
    bool isAutofilled = false, isAtHome = false;
    int place = 0;
};
void SendDragonFunnel(const std::string& type, const std::string& missionId, const ChosenDragon& dragon);
void SendBoost(const std::string& step, const std::string& missionId, const std::string& boosterId, int gems,
               int place);

using Instance = SaveData_DragonMissionInstance;
using Reward = SaveData_DragonMissionReward;
void SendMissionReward(const Instance& mission, const std::string& type, const Reward& reward);
void SendBonusChest(const Instance& mission, const Reward& reward, int gems, int place);

} // namespace DragonMissionEvents
} // namespace game
