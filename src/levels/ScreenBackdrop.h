#pragma once

#include "engine/draw/Camera.h"
#include "engine/object/Ref.h"

#include <vector>

namespace game {

// Shows a still of the world behind a popup that covers it, so that the world needn't be drawn.
class ScreenBackdrop : public engine::Component {
    COMPONENT(ScreenBackdrop, engine::Component)
public:
    void RequestFreezeFrame();
    void DisableFreezeFrame();

    void SetUpOnCreate() override;

private:
    struct Frozen {
        engine::Ref<engine::Camera> camera;
        engine::LayerMask saw;
    };
    std::vector<Frozen> m_frozen;
};

} // namespace game
