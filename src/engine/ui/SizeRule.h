#pragma once

#include "engine/base/Math.h"
#include "engine/ui/CanvasPart.h"

namespace engine {

// Changes a widget's rectangle before its children are placed. Runs whenever the canvas is laid out.
class SizeRule : public CanvasPart {
    COMPONENT(SizeRule, CanvasPart)
public:
    virtual void Apply(RectTransform& own) = 0;
};

// Makes its widget as large as the content wants.
class ContentSizeFitter final : public SizeRule {
    COMPONENT(ContentSizeFitter, SizeRule)
public:
    bool width = false, height = true;
    float minWidth = 0, maxWidth = 0; // wider texts wrap; 0: any width
    float freeSides = -1;             // so much of the widget around stays free; negative: no matter
    FIELDS(ContentSizeFitter, width, height, minWidth, maxWidth, freeSides)

    void Apply(RectTransform& own) override;
};

// Draws its widget smaller where the one around it has too little room.
class ScaleToFit final : public SizeRule {
    COMPONENT(ScaleToFit, SizeRule)
public:
    Vec2 margin; // kept free on each side
    FIELDS(ScaleToFit, margin)

    void Apply(RectTransform& own) override;
};

// Keeps its widget clear of notches and rounded corners, on the sides named.
class SafeAreaFitter final : public SizeRule {
    COMPONENT(SafeAreaFitter, SizeRule)
public:
    bool left = true, right = true, top = true, bottom = true;
    FIELDS(SafeAreaFitter, left, right, top, bottom)

    void Apply(RectTransform& own) override;
};

} // namespace engine
