#pragma once

#include "engine/draw/Material.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {
class Object;
class SpriteRenderer;
} // namespace engine

namespace game {

// Everything below an object flashes for a moment, in white or in another hue. One that flashes already goes
// on as it is.
class Flasher : public engine::Component {
    COMPONENT(Flasher, engine::Component)

public:
    static void FlashWhite(engine::Object* root);
    static void NudgeHue(engine::Object* root, bool flashAlso);

    void AfterTick() override;
    void OnDestroyed() override;

private:
    struct Flash {
        engine::Ref<engine::SpriteRenderer> renderer;
        engine::MaterialPtr before, during;
    };

    static void Begin(engine::Object* root, float hue, float value);
    void Show(float share); // 1 at first, 0 at the end

    float m_hue = 0, m_value = 0; // that it adds at first
    float m_secondsElapsed = 0;
    std::vector<Flash> m_flashes;
};

} // namespace game
