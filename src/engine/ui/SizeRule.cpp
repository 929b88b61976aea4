/*
 * Fits a widget's rectangle or scale to its content, to the room around it or to the screen's safe
 * area. Each rule reads sizes from RectTransform, Layout or Canvas and writes the result back to
 * its own widget.
 */
#include "engine/ui/SizeRule.h"

#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace engine {

REGISTER_COMPONENT(SizeRule)
REGISTER_COMPONENT(ContentSizeFitter)
REGISTER_COMPONENT(ScaleToFit)
REGISTER_COMPONENT(SafeAreaFitter)

void ContentSizeFitter::Apply(RectTransform& own) {
    if (Layout::IsArranged(own)) return; // the layout around it asks for the content's size itself
    if (width) {
        float wanted = std::max(minWidth, Layout::WantedWidth(own));
        if (maxWidth > 0) wanted = std::min(wanted, maxWidth);
        const RectTransform* above = own.Above();
        // The later limit wins: content of 500 with maxWidth 400, in a widget 360 wide with
        // freeSides 20, ends at 320.
        if (freeSides >= 0 && above) wanted = std::min(wanted, above->Width() - 2 * freeSides);
        own.SetWidth(wanted);
    }
    // Comes after the width, since the height of wrapped content depends on it.
    if (height) own.SetHeight(Layout::WantedHeight(own, own.Width()));
}

void ScaleToFit::Apply(RectTransform& own) {
    const RectTransform* above = own.Above();
    if (!above) return;
    const Vec2 room = above->Size() - margin * 2, size = own.Size();
    if (room.x <= 0 || room.y <= 0 || size.x <= 0 || size.y <= 0) return;
    // Size() leaves the scale out, so repeated runs don't shrink further; 400 in a room of 300
    // gives 0.75.
    const float scale = std::min({1.f, room.x / size.x, room.y / size.y});
    if (!Approximately(scale, Owner()->LocalScale().x)) Owner()->SetLocalScale(scale);
}

void SafeAreaFitter::Apply(RectTransform& own) {
    const auto* canvas = Owner()->GetInParents<Canvas>();
    if (!canvas) return;
    const Rect safe = canvas->SafeArea();
    const Vec2 whole = RectTransform::Of(canvas->Owner())->Size();
    own.SetAnchors(AnchorPreset::Stretch);
    own.SetOffsets({left ? safe.x : 0, bottom ? safe.y : 0},
                   {right ? safe.Right() - whole.x : 0, top ? safe.Top() - whole.y : 0});
}

} // namespace engine
