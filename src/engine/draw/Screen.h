#pragma once

#include "engine/base/Math.h"

// The picture that the player sees, in pixels from its lower left. Known without a window too.
namespace engine::Screen {

int Width();
int Height();
inline Vec2 Size() {
    return {float(Width()), float(Height())};
}
inline float Aspect() {
    return float(Width()) / float(Height());
}

// The part that no notch or rounded corner covers.
Rect SafeArea();
float DotsPerInch(); // never 0: the usual 96 where it is unknown

void SetSize(int width, int height);
void SetSafeArea(Rect area); // an empty one is the whole screen
void SetDotsPerInch(float dots);

} // namespace engine::Screen
