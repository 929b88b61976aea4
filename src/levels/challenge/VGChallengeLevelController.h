#pragma once

#include "game/Singleton.h"

namespace game {

// The countdown of a level that is played against the clock.
class VGChallengeLevelController : public Singleton<VGChallengeLevelController> {
    COMPONENT(VGChallengeLevelController, engine::Component)
public:
    float TimeLeftInSeconds() const { return timeLeftInSeconds; }
    void OnExtraTimePurchased();
    void OnExtraTimeCancelled();

private:
    float timeLeftInSeconds = -1; // below 0: not set yet
};

} // namespace game
