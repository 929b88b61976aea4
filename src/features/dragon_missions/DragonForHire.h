#pragma once

#include "beings/dragons/DragonMissionDragonAttribute.h"

#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;
struct DragonMission;
struct DragonMissionMasteryLevelConfig;

// A dragon that the player doesn't own, for one mission.
struct DragonForHire {
    const MatchObjectDefinition* DragonDefinition = nullptr;
    std::string Name;
    DragonMissionDragonAttribute Attribute = DragonMissionDragonAttribute::Any; // that was asked for
    int NumSlots = 1;                                                           // of the mission
    float AttributeGemCostPerDP = 1;

    int GetPremiumCost() const; // gems
};

// One for each row of their table, about as strong as the mission needs it.
std::vector<DragonForHire> GetDragonsForHire(DragonMissionDragonAttribute attribute,
                                             const DragonMission& mission,
                                             const DragonMissionMasteryLevelConfig& level);

} // namespace game
