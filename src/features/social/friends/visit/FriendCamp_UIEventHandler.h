/*
 * Declares the component that, once on being set up, fills a portrait and four labels from the
 * model of the player whose camp is open.
 */
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
}

namespace game {

class Portrait;

// Says whose camp the player visits.
class FriendCamp_UIEventHandler : public engine::Component {
    COMPONENT(FriendCamp_UIEventHandler, engine::Component)
public:
    engine::Ref<Portrait> Face;
    engine::Ref<engine::Label> CampName, DragonPower, Score, Stars;
    FIELDS(FriendCamp_UIEventHandler, Face, CampName, DragonPower, Score, Stars)

    void SetUpOnCreate() override;
};

} // namespace game
