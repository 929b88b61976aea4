#include "levels/ends/Component_VictoryPopup.h"

#include "data/Globals.h"
#include "engine/anim/Animator.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_VictoryPopup)

static Ref<Component_VictoryPopup> s_holder;

Component_VictoryPopup* Component_VictoryPopup::Instance() {
    return s_holder;
}

bool Component_VictoryPopup::IsAnyShowing() {
    return s_holder && s_holder->victoryPopup && s_holder->victoryPopup->Owner()->IsActive();
}

void Component_VictoryPopup::SetUpOnCreate() {
    if (!victoryPopup) return;
    s_holder = this;
    SetEnabled(false);
}

void Component_VictoryPopup::Show(const std::string& titleText, const std::string& descriptionText,
                                  Action whenHidden) {
    UIUtils::SafeSetActive(bulletPanel, false);
    showBulletPoints = !descriptionText.empty();
    inputEnabled = false;
    Owner()->SetActive(true);
    if (animator) animator->SetTrigger(showBulletPoints ? "Play_Bulletted" : "Play");
    UIUtils::SafeSetText(title, titleText);
    UIUtils::SafeSetText(description, descriptionText);
    _onPopupHidden = std::move(whenHidden);
    AudioManager::Play(SoundClipId::SFX_MediumCelebration_7);
    Globals::PlayFireworks(2);
}

void Component_VictoryPopup::Hide() {
    Owner()->SetActive(false);
    Run(std::exchange(_onPopupHidden, nullptr));
}

void Component_VictoryPopup::OnHeaderAnimOver() {
    if (!showBulletPoints) Hide();
}
void Component_VictoryPopup::OnBulletsAnimOver() {
    inputEnabled = true;
}

void Component_VictoryPopup::Tick() {
    if (inputEnabled && Input::ButtonWentDown("MainAction")) Hide();
}

} // namespace game
