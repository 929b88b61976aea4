/*
 * Measures the canvas above a widget, to size the widget by it or to tell how far its safe area
 * lies from each edge.
 */
#include "ui/widgets/ApplyScreenSize.h"

#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(ApplyScreenSize)
REGISTER_COMPONENT(Component_UGUI_CanvasSafeArea)

void ApplyScreenSize::Apply(RectTransform& own) {
    if (const auto* canvas = Owner()->GetInParents<Canvas>())
        own.SetSize(RectTransform::Of(canvas->Owner())->Size() * Scale);
}

Padding Component_UGUI_CanvasSafeArea::SafeAreaPadding() const {
    const auto* canvas = Owner()->GetInParents<Canvas>();
    if (!canvas) return {};
    const Rect safe = canvas->SafeArea();
    const Vec2 whole = RectTransform::Of(canvas->Owner())->Size();
    // Left, right, top, bottom, with y counted upwards: a canvas 1000 high whose safe area runs
    // from 40 to 950 gives 50 at the top and 40 at the bottom.
    return {safe.x, whole.x - safe.Right(), whole.y - safe.Top(), safe.y};
}

} // namespace game
