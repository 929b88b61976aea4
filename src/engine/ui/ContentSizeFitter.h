#pragma once

#include "engine/object/Component.h"

namespace engine {

// Makes its widget as large as the content wants.
class ContentSizeFitter final : public Component {
    COMPONENT(ContentSizeFitter, Component)
public:
    bool width = false, height = true;
    float maxWidth = 0; // wider texts wrap; 0: any width
    FIELDS(ContentSizeFitter, width, height, maxWidth)

    void Fit() const;
};

} // namespace engine
