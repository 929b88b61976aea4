#include "ui/hud/HUD_Buttons.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/Monster.h"
#include "board/grid/CameraManager.h"
#include "engine/anim/StateSwitch.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/Badge.h"
#include "game/Game.h"
#include "game/HalcyraAppConfig.h"
#include "levels/InLevel_UIEventHandler.h"
#include "platform/device/Network.h"
#include "presentation/AudioManager.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "shop/PremiumLandPopupDefinition.h"
#include "social/moderation/VGHelpshiftDelegate.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(HUD_Button_ScrollLock)
REGISTER_COMPONENT(Component_NGUI_Button_DragonPause)
REGISTER_COMPONENT(HUD_HelpshiftMailPip)
REGISTER_COMPONENT(Component_UIButtonEventHandler)

void HUD_Button_ScrollLock::BeginOnFirstFrame() {
    SetLocked(Game::ScrollLock_SavedState);
}

void HUD_Button_ScrollLock::SetLocked(bool locked) {
    Game::ScrollLock_SavedState = locked;
    if (CameraManager* camera = CameraManager::Instance()) camera->isLocked = locked;
    UIUtils::SafeSetState(Look, locked ? "Locked" : "Unlocked");
}

void HUD_Button_ScrollLock::OnClick() {
    BouncingArrow::Disable(HelpArrowTypeID::ScrollLock);
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_ScreenDragLock);
    SetLocked(!Game::ScrollLock_SavedState);
    VGAnalyticsHelper::SendUIEvent("HUD", "ScrollLockButton");
}

void Component_NGUI_Button_DragonPause::SetUpOnCreate() {
    Owner()->SetActive(HalcyraAppConfig::DRAGON_PAUSE_ENABLED());
}

// Those that may stay out fly off the board, the others go home.
static void SendDragonsToRest() {
    int sent = 0;
    for (DrawnObject* object : DrawnObject::All()) {
        auto* dragon = dynamic_cast<Monster*>(object);
        if (!dragon || !dragon->SetToIdleIfInterruptible(false)) continue;
        if (sent++ < Monster::MaxActiveMonsters())
            dragon->TravelOffGrid();
        else
            dragon->TrySendToRelax();
    }
}

void Component_NGUI_Button_DragonPause::ClickHandler() {
    Game::CampAutonomyOn = !Game::CampAutonomyOn;
    VGAnalyticsHelper::SendUIEvent("dragon_pause", Game::CampAutonomyOn ? "on" : "off");
    AudioManager::Play(Game::CampAutonomyOn ? SoundClipId::SFX_PauseToggle_OFF
                                            : SoundClipId::SFX_PauseToggle_ON);
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_Pause);
    if (!Game::CampAutonomyOn) SendDragonsToRest();
}

void HUD_HelpshiftMailPip::BeginOnFirstFrame() {
    ShowCount(0);
    VGHelpshiftDelegate::SubscribeToNotificationCountChange({this, &HUD_HelpshiftMailPip::ShowCount});
}
void HUD_HelpshiftMailPip::OnDestroyed() {
    VGHelpshiftDelegate::UnsubscribeToNotificationCountChange({this, &HUD_HelpshiftMailPip::ShowCount});
}
void HUD_HelpshiftMailPip::ShowCount(int unread) {
    if (Count) Count->SetCount(unread);
}

void Component_UIButtonEventHandler::EggBankButton_Pressed() {
    VGAnalyticsHelper::SendUIEvent("InGame", "EggBank");
    InLevel_UIEventHandler::ShowEggBank();
}

void Component_UIButtonEventHandler::Land2TimedOffer_Pressed() {
    PopupManager::Show(std::make_shared<PremiumLandPopupDefinition>(true, "premium_land_2"),
                       PopupAdditionMode::STACK);
}

void Component_UIButtonEventHandler::Settings_Pressed() {
    PopupManager::Show(ModalDialogDefinition::Create("ModalSettings")->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
}

void Component_UIButtonEventHandler::Link_Pressed() {
    if (!Screen.empty()) VGAnalyticsHelper::SendUIEvent(Screen, Button);
    platform::Network::OpenLink(Address);
}

} // namespace game
