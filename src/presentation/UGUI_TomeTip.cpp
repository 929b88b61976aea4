#include "presentation/UGUI_TomeTip.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/behaviours/Component_ObjectInfoBar.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/grid/Board.h"
#include "board/grid/BoardFirstView.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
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
#include <limits>

namespace game {

REGISTER_COMPONENT(UGUI_TomeTip)

static engine::Ref<engine::Object> s_stillRead; // the box of one that is closed

void UGUI_TomeTip::Fill(const TomeTipDefinition& definition) {
    engine::Destroy(s_stillRead.Get());
    m_currentTomeTip = definition.Data;
    m_shownSince = engine::Time::Now();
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

// The land stays there for whoever has read it: it mustn't move under his finger.
static void LiftLandAbove(float pixels) {
    float lowest = std::numeric_limits<float>::max();
    for (const DrawnObject* object : DrawnObject::All())
        if (object->m_metaCell) lowest = std::min(lowest, object->Position2D().y);
    HudFrame::KeepAbove({0, lowest}, pixels, RoomAboveLand(*Board::Instance(), *CameraManager::Instance()));
}

void UGUI_TomeTip::MakeRoom() {
    constexpr float k_margin = 6, k_height = 195; // with its title
    if (!Box) return;
    if (IsUpright() && !std::exchange(m_hidesRow, true)) HideLowestRow(true);
    const float unit = GuiManager::GuiPixelsToScreenPixels(1), card = Component_ObjectInfoBar::Top() / unit;
    engine::RectTransform::Of(Box)->SetAnchoredPosition({0, k_margin + card});
    if (Game::InAwayLevel() && !IsUpright() && CameraManager::Instance() && !std::exchange(m_hasLifted, true))
        LiftLandAbove((k_height + card) * unit);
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
    if (std::exchange(m_hidesRow, false)) HideLowestRow(false); // the screen may have been turned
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

// It goes with its level, and as soon as something opens over which it would lie.
static engine::Routine TakeBoxAway(double end) {
    const engine::Ref<Board> board = Board::Instance();
    co_await engine::Until{
        [&] { return !board || ModalDialogCounter::AreAnyPopupsShowing() || engine::Time::Now() >= end; }};
    engine::Destroy(s_stillRead.Get());
}

// Who plays on at once can still read it: its box stays for a while, and every touch goes through it.
void UGUI_TomeTip::LeaveBoxToRead() {
    constexpr double k_secondsToRead = 4;
    const double end = m_shownSince + k_secondsToRead;
    if (!Box || engine::Time::Now() >= end) return;
    s_stillRead = Box;
    Box->SetParent(Owner()->Parent(), false);
    auto* group = Box->GetOrAdd<engine::CanvasGroup>();
    group->blocksTouches = false;
    for (engine::Object* button : {PrevArrow.Get(), DoneCheckmark.Get()})
        UIUtils::SafeSetActive(button, false);
    group->StartRoutine(TakeBoxAway(end));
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
    if (Game::InLevelOrHome() && !InputManager::IsActiveTouchOverUgui()) LeaveBoxToRead();
    Tapped();
}

void UGUI_TomeTip::PreviousTapped() {
    LeavePage();
    m_currentTomeTip->GoBackOnePage();
    ShowTurnedPage();
}

} // namespace game
