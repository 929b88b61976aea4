#pragma once

#include "engine/object/Component.h"

#include <vector>

namespace game {

// A nest shows the eggs that are still in it: one for each tap that it has left.
class Component_Nest : public engine::Component {
    COMPONENT(Component_Nest, engine::Component)

public:
    std::vector<engine::Ref<engine::Object>> m_eggGameObjectRenderers;
    FIELDS(Component_Nest, m_eggGameObjectRenderers)

    void UpdateEggVisibility(int eggsLeftInNest);
    void BeginOnFirstFrame() override;
};

} // namespace game
