/*
 * Handles presses on HUD buttons and sets up their first look. The scroll lock and the dragon
 * pause keep their state in Game, not in the button, and each press flips it there. Further
 * handlers open popups or a link, and some presses are sent to analytics.
 */
#include "ui/HUD_Buttons.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/CameraManager.h"
#include "engine/anim/StateSwitch.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/Badge.h"
#include "game/Game.h"
#include "game/HCConsts.h"
#include "platform/device/Network.h"
#include "presentation/AudioManager.h"
#include "ui/PopupManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(HUD_Button_ScrollLock)
REGISTER_COMPONENT(Component_NGUI_Button_DragonPause)
REGISTER_COMPONENT(HUD_HelpshiftMailPip)
REGISTER_COMPONENT(Component_UIButtonEventHandler)

void HUD_Button_ScrollLock::BeginOnFirstFrame() {
    // Goes through SetLocked although the value is already saved, so that the camera and the look
    // match it.
    SetLocked(Game::ScrollLock_SavedState);
}

void HUD_Button_ScrollLock::SetLocked(bool locked) {
    Game::ScrollLock_SavedState = locked;
    // There may be no camera; the lock is kept in Game all the same.
    if (CameraManager* camera = CameraManager::Instance()) camera->isLocked = locked;
    UIUtils::SafeSetState(Look, locked ? "Locked" : "Unlocked");
}

void HUD_Button_ScrollLock::OnClick() {
    PENDING("the tip about the scroll lock");
    SetLocked(!Game::ScrollLock_SavedState);
    VGAnalyticsHelper::SendUIEvent("HUD", "ScrollLockButton");
}

void Component_NGUI_Button_DragonPause::SetUpOnCreate() {
    PENDING("the dragon pause has no remote setting yet, so its button stays hidden");
    Owner()->SetActive(false);
}

void Component_NGUI_Button_DragonPause::ClickHandler() {
    // Flipped first: the event and the sound below describe the new state.
    Game::CampAutonomyOn = !Game::CampAutonomyOn;
    VGAnalyticsHelper::SendUIEvent("dragon_pause", Game::CampAutonomyOn ? "on" : "off");
    // The sound is named for the pause, not for autonomy: autonomy on means the pause goes off.
    AudioManager::Play(Game::CampAutonomyOn ? SoundClipId::SFX_PauseToggle_OFF
                                            : SoundClipId::SFX_PauseToggle_ON);
    if (!Game::CampAutonomyOn) PENDING("dragons don't go to rest when the camp is paused");
}

void HUD_HelpshiftMailPip::SetUpOnCreate() {
    PENDING("messages of the support team aren't counted");
    if (Count) Count->SetCount(0);
}

void Component_UIButtonEventHandler::EggBankButton_Pressed() {
    VGAnalyticsHelper::SendUIEvent("InGame", "EggBank");
    PENDING("the egg bank doesn't open");
}

void Component_UIButtonEventHandler::Land2TimedOffer_Pressed() {
    PopupManager::Show("ModalPremiumLand", PopupAdditionMode::STACK);
}

void Component_UIButtonEventHandler::Settings_Pressed() {
    PopupManager::Show(ModalDialogDefinition::Create("ModalSettings")->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
}

void Component_UIButtonEventHandler::Link_Pressed() {
    // Screen is optional: without it no event is sent, but the link still opens.
    if (!Screen.empty()) VGAnalyticsHelper::SendUIEvent(Screen, Button);
    platform::Network::OpenLink(Address);
}

} // namespace game
