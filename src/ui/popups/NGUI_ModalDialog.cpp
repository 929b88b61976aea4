/*
 * Gives the popups of both toolkits their way of appearing, closing and reacting to outside taps.
 * Both appear through a transition component that is added on demand, but only the NGUI kind also
 * leaves through it; the UGUI kind is deactivated at once. The tap closer is added switched off
 * when a dialog is created, and InitFromDefinition sets it later.
 */
#include "ui/popups/NGUI_ModalDialog.h"

#include "engine/object/Register.h"
#include "sound/AudioManager.h"
#include "ui/popups/Component_NGUI_CloseWithExternalTap.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(NGUI_ModalDialog)
REGISTER_COMPONENT(UGUI_ModalDialog)
REGISTER_COMPONENT(UGUI_UpgradedModalDialog)

static void AddTapCloser(Object& dialog) {
    if (!dialog.Get<Component_NGUI_CloseWithExternalTap>())
        dialog.Add<Component_NGUI_CloseWithExternalTap>()->SetEnabled(false);
}

void NGUI_ModalDialog::SetUpOnCreate() {
    IModalDialog::SetUpOnCreate();
    AddTapCloser(*Owner());
}

void NGUI_ModalDialog::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    IModalDialog::InitFromDefinition(definition);
    // Relies on SetUpOnCreate having added the component, as the result of Get isn't checked. It
    // is set both ways because a kept dialog can be filled again from another definition.
    Get<Component_NGUI_CloseWithExternalTap>()->SetEnabled(definition->CloseWithExternalTap);
}

void NGUI_ModalDialog::Show() {
    IModalDialog::Show();
    Owner()->GetOrAdd<Component_NGUI_UITransition>()->Show();
}

void NGUI_ModalDialog::PlayHide() {
    PlayDialogClosedSound();
    Owner()->GetOrAdd<Component_NGUI_UITransition>()->HideWithParams(false);
}

void NGUI_ModalDialog::PlayDialogClosedSound() {
    AudioManager::Play(SoundClipId::SFX_UI_DialogClosed);
}

void UGUI_ModalDialog::Show() {
    IModalDialog::Show();
    Owner()->GetOrAdd<Component_NGUI_UITransition>()->Show();
}

void UGUI_ModalDialog::PlayHide() {
    AudioManager::Play(SoundClipId::SFX_UI_DialogClosed);
    Owner()->SetActive(false);
}

void UGUI_UpgradedModalDialog::SetUpOnCreate() {
    UGUI_ModalDialog::SetUpOnCreate();
    AddTapCloser(*Owner());
}

void UGUI_UpgradedModalDialog::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_ModalDialog::InitFromDefinition(definition);
    Get<Component_NGUI_CloseWithExternalTap>()->SetEnabled(definition->CloseWithExternalTap);
}

} // namespace game
