#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "game/Singleton.h"

namespace game {

// What the screen shows around the world map.
class WorldMap_UIEventHandler : public Singleton<WorldMap_UIEventHandler> {
    COMPONENT(WorldMap_UIEventHandler, engine::Component)
public:
    engine::Ref<engine::Object> RateButton;
    FIELDS(WorldMap_UIEventHandler, RateButton)

    void HideRateButton();
    void CampButtonClicked();
    void SkipToLastLevelButtonClicked();
    METHODS(WorldMap_UIEventHandler, CampButtonClicked, SkipToLastLevelButtonClicked)
};

} // namespace game
