#pragma once

#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "framework/infra/Singleton.h"

namespace game {

// What the screen shows around the world map.
class WorldMap_UIEventHandler : public Singleton<WorldMap_UIEventHandler> {
    COMPONENT(WorldMap_UIEventHandler, engine::Component)
public:
    engine::Ref<engine::Label> Label_StarCount; // of all levels
    FIELDS(WorldMap_UIEventHandler, Label_StarCount)

    void Event_StarCountPressed();
    void SkipToLastLevelButtonClicked();
    METHODS(WorldMap_UIEventHandler, Event_StarCountPressed, SkipToLastLevelButtonClicked)

    void BeginOnFirstFrame() override;
};

} // namespace game
