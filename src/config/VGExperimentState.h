#pragma once

#include "ads/W2EExperimentData.h"
#include "beings/homes/ScalableDragonsExperimentData.h"

namespace game {

struct NotificationExperimentData {
    bool AutoEnableNotifications = true; // players needn't switch them on, and can't switch them off
};

// What experiments set in the game's features. So far only what is read, with its defaults.
struct VGExperimentConfig {
    game::NotificationExperimentData NotificationExperimentData;
    game::W2EExperimentData W2EExperimentData;
    game::ScalableDragonsExperimentData ScalableDragonsExperimentData;
};

class VGExperimentState {
public:
    static inline VGExperimentConfig Data;
};

} // namespace game
