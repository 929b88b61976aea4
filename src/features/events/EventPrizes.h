#pragma once

#include "features/beacons/BeaconMissionManager.h"
#include "features/events/VGEventDefinition.h"
#include "levels/Goods.h"

namespace game {

struct SaveData_Event;

// What the points of a live event bring.
namespace EventPrizes {

using Reward = BeaconMissionManager::Reward;

FeatureBeaconType BeaconOf(VGEventType type); // with which the prizes grow
Reward At(const VGEventDefinition& event, int tier, int levelsAbove = 0);
// As the player's record has it, if he has reached it.
Reward Shown(const VGEventDefinition& event, const SaveData_Event* record, int tier);
void Remember(const VGEventDefinition& event, SaveData_Event& record);

// In the order in which points reach them. Between two of his prizes the player may get what it takes to
// share in those of his den; that one has no tier.
struct Step {
    int points = 0;
    std::optional<int> tier;
};
std::vector<Step> StepsOf(const VGEventDefinition& event);
VGEventProgress ProgressOn(const std::vector<Step>& steps, int points); // its level is the next step

// Those of the tiers from one up to another.
Goods GoodsOf(const VGEventDefinition& event, int from, int to);

int TiersReached(const SaveData_Event& record);

} // namespace EventPrizes
} // namespace game
