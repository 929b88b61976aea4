/*
 * Turns touches into a squeeze, a spring back and a click. OnPress starts the squeeze, OnRelease
 * and OnCancel undo it, and a release inside goes on to Click, which tells the listeners. The
 * tweens share the name "Press", so each new one replaces the last.
 */
#include "engine/ui/widgets/Button.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

namespace engine {

REGISTER_COMPONENT(Button)

Event<Button&>& Button::AnyClicked() {
    static Event<Button&> clicked;
    return clicked;
}

void Button::SetUpOnCreate() {
    TouchHandler::SetUpOnCreate();
    if (!label) label = Owner()->GetInChildren<Label>(true);
    if (!plate) plate = Get<Picture>();
    if (!text.empty()) SetText(text);
    ShowState();
}

void Button::SetText(const std::string& newText) {
    text = newText;
    if (label) label->SetText(newText);
}

void Button::SetInteractable(bool interactable) {
    m_interactable = interactable;
    ShowState();
}

void Button::SetGrey(bool grey) {
    m_isGrey = grey;
    ShowState();
}

void Button::ShowState() {
    const bool isGrey = m_isGrey || !m_interactable;
    if (plate) plate->shownInstead = isGrey ? disabledSprite : nullptr;
    // Without a disabled sprite the plate looks as before, and so does the label.
    if (label) label->isOnGrey = isGrey && disabledSprite;
}

void Button::Click() {
    if (!m_interactable || !CanvasGroup::AllowsUse(Owner())) return;
    const Hold<Component> held(this); // a listener may destroy it
    AnyClicked()(*this);
    clicked();
}

void Button::OnPress(const WidgetTouch&) {
    if (m_isDown || !m_interactable || !CanvasGroup::AllowsUse(Owner())) return;
    m_isDown = true;
    // While a tween runs, the present scale is in between; the resting one noted earlier stays
    // valid.
    if (Tween::CountNamed(Owner(), "Press") == 0) m_restingScale = Owner()->LocalScale();
    Tween::StopNamed(Owner(), "Press");
    Tween::ScaleTo(Owner(), m_restingScale.XY() * Vec2{1.02f, 0.92f}, 0.07f).Named("Press");
}

void Button::SpringBack() {
    // Does nothing after a press that was refused, as no resting scale was taken then.
    if (!std::exchange(m_isDown, false)) return;
    Tween::StopNamed(Owner(), "Press");
    Tween::ScaleTo(Owner(), m_restingScale.XY(), 0.3f).Named("Press").With(Ease::OutBack);
}

void Button::OnRelease(const WidgetTouch&, bool inside) {
    // Comes before the click, whose listeners may destroy the button.
    SpringBack();
    if (inside) Click();
}

void Button::OnCancel() {
    SpringBack();
}

void Button::OnDisabled() {
    // An untouched button keeps its scale; otherwise it would be left squeezed.
    if (!std::exchange(m_isDown, false) && Tween::CountNamed(Owner(), "Press") == 0) return;
    Tween::StopNamed(Owner(), "Press");
    Owner()->SetLocalScale(m_restingScale);
}

} // namespace engine
