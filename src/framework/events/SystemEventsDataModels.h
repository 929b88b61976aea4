#pragma once

#include "engine/object/Ref.h"

// What comes with system events that need more than one value.
namespace game {

class DrawnObject;
class Goal;

struct OnDragonCreatedData { // also when one is sold
    int DragonPower = 0;
    engine::Ref<game::DrawnObject> DrawnObject;
};

struct StarQuestProgress {
    int goalIndex = 0;
    const Goal* goal = nullptr; // the level owns it
};

struct StarQuestComplete {
    int goalIndex = 0;
    const Goal* goal = nullptr;
    float feedbackDelay = 0; // seconds
};

} // namespace game
