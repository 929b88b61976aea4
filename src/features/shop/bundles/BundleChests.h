#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace game {

class Component_ProgressMeter;

// Shows over a bundle's chest how long it is for sale.
class Component_BundleClock : public engine::Component {
    COMPONENT(Component_BundleClock, engine::Component)
public:
    void Tick() override;

private:
    engine::Ref<Component_ProgressMeter> m_meter;
    int m_shownSeconds = -1;
};

} // namespace game
