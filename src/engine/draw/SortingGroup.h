#pragma once

#include "engine/draw/SortingLayer.h"
#include "engine/object/Component.h"

namespace engine {

// Everything on this object and below sorts as one item against the rest. Groups nest.
class SortingGroup final : public Component {
    COMPONENT(SortingGroup, Component)
public:
    SortingLayer sortingLayer;
    int sortingOrder = 0;
    FIELDS(SortingGroup, sortingLayer, sortingOrder)

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
