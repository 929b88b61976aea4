/*
 * Takes the view of a popup from its definition through showing and hiding to closed.
 * InitFromDefinition comes first, since it clears the closed state and switches the back key on.
 * Hide plays the hiding once and, unless the view is only set aside, closes it and calls OnClosed
 * once. After another InitFromDefinition the same view can go round again.
 */
#include "ui/popups/IModalDialog.h"

#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "texts/Localization.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/FullscreenController.h"
#include "ui/popups/ModalDialogCounter.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(IModalDialog)

// The closers are there as soon as the view is, so that it can set their callbacks. The definition
// decides what they do.
void IModalDialog::SetUpOnCreate() {
    if (!Get<RectTransform>()) {
        auto* rect = Owner()->Add<RectTransform>();
        rect->SetAnchors(AnchorPreset::Stretch);
        rect->SetSizeDelta({0, 0});
    }
    Owner()->GetOrAdd<ModalDialogCounter>();
    // Off until a definition is there: enabled, it would already take the back key from the popup
    // below.
    if (!Get<CloseWithBackButton>()) Owner()->Add<CloseWithBackButton>()->SetEnabled(false);
}

std::string IModalDialog::TextOfButton(const std::string& words) const {
    const std::string term = "Script/Button_" + words;
    // "Okay" becomes the translation of Script/Button_Okay if that term exists, and stays "Okay"
    // if not.
    return Localization::Exists(term) ? Localization::Translate(term) : words;
}

void IModalDialog::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    m_definition = definition;
    m_isClosed = false;
    auto* backKey = Get<CloseWithBackButton>();
    backKey->OnlySwallows = !definition->CloseWithBackButton;
    backKey->SetEnabled(true);
    if (definition->IsFullScreen)
        Owner()->GetOrAdd<FullscreenMarker>()->SetEnabled(true);
    else if (auto* marker = Get<FullscreenMarker>())
        marker->SetEnabled(false);
}

void IModalDialog::Show() {
    m_isShowing = true;
    Owner()->GetOrAdd<CanvasGroup>()->interactable = true;
}

void IModalDialog::Hide() {
    // A second call finds false here and doesn't play the hiding again.
    if (std::exchange(m_isShowing, false) && IsAlive()) {
        Owner()->GetOrAdd<CanvasGroup>()->interactable = false; // its buttons are still seen for a moment
        PlayHide();
    }
    // A view that was set aside isn't closed yet, so a later Hide skips the animation but still
    // calls OnClosed.
    if (m_isBeingSetAside || std::exchange(m_isClosed, true)) return;
    WidgetTouches::IgnoreSecondTap();
    OnClosed();
}

bool IModalDialog::IsTransitionOver() const {
    return !Owner()->IsActive();
}

void IModalDialog::SetAside() {
    m_isBeingSetAside = true;
    Hide();
    m_isBeingSetAside = false;
}

void IModalDialog::Destroy() {
    engine::Destroy(Owner());
}

} // namespace game
