#include "ui/widgets/TrackMarkers.h"

#include "engine/anim/StateSwitch.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(TrackMarkers)

void TrackMarkers::AfterTick() {
    if (!bar || !markers) return;
    const float reached = bar->Owner()->IsActive() ? bar->WorldArea().Right() : bar->WorldArea().x;
    const float rounding = bar->Above()->WorldArea().width / 1000;
    const char* beyond = "Next";
    for (const auto& marker : markers->Children()) {
        auto* look = marker->Get<StateSwitch>();
        if (!look || !marker->IsActive()) continue;
        const bool isReached = bar->Owner()->IsActive() && marker->Position().x <= reached + rounding;
        look->SetState(isReached ? "Reached" : std::exchange(beyond, "Ahead"));
    }
}

} // namespace game
