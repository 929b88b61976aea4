#pragma once

#include "engine/object/Component.h"

namespace game {

class MatchObjectDefinition;

// The elements of a dragon's breed, as a row of icons.
class DragonAttributeViewSet : public engine::Component {
    COMPONENT(DragonAttributeViewSet, engine::Component)
public:
    // Hidden for kinds that are neither dragons nor eggs, and while the dragon missions are off.
    void TryRenderMatchObjectDragonAttributes(const MatchObjectDefinition* definition);
};

} // namespace game
