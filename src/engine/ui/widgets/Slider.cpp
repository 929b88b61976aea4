/*
 * Keeps a number between two ends and shows it as a bar and a handle. Touches go through Follow
 * into SetValue, which limits the value, shows it and then tells the listeners, so these find the
 * new look in place.
 */
#include "engine/ui/widgets/Slider.h"

#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Picture.h"

namespace engine {

REGISTER_COMPONENT(Slider)

void Slider::SetUpOnCreate() {
    TouchHandler::SetUpOnCreate();
    ShowValue();
}

void Slider::SetValue(float value) {
    value = std::clamp(value, minimum, std::max(minimum, maximum));
    if (wholeNumbers) value = std::round(value);
    if (value == m_value) return;
    m_value = value;
    ShowValue();
    changed(value);
}

void Slider::ShowValue() {
    // From 2 to 10 a value of 4 gives 0.25; equal ends give 0 instead of a division by zero.
    const float share = maximum > minimum ? Clamp01((m_value - minimum) / (maximum - minimum)) : 0;
    if (bar) {
        bar->SetAnchors({{0, 0}, {share, 1}});
        bar->Owner()->SetActive(share > 0);
        if (auto* picture = bar->Get<Picture>()) picture->shownInstead = share >= 1 ? fullSprite : nullptr;
    }
    if (handle) handle->SetAnchors({{share, 0.5f}, {share, 0.5f}});
}

bool Slider::IsMovable() const {
    return interactable && handle && CanvasGroup::AllowsUse(Owner());
}

void Slider::Follow(const WidgetTouch& touch) {
    const Rect area = GetRect().Area();
    if (area.width > 0)
        SetValue(Lerp(minimum, maximum, Clamp01((ToLocal(touch.position).x - area.x) / area.width)));
}

} // namespace engine
