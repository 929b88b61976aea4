#include "ui/lists/VGScrollViewElement.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "ui/lists/VGScrollView.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(VGScrollViewElement)

float VGScrollViewElement::GetHeight() const {
    const RectTransform* rect = RectTransform::Of(Owner());
    return rect ? rect->Height() : 0;
}
float VGScrollViewElement::GetWidth() const {
    const RectTransform* rect = RectTransform::Of(Owner());
    return rect ? rect->Width() : 0;
}

void VGScrollViewElement::SetData(VGScrollViewElementDataPtr data) {
    m_data = std::move(data);
    m_visibility = ViewportVisibility::NotInViewport;
    Render();
}

ViewportVisibility VGScrollViewElement::VisibilityState() const {
    return CheckForViewportVisibility() ? m_visibility : ViewportVisibility::FullyInViewport;
}

void VGScrollViewElement::SetVisibility(ViewportVisibility visibility) {
    if (std::exchange(m_visibility, visibility) != visibility) OnViewportVisibilityChanged();
}

void VGScrollViewElement::AfterTick() {
    if (!CheckForViewportVisibility()) return;
    const auto* list = Owner()->GetInParents<VGScrollView>(); // one beside its list is always seen
    SetVisibility(list ? list->VisibilityOf(*this) : ViewportVisibility::FullyInViewport);
}

// So that hidden lists drop their icons.
void VGScrollViewElement::OnDisabled() {
    if (CheckForViewportVisibility()) SetVisibility(ViewportVisibility::NotInViewport);
}

} // namespace game
