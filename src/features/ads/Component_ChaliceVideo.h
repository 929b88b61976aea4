#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Object;
}

namespace game {

// On the world map: offers videos for chalices. On their bar while they aren't full; in a level's panel while
// its price is missing, and today's videos can make it up.
class Component_ChaliceVideo : public engine::Component {
    COMPONENT(Component_ChaliceVideo, engine::Component)
public:
    engine::Ref<engine::Object> rewardedVideoButton;
    FIELDS(Component_ChaliceVideo, rewardedVideoButton)

    void WatchRewardedVideoButtonClicked();
    METHODS(Component_ChaliceVideo, WatchRewardedVideoButtonClicked)

    void Tick() override;

private:
    bool IsWanted() const;
};

} // namespace game
