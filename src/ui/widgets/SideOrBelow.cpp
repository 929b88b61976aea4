/*
 * Three size rules that arrange widgets by the shape of the screen. They share one test, in which
 * a square screen counts as wide, and apply its result to layouts, scrolling or a fixed size.
 */
#include "ui/widgets/SideOrBelow.h"

#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/lists/VGScrollView.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(SideOrBelow)
REGISTER_COMPONENT(SidewaysOrDown)
REGISTER_COMPONENT(ShapedSize)

static bool IsWide() {
    return Screen::Width() >= Screen::Height();
}

// Either layout may be missing. With both there, one is on and the other off, so they don't
// compete for the same children.
void SideOrBelow::Apply(RectTransform&) {
    if (auto* row = Get<RowLayout>()) row->SetEnabled(IsWide());
    if (auto* column = Get<ColumnLayout>()) column->SetEnabled(!IsWide());
}

// Goes by the screen and not by which layout is enabled, so the answer is right even before Apply
// has switched them.
const SizedContent* SideOrBelow::Content() const {
    if (IsWide()) return Get<RowLayout>();
    return Get<ColumnLayout>();
}

// Needs a grid and a ContentSizeFitter on its own widget and a ScrollView above it; the
// VGScrollView is optional.
void SidewaysOrDown::Apply(RectTransform& own) {
    const bool isWide = IsWide();
    auto& grid = *Get<GridLayout>();
    auto& scroll = *Owner()->GetInParents<ScrollView>();
    auto* fitter = Get<ContentSizeFitter>();
    fitter->width = isWide;
    fitter->height = !isWide;
    grid.constraint = isWide ? GridConstraint::FixedRowCount : GridConstraint::FixedColumnCount;
    grid.constraintCount = isWide ? 1 : 2;
    if (auto* list = scroll.Get<VGScrollView>())
        list->BufferAxis = isWide ? VGScrollView::Axis::Horizontal : VGScrollView::Axis::Vertical;
    // Anchors and position are reset when the direction changes; doing so on every pass would
    // throw the player back to the start of the list.
    if (scroll.horizontal == isWide) return;
    scroll.horizontal = isWide;
    scroll.vertical = !isWide;
    own.SetAnchors(isWide ? AnchorPreset::StretchLeft : AnchorPreset::StretchTop);
    own.SetSizeDelta({0, 0});
    own.SetAnchoredPosition({0, 0});
}

void ShapedSize::Apply(RectTransform& own) {
    const Vec2 size = IsWide() ? wide : upright;
    auto* element = Owner()->GetOrAdd<LayoutElement>();
    element->width = size.x;
    element->height = size.y;
    // A layout above takes the size from the LayoutElement; without one the widget has to be
    // resized here.
    if (!Layout::IsArranged(own)) own.SetSize(size);
}

} // namespace game
