#pragma once

#include "engine/object/Component.h"

namespace game {

class Component_ProgressMeter;

// Where a room shows its mood. It belongs to the square on which it stands.
class DragonHouse_Component_Room : public engine::Component {
    COMPONENT(DragonHouse_Component_Room, engine::Component)
public:
    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    engine::Ref<Component_ProgressMeter> m_label;
    int m_zone = 0;
    int m_shown = -1;
};

} // namespace game
