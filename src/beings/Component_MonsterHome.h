#pragma once

#include "engine/object/Component.h"

namespace game {

// Makes a board object a home for dragons.
class Component_MonsterHome : public engine::Component {
    COMPONENT(Component_MonsterHome, engine::Component)

public:
    float SleepSeconds() const; // of one dragon, whatever shortens it

    void BeginOnFirstFrame() override;
    void OnDestroyed() override;
};

} // namespace game
