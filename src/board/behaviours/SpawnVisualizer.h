#pragma once

#include "engine/object/Component.h"

#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace game {

class DrawnObject;

// Beside the picture of an object that gives something a few times: one sprite for each time that is left.
class SpawnVisualizer : public engine::Component {
    COMPONENT(SpawnVisualizer, engine::Component)

public:
    void Tick() override;

private:
    bool Begin();

    std::vector<engine::SpriteRenderer*> m_visualizers;
    engine::Ref<DrawnObject> m_drawnObject;
};

} // namespace game
