#pragma once

#include "board/objects/discovery/ShowsKind.h"
#include "engine/object/Component.h"

namespace game {

// The elements of a dragon's breed, as a row of icons.
class DragonAttributeViewSet : public engine::Component, public ShowsKind {
    COMPONENT(DragonAttributeViewSet, engine::Component)
public:
    // Hidden for kinds that are neither dragons nor eggs, and while the dragon missions are off.
    void TryRenderMatchObjectDragonAttributes(const MatchObjectDefinition* definition);
    void ShowKind(const MatchObjectDefinition* kind) override { TryRenderMatchObjectDragonAttributes(kind); }
};

} // namespace game
