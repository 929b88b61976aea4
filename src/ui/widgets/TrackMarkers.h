#pragma once

#include "engine/object/Ref.h"
#include "engine/ui/CanvasPart.h"

namespace engine {
class Object;
}

namespace game {

// The markers on a bar: "Reached" where the bar has been, "Next", and "Ahead". Screens only set the bar.
class TrackMarkers : public engine::CanvasPart {
    COMPONENT(TrackMarkers, CanvasPart)
public:
    engine::Ref<engine::RectTransform> bar;
    engine::Ref<engine::Object> markers; // each with a StateSwitch
    FIELDS(TrackMarkers, bar, markers)

    void AfterTick() override;
};

} // namespace game
