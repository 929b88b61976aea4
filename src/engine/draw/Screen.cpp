/*
 * Keeps the screen's measures in variables that the setters write and the getters read, with
 * defaults until then.
 */
#include "engine/draw/Screen.h"

namespace engine::Screen {
namespace {

int s_width = 1280, s_height = 720;
Rect s_safeArea;
float s_dotsPerInch = 96;

} // namespace

int Width() {
    return s_width;
}
int Height() {
    return s_height;
}
Rect SafeArea() {
    // Worked out at each call, so the fallback follows a later SetSize.
    return s_safeArea.width > 0 && s_safeArea.height > 0 ? s_safeArea
                                                         : Rect{0, 0, float(s_width), float(s_height)};
}
float DotsPerInch() {
    return s_dotsPerInch;
}

void SetSize(int width, int height) {
    // At least 1, as Aspect divides by the height.
    s_width = std::max(width, 1);
    s_height = std::max(height, 1);
}
void SetSafeArea(Rect area) {
    s_safeArea = area;
}
void SetDotsPerInch(float dots) {
    s_dotsPerInch = dots > 0 ? dots : 96;
}

} // namespace engine::Screen
