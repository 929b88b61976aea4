#include "ui/widgets/TrackMarkers.h"

#include "engine/anim/StateSwitch.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(TrackMarkers)

// The bar lies within a rim, and the markers stand on it, too: one at the very end is reached when it is
// full.
void TrackMarkers::AfterTick() {
    if (!bar || !markers) return;
    const auto shareOf = [](float x, const Rect& whole) { return (x - whole.x) / whole.width; };
    const float reached = shareOf(bar->WorldArea().Right(), bar->Above()->WorldArea());
    const Rect track = RectTransform::Of(markers.Get())->WorldArea();
    constexpr float k_rounding = 0.001f;
    const char* beyond = "Next";
    for (const auto& marker : markers->Children()) {
        auto* look = marker->Get<StateSwitch>();
        if (!look || !marker->IsActive()) continue;
        const bool isReached =
            bar->Owner()->IsActive() && shareOf(marker->Position().x, track) <= reached + k_rounding;
        look->SetState(isReached ? "Reached" : std::exchange(beyond, "Ahead"));
    }
}

} // namespace game
