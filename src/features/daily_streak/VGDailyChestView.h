#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"

#include <optional>

namespace engine {
class SpriteRenderer;
}

namespace game {

// The plinth on which a chest appears every day. Its flames are high when there is one.
class VGDailyChestView : public engine::Component {
    COMPONENT(VGDailyChestView, engine::Component)
public:
    engine::Ref<engine::SpriteRenderer> Chest;
    engine::Ref<engine::Object> LargeFlames, SmallFlames, SkyRays, ClaimSign;
    FIELDS(VGDailyChestView, Chest, LargeFlames, SmallFlames, SkyRays, ClaimSign)

    static void Place(); // in the camp; one that stands there already stays
    static std::optional<engine::Vec2> ChestPlace();

    void BeginOnFirstFrame() override;

private:
    engine::Routine ShowState();
    void Render();
};

} // namespace game
