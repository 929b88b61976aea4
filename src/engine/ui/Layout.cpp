/*
 * Walks the widget tree from the top down and settles each active widget before those below it.
 * UpdateBelow applies the size rules first and arranges the children after, because a layout
 * divides the size its own widget ended up with. A MaskedView travels along, so that rows out of
 * sight are skipped with everything below them. The measuring functions prefer a size fixed by a
 * LayoutElement, then the content's wish, then the present size.
 */
#include "engine/ui/Layout.h"

#include "engine/object/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/SizeRule.h"

namespace engine {

REGISTER_COMPONENT(LayoutElement)

MaskedView MaskedView::Below(const Object& object) const {
    MaskedView below = *this;
    if (const auto* mask = object.Get<Mask>(); mask && mask->IsActiveAndEnabled())
        below.m_area = mask->GetRect().WorldArea();
    // Worked out anew at each level, so just the direct children of a layout can be hidden, not
    // what is deeper inside a row. The masked area itself is handed on.
    below.m_isInList = below.m_area && object.Get<LayoutGroup>();
    return below;
}

// Badges and the like may hang over the row's edges.
bool MaskedView::Hides(const Object& row) const {
    const RectTransform* rect = m_isInList ? RectTransform::Of(&row) : nullptr;
    if (!rect) return false;
    const Rect area = rect->WorldArea();
    // A row without a size is still visited, so its size rules get to run.
    if (area.width <= 0 || area.height <= 0) return false;
    // Half the row's size is added on each side: a row from 100 to 140 is tested as 80 to 160.
    return !m_area->Intersects(
        {area.x - area.width / 2, area.y - area.height / 2, area.width * 2, area.height * 2});
}

namespace Layout {

static void UpdateBelow(Object& top, const MaskedView& around) {
    if (!top.IsActiveInScene()) return;
    if (RectTransform* own = RectTransform::Of(&top)) {
        own->Follow();
        for (std::size_t i = 0; i < top.Components().size(); ++i) { // a rule may add a component
            Component& component = *top.Components()[i];
            if (!component.IsActiveAndEnabled()) continue;
            if (auto* rule = component.As<SizeRule>()) rule->Apply(*own);
        }
        own->Follow();
        for (const auto& component : top.Components()) {
            if (!component->IsActiveAndEnabled()) continue;
            if (auto* group = component->As<LayoutGroup>()) group->Arrange(*own);
        }
    }
    if (top.Children().empty()) return;
    const MaskedView view = around.Below(top);
    const bool isArranged = top.Get<LayoutGroup>();
    for (const auto& child : top.Children()) {
        // Hides reads the row's area in the world, so a row has to follow its parent first or it
        // would be judged by its old place.
        if (RectTransform* row = isArranged ? RectTransform::Of(child.Get()) : nullptr)
            row->Follow(); // into view, perhaps
        if (!view.Hides(*child)) UpdateBelow(*child, view);
    }
}

void Update(Object& top) {
    UpdateBelow(top, {});
}

static const SizedContent* ContentOf(const RectTransform& widget) {
    // The first enabled part with content decides; later ones are not asked.
    for (const auto& component : widget.Owner()->Components())
        if (const auto* part = component->As<CanvasPart>(); part && part->IsEnabled())
            if (const SizedContent* content = part->Content()) return content;
    return nullptr;
}

bool IsArranged(const RectTransform& widget) {
    const Object* parent = widget.Owner()->Parent();
    const auto* element = widget.Get<LayoutElement>();
    return parent && parent->Get<LayoutGroup>() && (!element || !element->ignored);
}

bool HasContent(const RectTransform& widget) {
    return ContentOf(widget);
}

float WantedWidth(const RectTransform& widget) {
    const auto* element = widget.Get<LayoutElement>();
    // Zero is a fixed width too; a negative one leaves it to the content.
    if (element && element->width >= 0) return element->width;
    const SizedContent* content = ContentOf(widget);
    return content ? content->WantedWidth() : widget.Width();
}

float WantedHeight(const RectTransform& widget, float width) {
    const auto* element = widget.Get<LayoutElement>();
    if (element && element->height >= 0) return element->height;
    const SizedContent* content = ContentOf(widget);
    return content ? content->WantedHeight(width) : widget.Height();
}

} // namespace Layout
} // namespace engine
