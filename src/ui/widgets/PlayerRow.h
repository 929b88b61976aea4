#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>

namespace engine {
class Label;
}

namespace game {

class Portrait;

// A player in a list. What can be done for him stands at its right end, "End".
class PlayerRow : public engine::Component {
    COMPONENT(PlayerRow, engine::Component)
public:
    engine::Ref<Portrait> Face;
    engine::Ref<engine::Label> PlayerName, DragonPower, StarCount;
    FIELDS(PlayerRow, Face, PlayerName, DragonPower, StarCount)

    void Show(const std::string& name, const std::string& picture, int dragonPower, int stars);
};

} // namespace game
