#include "presentation/UGUI_TomeTip.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/behaviours/Component_ObjectInfoBar.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ModalDialogCounter.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

REGISTER_COMPONENT(UGUI_TomeTip)

void UGUI_TomeTip::Fill(const TomeTipDefinition& definition) {
    m_currentTomeTip = definition.Data;
    ShowPage();
    MakeRoom();
}

// --- Nothing that it speaks of lies behind it ---

static bool IsUpright() {
    return engine::Screen::Height() > engine::Screen::Width();
}

// Buttons would look out beside it.
static void HideLowestRow(bool isWanted) {
    for (const HudGroup group : {HudGroup::People, HudGroup::Main}) HudFrame::Slide(group, isWanted);
}

// Only as far as the highest thing stays on the screen. Says where the view goes.
static std::optional<engine::Vec2> LiftLandAbove(float pixels) {
    constexpr float k_heightOfThings = 1.5f;
    std::vector<engine::Vec2> things;
    for (const DrawnObject* object : DrawnObject::All())
        if (object->m_metaCell) things.push_back(object->Position2D());
    if (things.empty()) return {};
    const auto [lowest, highest] = std::ranges::minmax_element(things, {}, &engine::Vec2::y);
    const float top = CameraManager::Camera()->ScreenToWorld(engine::Screen::Size()).y;
    return HudFrame::KeepAbove(*lowest, pixels, top - k_heightOfThings - highest->y);
}

void UGUI_TomeTip::MakeRoom() {
    constexpr float k_margin = 6, k_height = 195; // with its title
    if (!Box) return;
    if (IsUpright() && !std::exchange(m_hidesRow, true)) HideLowestRow(true);
    const float unit = GuiManager::GuiPixelsToScreenPixels(1), card = Component_ObjectInfoBar::Top() / unit;
    engine::RectTransform::Of(Box)->SetAnchoredPosition({0, k_margin + card});
    const CameraManager* camera = CameraManager::Instance();
    if (!Game::InAwayLevel() || IsUpright() || !camera || m_viewBefore) return;
    m_viewBefore = camera->Position2D();
    m_viewNow = LiftLandAbove((k_height + card) * unit);
}

// Unless the player has looked elsewhere meanwhile. A slight lift stays: he aims at what he sees already.
void UGUI_TomeTip::GiveRoomBack() {
    constexpr float k_sameView = 0.1f, k_slight = 0.5f;
    if (std::exchange(m_hidesRow, false)) HideLowestRow(false); // the screen may have been turned
    CameraManager* camera = CameraManager::Instance();
    if (m_viewNow && camera && Distance(camera->Position2D(), *m_viewNow) < k_sameView &&
        Distance(*m_viewBefore, *m_viewNow) > k_slight)
        camera->SwoopTo(*m_viewBefore);
}

// Beings look at the text beside them.
static void ShowLookingRight(Component_UGUI_DrawnObjectIcon* view, const std::string& prefabName,
                             const std::string& movement = {}) {
    UIUtils::SafeSetActive(view, !prefabName.empty());
    if (!view || prefabName.empty()) return;
    view->CreateLayeredObject(prefabName, true);
    const DrawnObject* icon = view->Get<Component_NGUI_DrawnObjectIcon>()->DrawnObj();
    auto* animator = icon && !movement.empty() ? icon->Root()->GetInChildren<engine::Animator>() : nullptr;
    if (animator) animator->SetTrigger(movement);
    if (!icon || !icon->IsABeing()) return;
    engine::Vec3 scale = icon->Root()->LocalScale();
    scale.x = -std::abs(scale.x);
    icon->Root()->SetLocalScale(scale);
}

void UGUI_TomeTip::ShowPage() {
    const TomeTip& tip = *m_currentTomeTip;
    const TomeTipStep& page = tip.CurrentStep();
    ShowLookingRight(DrawnSpeaker, page.Speaker(), page.SpeakerMovement());
    ShowLookingRight(DrawnFocalObject, page.FocalObjectPrefab);
    const MatchObjectDefinition* focus = MatchObjectDefinition::Find(page.FocalObjectPrefab);
    UIUtils::SafeSetActive(LabelFocusObject, focus != nullptr);
    if (focus) UIUtils::SafeSetText(LabelFocusObject, focus->Name());

    UIUtils::SafeSetText(HeaderLabel, UITextHelper::ConvertColorCodesFromNguiToUgui(tip.Header()));
    if (HeaderLabel) HeaderLabel->Owner()->Parent()->SetActive(!tip.Header().empty()); // with its plate
    ShowText();
    UIUtils::SafeSetText(PageCountLabel, fmt::format("{}/{}", tip.PageNumber(), tip.NumPages()));
    UIUtils::SafeSetActive(PageCountContainer, tip.NumPages() > 1);
    UIUtils::SafeSetActive(PrevArrow, tip.PageNumber() > 1);
    UIUtils::SafeSetActive(NextArrow, !tip.OnLastPage());
    UIUtils::SafeSetActive(DoneCheckmark, tip.OnLastPage());
    BouncingArrow::Enable(page.ArrowID);
}

void UGUI_TomeTip::ShowText() {
    UIUtils::SafeSetText(TextLabel, UITextHelper::ConvertColorCodesFromNguiToUgui(Tip().Text()));
}

void UGUI_TomeTip::OnClosed() {
    LeavePage();
    GiveRoomBack();
    if (!m_currentTomeTip->DialogComplete()) m_currentTomeTip->ClosedEarly();
}

void UGUI_TomeTip::ShowTurnedPage() {
    ShowPage();
    engine::Tween::PunchScale(Owner(), {0.025f, 0.025f}, 1).Named("Punch TomeTip");
}

void UGUI_TomeTip::Tapped() {
    LeavePage();
    if (!m_currentTomeTip->DialogComplete()) m_currentTomeTip->Advance();
    if (!m_currentTomeTip->DialogComplete()) return ShowTurnedPage();
    Hide();
    m_currentTomeTip->TomeTipFinishedShowing();
}

bool UGUI_TomeTip::IsUnder(engine::Vec2 finger) const {
    const engine::Object* touched = engine::WidgetTouches::At(finger);
    while (touched && touched != Owner()) touched = touched->Parent();
    return touched;
}

// Who does at once what the tip says needn't close it first: it makes way for his finger, also on a button.
void UGUI_TomeTip::Tick() {
    if (Tip().SecondsLeft) ShowText();
    const bool begins = InputManager::MainActionDown() && !m_isFingerDown;
    m_isFingerDown = InputManager::MainActionDown();
    if (!begins || !IsShowing() || !(Game::InLevelOrHome() || Game::InWorld()) ||
        !m_currentTomeTip->OnLastPage() || m_currentTomeTip->LockInput ||
        IsUnder(InputManager::MouseFingerPosition()))
        return;
    if (auto* counter = Get<ModalDialogCounter>()) counter->SetEnabled(false);
    m_viewNow.reset(); // the land stays where he touches it
    Tapped();
}

void UGUI_TomeTip::PreviousTapped() {
    LeavePage();
    m_currentTomeTip->GoBackOnePage();
    ShowTurnedPage();
}

} // namespace game
