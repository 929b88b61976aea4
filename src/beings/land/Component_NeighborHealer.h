#pragma once

#include "data/time/Timer.h"
#include "engine/object/Component.h"

#include <optional>

namespace game {

// Heals the four tiles around its board object, and is gone then. It waits until it lives and some time has
// passed, or until it is tapped.
class Component_NeighborHealer : public engine::Component {
    COMPONENT(Component_NeighborHealer, engine::Component)

public:
    void Tapped();
    void NeighborWasHealed(); // its own tile heals, too

    void Tick() override;

private:
    void HealNeighbors();

    Timer m_countDown{10};
    std::optional<Timer> m_pulse; // on its way to the neighbours
};

} // namespace game
