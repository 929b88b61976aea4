#pragma once

#include "data/time/Timer.h"
#include "engine/object/Component.h"

namespace engine {
class Label;
}

namespace game {

// Shows when the next energy comes, and gives it to the player then: energy only grows while one of these is
// on the screen, but makes up for all the time before.
class Component_EnergyAppointment final : public engine::Component {
    COMPONENT(Component_EnergyAppointment, engine::Component)

public:
    engine::Ref<engine::Label> m_labelTime;
    FIELDS(Component_EnergyAppointment, m_labelTime)

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    void Update();

    Timer m_secondTimer;
};

} // namespace game
