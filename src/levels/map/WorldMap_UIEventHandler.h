#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "game/Singleton.h"

namespace game {

// What the screen shows around the world map.
class WorldMap_UIEventHandler : public Singleton<WorldMap_UIEventHandler> {
    COMPONENT(WorldMap_UIEventHandler, engine::Component)
public:
    engine::Ref<engine::Object> RateButton;
    engine::Ref<engine::Label> Label_StarCount; // of all levels
    FIELDS(WorldMap_UIEventHandler, RateButton, Label_StarCount)

    void HideRateButton();
    void Event_StarCountPressed();
    void CampButtonClicked();
    void SkipToLastLevelButtonClicked();
    METHODS(WorldMap_UIEventHandler, Event_StarCountPressed, CampButtonClicked, SkipToLastLevelButtonClicked)

    void BeginOnFirstFrame() override;
};

} // namespace game
