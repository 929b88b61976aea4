#include "ui/hud/HUD_Buttons.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Monster.h"
#include "board/grid/Board.h"
#include "board/view/CameraManager.h"
#include "config/HalcyraAppConfig.h"
#include "engine/anim/StateSwitch.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/settings/Modal_Settings.h"

namespace game {

REGISTER_COMPONENT(HUD_Button_ScrollLock)
REGISTER_COMPONENT(Component_NGUI_Button_DragonPause)

static std::vector<UIPanelManager::State> LevelsAndMap() {
    std::vector<UIPanelManager::State> places = HudButton::AnyLevel();
    places.push_back(UIPanelManager::State::InWorldMap);
    return places;
}
static void OpenSettings() {
    VGAnalyticsHelper::SendUIEvent_Revised("Settings");
    Modal_Settings::Open();
}
static const HudButton s_settingsButton({.look = "hud/Settings",
                                         .group = HudGroup::Place,
                                         .order = 2,
                                         .places = LevelsAndMap(),
                                         .clicked = OpenSettings});
static bool IsLandLargerThanScreen() {
    const Board* board = Board::Instance();
    const CameraManager* camera = CameraManager::Instance();
    if (!board || !camera || Game::ScrollLock_SavedState) return true;
    const engine::Vec2 land = board->WorldBounds().Size().XY(), screen = camera->ScreenSizeInWorldCoords();
    return land.x > screen.x || land.y > screen.y;
}
static const HudButton s_scrollLockButton({.look = "hud/ScrollLock",
                                           .group = HudGroup::Place,
                                           .order = 3,
                                           .places = HudButton::AnyLevel(),
                                           .applies = IsLandLargerThanScreen});
static const HudButton s_dragonPauseButton({.look = "hud/DragonPause",
                                            .group = HudGroup::Place,
                                            .order = 4,
                                            .places = {HudButtonInfo::InHomeCampLevel},
                                            .applies = HalcyraAppConfig::DRAGON_PAUSE_ENABLED});

static void SayWhatChanged(const char* term) {
    FloatingText::Create(Localization::Translate(term), "FloatingTextPro_InfoNormal_Blue",
                         engine::Vec3(CameraManager::Instance()->Position2D(), 0), {.growTo = 1.8f});
}

void HUD_Button_ScrollLock::BeginOnFirstFrame() {
    SetLocked(Game::ScrollLock_SavedState);
}

void HUD_Button_ScrollLock::SetLocked(bool locked) {
    Game::ScrollLock_SavedState = locked;
    if (CameraManager* camera = CameraManager::Instance()) camera->isLocked = Game::ScrollLockActive();
    UIUtils::SafeSetState(Look, locked ? "Locked" : "Unlocked");
}

void HUD_Button_ScrollLock::OnClick() {
    SetLocked(!Game::ScrollLock_SavedState);
    if (!TomeTipManager::ShowGameTip(GameTipTypeID::Tip_ScreenDragLock)) // which says the same
        SayWhatChanged(Game::ScrollLock_SavedState ? "Board/Still" : "Board/Moves");
    VGAnalyticsHelper::SendUIEvent("HUD", "ScrollLockButton");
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

void Component_NGUI_Button_DragonPause::BeginOnFirstFrame() {
    UIUtils::SafeSetState(Look, Game::CampAutonomyOn ? "Working" : "Resting");
}

void Component_NGUI_Button_DragonPause::ClickHandler() {
    Game::CampAutonomyOn = !Game::CampAutonomyOn;
    UIUtils::SafeSetState(Look, Game::CampAutonomyOn ? "Working" : "Resting");
    VGAnalyticsHelper::SendUIEvent("dragon_pause", Game::CampAutonomyOn ? "on" : "off");
    AudioManager::Play(Game::CampAutonomyOn ? SoundClipId::SFX_PauseToggle_OFF
                                            : SoundClipId::SFX_PauseToggle_ON);
    SayWhatChanged(Game::CampAutonomyOn ? "Dragons/Break_Off" : "Dragons/Break_On");
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_Pause);
    if (!Game::CampAutonomyOn) SendDragonsToRest();
}

} // namespace game
