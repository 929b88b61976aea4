#pragma once

#include "beings/dragons/DragonMissionDragonAttribute.h"
#include "board/objects/discovery/ShowsKind.h"
#include "engine/object/Component.h"

#include <vector>

namespace game {

// One element, as a round chip.
class DragonAttributeView : public engine::Component {
    COMPONENT(DragonAttributeView, engine::Component)
public:
    void Render(DragonMissionDragonAttribute attribute);
};

// The elements of a dragon's breed, as a row of chips as high as its widget.
class DragonAttributeViewSet : public engine::Component, public ShowsKind {
    COMPONENT(DragonAttributeViewSet, engine::Component)
public:
    // Hidden for kinds that are neither dragons, eggs nor nests, and while the dragon missions are off.
    void TryRenderMatchObjectDragonAttributes(const MatchObjectDefinition* definition);
    void ShowKind(const MatchObjectDefinition* kind) override { TryRenderMatchObjectDragonAttributes(kind); }

    void Render(const std::vector<DragonMissionDragonAttribute>& attributes);
};

} // namespace game
