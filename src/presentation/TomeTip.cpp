/*
 * Takes a tutorial dialog from the decision whether it may appear, through its pages, to the
 * records made at its end. Show either puts the tip on the popup stack or starts a routine that
 * waits for the current move and calls Show again. Pages change through TurnTo, which also carries
 * the header along. The end comes through Complete after the last page or through ClosedEarly
 * before it, and both inform the level and the object that asked for the tip.
 */
#include "presentation/TomeTip.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "config/switches/DebugSwitches.h"
#include "data/time/Timer.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/goals/Component_TomeTipObj.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

// The base is built first, so it can still read tip before Data takes it over; from then on only
// Data is usable.
TomeTipDefinition::TomeTipDefinition(std::shared_ptr<TomeTip> tip)
    : ModalDialogDefinition(tip->LayoutPrefab.empty() ? "TomeTipContainer" : tip->LayoutPrefab),
      Data(std::move(tip)) {
    CloseWithExternalTap = false;
    ObscureScreen = false;
    IsFullScreen = !Data->ID.starts_with("Den_Chest_"); // these point at what would hide
}

bool TomeTip::IsFresh() const {
    return (DebugSwitches::Tips_AllowRepeats || !TomeTipManager::IsCompleted(ID)) &&
           (Game::TutorialOn || ForceEvenIfTutorialIsOff);
}

// A popup stops the play: it would tear things from his hand, and leave those that merge hanging in the air.
static bool IsInTheMiddleOfAMove() {
    // A finger that has just gone down will drag in a moment, but for one on a button.
    return MasterObjectMover::IsDraggingObject() ||
           (InputManager::MainActionDown() && !InputManager::NGUI_HasPriority()) ||
           ChainMatchInfo::RunningChains() > 0 ||
           std::ranges::any_of(DrawnObject::All(), [](const DrawnObject* object) {
               return object->State() == MatchStateID::ReservedForMatch ||
                      object->State() == MatchStateID::Matching;
           });
}
static engine::Routine ShowAfterTheMove(std::shared_ptr<TomeTip> tip) {
    // Waits for other tips as well, because Show would turn this one down and its result goes
    // unused here. Show repeats its checks and may still refuse, for instance when the level has
    // left Playing.
    co_await engine::Until{[] { return !IsInTheMiddleOfAMove() && !TomeTipManager::AnyTutorialShowing(); }};
    tip->Show();
}

bool TomeTip::Show(Component_TomeTipObj* initiator) {
    if (!Game::TutorialOn && !ForceEvenIfTutorialIsOff && !initiator) return false;
    if (OnlyOnce && TomeTipManager::IsCompleted(ID) && !DebugSwitches::Tips_AllowRepeats) return false;
    if (TomeTipManager::AnyTutorialShowing()) return false;
    const Level* level = Game::InLevelOrHome() ? Game::CurrentLevel() : nullptr;
    if (level && level->State() != LevelStateID::Playing) return false; // nothing holds up a feast
    // Behind an open popup no merge goes on: what is said of that popup can't wait for one.
    const bool mayWait = MasterObjectMover::IsDraggingObject() || !Game::IsSimulationPaused();
    if (level && !initiator && mayWait && IsInTheMiddleOfAMove()) {
        // True is only a promise here: the tip opens once the move is over. The routine holds a
        // shared pointer, which keeps the tip alive until then.
        Board::Instance()->StartRoutine(ShowAfterTheMove(shared_from_this()));
        return true;
    }
    OpenFirstPage();
    m_initiator = initiator;
    PopupManager::Show(std::make_shared<TomeTipDefinition>(shared_from_this()), PopupAdditionMode::STACK);
    AudioManager::Play(SoundClipId::SFX_OpenTomeTip);
    SendEvent();
    return true;
}

void TomeTip::OpenFirstPage() {
    m_isComplete = false;
    // Cleared before the turn, or the first page's own header would be lost. Without clearing, a
    // first page that has none would show one from the last showing.
    m_locKeyHeader.clear();
    TurnTo(0);
}

std::string TomeTip::Header() const {
    return Localization::Translate(m_locKeyHeader);
}
std::string TomeTip::Text() const {
    const std::string text = Localization::Translate(CurrentStep().m_locKey_body);
    if (!SecondsLeft) return text;
    return engine::FormatText(text, Timer::GetDisplayString(engine::TimeSpan::FromSeconds(SecondsLeft()), 2));
}

void TomeTip::TurnTo(int page) {
    m_page = page;
    // With headers A, none and B the pages show A, A, B going forward; back from the third to the
    // second, B stays.
    if (!CurrentStep().m_locKey_header.empty()) m_locKeyHeader = CurrentStep().m_locKey_header;
}

void TomeTip::Advance() {
    if (OnLastPage())
        Complete();
    else
        TurnTo(m_page + 1);
    // Completing doesn't turn the page, so the last number goes out twice: a tip of three pages
    // sends 1, 2 and 3, then 3 again.
    SendEvent();
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
}

void TomeTip::GoBackOnePage() {
    if (m_page == 0) return;
    TurnTo(m_page - 1);
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    SendEvent();
}

void TomeTip::Complete() {
    m_isComplete = true;
    Level* level = Game::CurrentLevel();
    if (level) level->TomeTipFinishedShowing();
    // Recorded before the initiator is updated, so that whatever it looks up finds the tip
    // completed.
    TomeTipManager::SaveCompletedState(ID);
    if (m_initiator) {
        m_initiator->UpdateQuestionMarkAndEffectsState();
        m_initiator->CompletedTheTip();
    }
    if (AutoWin && level) level->SetState(LevelStateID::Complete);
}

// Who closes it early has seen it, and plays on, too.
void TomeTip::ClosedEarly() {
    // A scene change doesn't count as closing: nothing is recorded or reported.
    if (Game::IsChangingScenes) return;
    if (!AutoWin) TomeTipManager::SaveCompletedState(ID); // else nothing would win the level
    if (m_initiator) {
        m_initiator->UpdateQuestionMarkAndEffectsState();
        m_initiator->StopBlockingInput();
    }
    if (Level* level = Game::CurrentLevel()) level->TomeTipFinishedShowing();
    // The same event as after the last page; DialogComplete tells the two endings apart, as it is
    // still false here.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::TomeTipFinishedShowing, shared_from_this());
}

// On one that a tap harvests.
static void ShowDoubleTapArrowOnFlower() {
    // The first object that takes the arrow ends the search, so at most one gets it, and
    // Dreamflower_2 goes before Dreamflower_3.
    for (const char* kind : {"Dreamflower_2", "Dreamflower_3"})
        if (const MatchObjectDefinition* flower = MatchObjectDefinition::Find(kind))
            for (DrawnObject* object : DrawnObject::ObjectsOfKind(*flower))
                if (object->TryAddDoubleTapArrow()) return;
}

void TomeTip::TomeTipFinishedShowing() {
    if (ID == "Tip_DoubleTap" && Game::InAwayLevel() && Game::CurrentLevel()->ID == "Level_Grasslands_1")
        ShowDoubleTapArrowOnFlower();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::TomeTipFinishedShowing, shared_from_this());
}

void TomeTip::SendEvent() const {
    const Level* level = Game::InLevelOrHome() ? Game::CurrentLevel() : nullptr;
    VGAnalyticsHelper::SendTutorialEvent(level ? level->ID : "World Map", ID, PageNumber());
}

} // namespace game
