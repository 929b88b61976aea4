/*
 * Keeps one object with a canvas per panel across scene loads, and steers what covers the screen
 * when the game changes place. StartSceneTransition enters the loading state, hides the heads-up
 * display and raises the cover; UpdateSceneTransition is then polled until the cover has faded in,
 * sets the new state, shows the display again and lets the cover go. The state drives what
 * HUDLayout and HudFrame show. Popups use the same object for their parent panels, the darkness
 * behind them and the frozen world.
 */
#include "ui/UIPanelManager.h"

#include "board/PlaceRules.h"
#include "config/AXOManager.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Theme.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Picture.h"
#include "game/Game.h"
#include "game/UILoadingScreen.h"
#include "levels/ScreenBackdrop.h"
#include "platform/device/Device.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/hud/HUDLayout.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ArrivalPopup.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(UIPanelManager)

namespace {

Ref<UIPanelManager> s_panels;

struct Panel {
    UIPanelType type;
    int order;
};
// Between them is room for canvases of features.
constexpr Panel k_panels[]{
    {UIPanelType::NGUI_HUD, 0},      {UIPanelType::UGUI_HUD, 1},     {UIPanelType::UGUI_DragonMissions, 6},
    {UIPanelType::NGUI_Modal, 10},   {UIPanelType::UGUI_Modal, 11},  {UIPanelType::NGUI_Tooltip, 20},
    {UIPanelType::UGUI_Tooltip, 21}, {UIPanelType::UGUI_Loading, 30}};

} // namespace

bool UIPanelManager::Exists() {
    return bool(s_panels);
}

void UIPanelManager::CreateIfNotExists() {
    if (s_panels) return;
    Object* object = Object::Create("UIPanelManager");
    Scene::KeepAcrossLoads(object);
    object->Add<UIPanelManager>();
}

static void PlayClick(Button&) {
    AudioManager::Play(SoundClipId::SFX_ButtonClick1);
}

void UIPanelManager::SetUpOnCreate() {
    s_panels = this;
    Button::AnyClicked() += PlayClick;
    InputField::SetClipboard([] { return platform::Device::ClipboardText().value_or(""); });
    for (const Panel& panel : k_panels) {
        // The object's name is the enum's name, by which GetRootTransform finds it again.
        auto* canvas = Object::Create(EnumName(panel.type), Owner())->Add<Canvas>();
        canvas->sortingLayer = GuiManager::k_SortingLayer_UI;
        canvas->sortingOrder = panel.order;
    }
    auto* world = Object::Create("Backdrop", Owner())->Add<Canvas>();
    world->sortingLayer = GuiManager::k_SortingLayer_UI;
    // One below the lowest panel, which has 0, so the backdrop lies behind the heads-up display.
    world->sortingOrder = -1;
    FreezeFrame = Object::Create("FreezeFrame", world->Owner())->Add<ScreenBackdrop>();
}

Event<>& UIPanelManager::HudShown() {
    // Created at first use, so listeners can join before the manager exists.
    static Event<> shown;
    return shown;
}
std::function<Object*()>& UIPanelManager::DensTipRoot() {
    static std::function<Object*()> find;
    return find;
}

Object* UIPanelManager::GetRootTransform(UIPanelType type) {
    if (!s_panels) return nullptr;
    if (type == UIPanelType::UGUI_Tometip_DensUI) {
        Object* tips = DensTipRoot() ? DensTipRoot()() : nullptr;
        // No canvas is made for this type; without a root from the dens its tips go to the popup
        // panel.
        return tips ? tips : GetRootTransform(UIPanelType::UGUI_Modal);
    }
    return s_panels->Owner()->Find(EnumName(type));
}

Camera* UIPanelManager::GetUiCamera() {
    return s_panels ? &Canvas::UiCamera() : nullptr;
}

Vec3 UIPanelManager::PopupScale() {
    const Object* root = GetRootTransform(UIPanelType::UGUI_Modal);
    return root ? root->LocalScale() : Vec3{1, 1, 1};
}

AspectRatio UIPanelManager::DeviceAspectRatio() {
    if (!s_panels) return AspectRatio::Undefined;
    const Vec2 screen = Screen::Size();
    // The longer side counts in either orientation: 2048 by 1536 gives 2048 < 2304, so 4x3; 1920
    // by 1080 gives 1920 against 1620, so 16x9. A ratio of exactly 1.5 counts as 16x9.
    return std::max(screen.x, screen.y) < 1.5f * std::min(screen.x, screen.y) ? AspectRatio::Aspect4x3
                                                                              : AspectRatio::Aspect16x9;
}

UIPanelManager::State UIPanelManager::CurrentState() {
    return s_panels ? s_panels->m_state : State::Uninitialized;
}

UIPanelManager::State UIPanelManager::StateOf(GameStateID state) {
    switch (state) {
    case GameStateID::GameLoad:
        return State::Uninitialized;
    case GameStateID::WorldMap:
        return State::InWorldMap;
    case GameStateID::InFriendCamp:
        return State::InFriendCamp;
    case GameStateID::InDragonMissionsWorldMap:
        return State::InDragonMissions;
    case GameStateID::Error:
        return State::ErrorScene;
    case GameStateID::InLevel:
        // The game state alone doesn't tell the kinds of level apart, so PlaceRules must already
        // describe the new place here.
        return PlaceRules::Here().display;
    default:
        return State::LoadingScene;
    }
}

void UIPanelManager::SetState(State state) {
    m_state = state;
    HUDLayout::ShowAllFor(state);
    HudFrame::ShowFor(state);
}

static void ShowCover(const std::string& text, bool fadeIn) {
    if (!UIPanelManager::Exists()) return;
    UILoadingScreen::CreateIfNotExists(UIPanelManager::GetRootTransform(UIPanelType::UGUI_Loading));
    UILoadingScreen::Show(Localization::Translate(text), fadeIn);
}

void UIPanelManager::ShowLoadTransition(const std::string& text) {
    ShowCover(text, true);
}

void UIPanelManager::SetLoadProgress(float share, const std::string& text) {
    if (s_panels) UILoadingScreen::SetProgress(share, Localization::Translate(text));
}

void UIPanelManager::StartSceneTransition(const std::string& text) {
    if (!s_panels) return;
    // Must be read before SetState overwrites it; the first cover then appears without fading in.
    const bool isFirstPlace = s_panels->m_state == State::Uninitialized; // there is nothing to cover
    s_panels->SetState(State::LoadingScene);
    HideHUD();
    // A cover raised earlier by ShowLoadTransition stays, with its text, instead of starting anew.
    if (!UILoadingScreen::IsShown()) ShowCover(text, !isFirstPlace);
}

bool UIPanelManager::UpdateSceneTransition(GameStateID state) {
    // Without a manager there is no cover to wait for, so a polling caller goes on at once.
    if (!s_panels) return true;
    // Until the fade ends the old place can still be seen, and so would the change of the display.
    if (UILoadingScreen::IsFadingIn()) return false;
    // Comes before the arrival gate, which is handed the new state, and before the display is
    // shown again.
    s_panels->SetState(StateOf(state));
    ShowHUD(true);
    HudFrame::Arrive();
    s_panels->Owner()->GetOrAdd<ArrivalPopupGate>()->Arrive(s_panels->m_state);
    HideLoadTransition();
    return true;
}

void UIPanelManager::HideLoadTransition() {
    if (!s_panels) return;
    UILoadingScreen::Hide(true, false);
}

void UIPanelManager::ShowHUD(bool show) {
    if (!s_panels) return;
    HUDLayout::SetAllVisible(show);
    if (show) HudShown()();
}

void UIPanelManager::ShowFreezeFrame(bool show) {
    if (!s_panels || !s_panels->FreezeFrame) return;
    // Asking for a freeze while the feature is off or not ready takes the other branch and ends a
    // freeze in progress.
    if (show && AXOManager::IsAXOReady() && AXOManager::IsActive("hc_freeze_frame"))
        s_panels->FreezeFrame->RequestFreezeFrame();
    else
        s_panels->FreezeFrame->DisableFreezeFrame();
}

// It fades from what it is at present, so the light doesn't come back between two popups in a row.
void UIPanelManager::FadeDarkness(float alpha) {
    // The picture must exist; both calls in Darken see to that. It stops taking touches as soon as
    // it starts to fade out.
    m_darkness->touchable = alpha > 0;
    Tween::StopNamed(m_darkness->Owner(), "Dim");
    Tween::FadeTo(m_darkness.Get(), alpha, 0.2f).Named("Dim").OnComplete([this, alpha] {
        // Only a fade to 0 hides the object, and the picture may be gone by then.
        if (alpha == 0 && m_darkness) m_darkness->Owner()->SetActive(false);
    });
}

void UIPanelManager::Darken(Object* popup) {
    if (!s_panels) return;
    Ref<Picture>& darkness = s_panels->m_darkness;
    if (!popup) {
        if (darkness) s_panels->FadeDarkness(0);
        return;
    }
    const Color color = Theme::Current().GetColor("Dim");
    if (!darkness) {
        darkness = Object::Create("Darkness", popup->Parent())->Add<Picture>();
        darkness->sprite = SpriteLibrary::Get("ui_white");
        darkness->SetColor(color);
        darkness->SetAlpha(0);
        darkness->GetRect().SetAnchors(AnchorPreset::Stretch);
        darkness->GetRect().SetSizeDelta({0, 0});
    }
    Object* object = darkness->Owner();
    object->SetParent(popup->Parent(), false);
    // Out of the way, then right behind the popup.
    object->SetSiblingIndex(int(popup->Parent()->Children().size()));
    // With another child, the darkness and the popup at 0, 1 and 2, moving the darkness last puts
    // the popup at 1; taking that index pushes the popup back to 2. Going straight to 2 would
    // leave the darkness in front.
    object->SetSiblingIndex(popup->SiblingIndex());
    object->SetActive(true);
    s_panels->FadeDarkness(color.a);
}

} // namespace game
