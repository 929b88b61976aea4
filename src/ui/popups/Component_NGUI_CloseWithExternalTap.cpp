/*
 * Hides a dialog, or runs a callback, when a tap lands outside the object that holds the
 * component. It listens to the taps of WidgetTouches while enabled. OnTapped drops those that come
 * too early, lie inside or lie in front; the rest run the callback first and then hide the dialog.
 */
#include "ui/popups/Component_NGUI_CloseWithExternalTap.h"

#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "ui/popups/IModalDialog.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_CloseWithExternalTap)

void Component_NGUI_CloseWithExternalTap::OnEnabled() {
    m_enabledAt = Time::RealNow();
    WidgetTouches::Tapped() += {this, &Component_NGUI_CloseWithExternalTap::OnTapped};
}
void Component_NGUI_CloseWithExternalTap::OnDisabled() {
    WidgetTouches::Tapped() -= {this, &Component_NGUI_CloseWithExternalTap::OnTapped};
}

bool Component_NGUI_CloseWithExternalTap::IsOutside(const Object* widget) const {
    if (!widget) return true;
    for (const Object* above = widget; above; above = above->Parent())
        if (above == Owner()) return false;
    const auto* own = Owner()->GetInParents<Canvas>();
    const auto* touched = widget->GetInParents<Canvas>();
    const auto place = [](const Canvas& canvas) {
        return std::pair(canvas.sortingLayer, canvas.sortingOrder);
    };
    // Layer counts before order. From a popup at (1, 5), a tap on a canvas at (1, 5) or (0, 9) is
    // outside, one at (1, 6) lies in front.
    return !own || !touched || place(*touched) <= place(*own);
}

void Component_NGUI_CloseWithExternalTap::OnTapped(const WidgetTouches::Tap& tap) {
    // The second half of a double click isn't meant for what the first one opened.
    constexpr double opening = 0.45;
    // Enabled at 10.0, it ignores a tap whose since is 10.3 and takes one of 10.5.
    if (!IsActiveAndEnabled() || tap.since < m_enabledAt + opening || !IsOutside(tap.widget)) return;
    auto* dialog = Get<IModalDialog>();
    if (dialog && !dialog->IsShowing()) return; // on its way out
    Run(Event_ToCallWhenHideIsActivated);
    // Asked again, as the callback may have hidden it.
    if (dialog && dialog->IsShowing()) dialog->Hide();
}

} // namespace game
