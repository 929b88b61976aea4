#include "board/touch/MasterObjectMover.h"

#include "beings/dragons/Monster.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/PlaceRules.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_KeyIndicator.h"
#include "levels/fog/Component_KeyObject.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "texts/Localization.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ModalDialogCounter.h"

namespace game {

using StateID = ObjectMovementStateID;

static bool IsPressed() {
    return InputManager::IsDown(KeyInputID::MainAction);
}

static engine::Vec2 ScreenToBoard(int x, int y) {
    return CameraManager::Camera()->ScreenToWorld({float(x), float(y)}).XY();
}

MasterObjectMover& MasterObjectMover::Instance() {
    static MasterObjectMover mover;
    return mover;
}

// What others ask.

bool MasterObjectMover::HasSelectedObjectAndClickOnDifferentObject() {
    const DrawnObject* active = Instance().m_activeObject;
    return active && IsPressed() && InputManager::ObjectUnderCursor() != active;
}

bool MasterObjectMover::IsDraggingObject() {
    return Instance().m_activeObject && Instance().m_state == StateID::ObjectDragging;
}

bool MasterObjectMover::MainActionResidesInsideSelectionArea() {
    constexpr float k_suppressSelectWithinPercentOfScreenEdge = 0.035f;
    const auto isInside = [](float share) {
        return share >= k_suppressSelectWithinPercentOfScreenEdge &&
               share <= 1 - k_suppressSelectWithinPercentOfScreenEdge;
    };
    const DrawnObject* selected = Instance().m_activeObject; // it is his, also there
    return (selected && selected == InputManager::ObjectUnderCursor()) ||
           (isInside(InputManager::MouseFingerXPercent()) && isInside(InputManager::MouseFingerYPercent()));
}

bool MasterObjectMover::MainActionDownInsideSelectionArea() {
    return IsPressed() && (Game::ScrollLockActive() || MainActionResidesInsideSelectionArea());
}

void MasterObjectMover::SceneChangeCleanup() {
    m_activeObject = m_previousObject = nullptr;
    m_state = StateID::None;
    m_numTaps = 0;
    m_playerRecentlyDraggedOrScaled = false;
}

// Selecting.

void MasterObjectMover::DeselectActiveObject(bool calledFromDrawnObjectDeselect) {
    m_state = StateID::None;
    if (!m_activeObject) return;
    m_previousObject = std::exchange(m_activeObject, nullptr);
    if (!calledFromDrawnObjectDeselect) m_previousObject->Deselect();
}

void MasterObjectMover::DeselectIfActiveObject(const DrawnObject* toDeselect,
                                               bool calledFromDrawnObjectDeselect) {
    if (toDeselect && toDeselect == m_activeObject) DeselectActiveObject(calledFromDrawnObjectDeselect);
}

void MasterObjectMover::TrySelectObject(DrawnObject* target) {
    if (!target->IsInASelectableState()) return;
    if (m_activeObject) DeselectActiveObject();
    m_activeObject = target;
    RecordOriginalClickPointAndOffset();
    target->Select();
    m_tapTimer.Set(k_tapSeconds);
    m_state = StateID::ObjectSelected_MouseDown;
}

// An object that is on its way out can't stay selected. The finger that held it doesn't take what lies below.
bool MasterObjectMover::VerifyActiveObject() {
    if (m_activeObject && !m_activeObject->IsDying() && !m_activeObject->IsFlyingToUI()) return true;
    m_ignoringInputUntilMouseUp = m_state != StateID::ObjectSelected_NoMouseDown && IsPressed();
    DeselectActiveObject();
    return false;
}

void MasterObjectMover::RecordOriginalClickPointAndOffset() {
    m_originalClickPoint = InputManager::MouseFingerPosition();
    const engine::Vec3 root(m_activeObject->Position2D());
    m_originalClickPointOffsetFromRoot = CameraManager::Camera()->WorldToScreen(root) - m_originalClickPoint;
}

// Taps.

bool MasterObjectMover::CheckForDoubleTapOn(DrawnObject& tapped) {
    const bool inTime = !m_tapTimer.Done();
    const bool isDoubleTap = inTime && m_numTaps == 2;
    if (isDoubleTap) tapped.DoubleTapped();
    if (isDoubleTap || !inTime) m_numTaps = 0;
    m_tapTimer.Reset();
    return isDoubleTap;
}

void MasterObjectMover::ResetTapCountAndTimer() {
    m_numTaps = 0;
    m_tapTimer.Reset();
}

void MasterObjectMover::BackToSelected() {
    m_state = StateID::ObjectSelected_NoMouseDown;
    m_playerRecentlyDraggedOrScaled = false;
    ResetTapCountAndTimer();
}

bool MasterObjectMover::MovedFarEnoughToInitiateDrag() const {
    return InputManager::IsDrag(m_originalClickPoint, InputManager::MouseFingerPosition());
}

// An orb hovers over other things: a tap opens it, but a drag means what lies below. And a tap reaches what
// waits for it, but a drag the dragon in front of that.
static DrawnObject* MeantByDrag(const DrawnObject& tapped, engine::Vec2 screenPoint) {
    DrawnObject* meant = WaitsForTap(tapped) ? GetDragonUnderScreenPoint(screenPoint) : nullptr;
    if (!meant && tapped.Get<LootOrb>()) {
        const Cell* cell = Board::Instance()->GetCell(ScreenToBoard(int(screenPoint.x), int(screenPoint.y)));
        meant = cell ? cell->Occupant() : nullptr;
    }
    return meant && meant != &tapped && meant->IsInADraggableState() ? meant : nullptr;
}

void MasterObjectMover::TryInitiatingObjectDrag() {
    if (!MovedFarEnoughToInitiateDrag()) return;
    if (DrawnObject* meant = MeantByDrag(*m_activeObject, m_originalClickPoint)) {
        const engine::Vec2 began = m_originalClickPoint;
        TrySelectObject(meant);
        m_originalClickPointOffsetFromRoot += m_originalClickPoint - began; // it was taken there
        m_originalClickPoint = began;
    }
    if (!m_activeObject->IsInADraggableState()) return;
    ObjectAnim::StopDropFromCarry(*m_activeObject);
    m_state = StateID::ObjectDragging;
}

// The frame.

bool MasterObjectMover::IsHoldingPress() const {
    return m_activeObject && m_state != StateID::None && m_state != StateID::ObjectSelected_NoMouseDown;
}

// It lifted while another one is down, to which the object doesn't belong.
bool MasterObjectMover::LostItsFinger() const {
    return IsHoldingPress() && m_finger && !InputManager::IsFingerDown(*m_finger) &&
           (InputManager::FingerCount() > 1 || InputManager::MainFinger().value_or(*m_finger) != *m_finger);
}

void MasterObjectMover::LetGo() {
    if (m_state == StateID::ObjectDragging) {
        m_activeObject->PlayerDroppedFromDrag();
        DeselectActiveObject();
    } else {
        BackToSelected();
    }
}

// The tile that still lacks life may lie hidden behind it.
static void ShowWhatGateNeeds(const DrawnObject& gate) {
    for (const Cell& cell : gate.m_metaCell.Cells())
        if (cell.Dead()) return cell.DeathComponent()->TryShowMeterFromPlayerTouch();
}

// No finger can take the silhouette of a key. It says the same as the sign above it.
static void TellWhatKeyholeWants() {
    const DrawnObject* silhouette = CloudDungeon::FindSilhouetteAt(
        ScreenToBoard(InputManager::MouseFingerX(), InputManager::MouseFingerY()));
    const auto* key = silhouette ? silhouette->Get<Component_KeyObject>() : nullptr;
    if (key && key->keyIndicator) key->keyIndicator->ShowInfoPopup();
}

// What would do something at a tap, if it weren't for the dead land below it.
static void TellWhyNothingHappens() {
    const DrawnObject* object = InputManager::ObjectUnderCursor();
    const Level* level = Game::CurrentLevel();
    if (!object) return TellWhatKeyholeWants();
    if (!object->Dead()) return;
    if (level && object->Definition->PrefabName == level->Data->LevelCompletion_PrefabName)
        ShowWhatGateNeeds(*object);
    else if (!PlaceRules::Here().showsHealingOnTouch &&
             (object->Definition->TapBehavior || object->Definition->DragonBreakable))
        FloatingText::CreateInfoText(Localization::Translate("Script/Info_DeadLand"), InfoTextColorID::Red,
                                     *object);
}

// As soon as it is pressed: most would rather drag it away than tap it.
static void TellWhoHoldsIt() {
    if (!InputManager::InputJustPressed(KeyInputID::MainAction)) return;
    const DrawnObject* object = InputManager::ObjectUnderCursor();
    if (object && object->State() == MatchStateID::ReservedByEnemy)
        FloatingText::CreateInfoText(Localization::Translate("Script/Info_ZomblinHoldsIt"),
                                     InfoTextColorID::Red, *object);
}

void MasterObjectMover::LateTick() {
    // What is being dragged stays with the finger, also over widgets.
    if (m_state != StateID::ObjectDragging && InputManager::NGUI_HasPriority()) {
        if (!IsHoldingPress() || IsPressed()) return;
        // A finger that lifts over a widget still ends its press.
        return m_state == StateID::ObjectSelected_MouseDown ? TickSelectedMouseDown() : BackToSelected();
    }
    if (Game::InLevelOrHome() && (BoardHooks::IsShopOpen() || ModalDialogCounter::AreAnyPopupsShowing())) {
        m_ignoringInputUntilMouseUp |= InputManager::MainActionDown();
        return;
    }
    if (m_ignoringInputUntilMouseUp) {
        m_ignoringInputUntilMouseUp = InputManager::MainActionDown() || InputManager::FingerCount() > 1;
        return;
    }
    if (Game::IsSimulationPaused()) return;
    const CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    if (!IsHoldingPress()) m_finger = InputManager::MainFinger();
    if (InputManager::InputJustPressed(KeyInputID::MainAction))
        m_press = {InputManager::MouseFingerPosition(), engine::Time::Now()};
    TellWhoHoldsIt();
    if (LostItsFinger()) {
        LetGo();
        m_ignoringInputUntilMouseUp = true;
        return;
    }
    if (camera->CameraBeingDragged() || InputManager::FingerCount() > 1) {
        m_playerRecentlyDraggedOrScaled = true;
        // The last finger of a pinch takes nothing that it passes.
        m_ignoringInputUntilMouseUp = InputManager::FingerCount() > 1 && !IsHoldingPress();
        return;
    }
    if (m_activeObject || !camera->CameraInPreDragBuffer())
        TickState();
    else if (InputManager::InputJustReleased(KeyInputID::MainAction) && !TryTapAtEdge())
        TellWhyNothingHappens(); // it was a tap: nobody is told so while he moves the land
}

void MasterObjectMover::TickState() {
    switch (m_state) {
    case StateID::None:
        return TickNone();
    case StateID::ObjectSelected_MouseDown:
        return TickSelectedMouseDown();
    case StateID::ObjectSelected_NoMouseDown:
        return TickSelectedNoMouseDown();
    case StateID::ObjectSelected_ReclickMouseDownOnSameObject:
        return TickReclickOnSameObject();
    case StateID::ObjectSelected_ReclickMouseDownOnNothingSelectable:
        return TickReclickOnNothingSelectable();
    case StateID::ObjectSelected_ReclickMouseDownOnNewSelectableObject:
        return TickReclickOnNewSelectableObject();
    case StateID::MonsterSelected_ReclickMouseDownOnNonMonster:
        return TickMonsterReclickOnNonMonster();
    case StateID::ObjectSwapTriggered_MouseStillDown:
        if (!IsPressed()) m_state = StateID::None;
        return;
    case StateID::ObjectDragging:
        return TickDragging();
    }
}

void MasterObjectMover::TickNone() {
    m_tapTimer.Update(engine::Time::Delta());
    if (!MainActionDownInsideSelectionArea()) return;
    if (DrawnObject* target = InputManager::ObjectUnderCursor()) TrySelectObject(target);
    CheckForTouchingDeadLand();
}

// A press near the edge of the screen is for the land, or holds the device. A tap is for what lies there.
bool MasterObjectMover::IsRestAtEdge() const {
    const bool isTap = engine::Time::Now() - m_press.time <= k_tapSeconds &&
                       !InputManager::IsDrag(m_press.place, InputManager::MouseFingerPosition());
    return !isTap && !MainActionResidesInsideSelectionArea();
}
bool MasterObjectMover::TryTapAtEdge() {
    if (IsRestAtEdge() || MainActionResidesInsideSelectionArea()) return false;
    DrawnObject* target = InputManager::ObjectUnderCursor();
    if (!target || !target->IsInASelectableState()) return false;
    TrySelectObject(target);
    return true;
}

void MasterObjectMover::CheckForTouchingDeadLand() const {
    const Cell* cell = InputManager::CellUnderCursor();
    if (!cell || !cell->Dead()) return;
    if (PlaceRules::Here().showsHealingOnTouch || cell->DeathComponent()->IsImmune())
        cell->DeathComponent()->TryShowMeterFromPlayerTouch();
}

void MasterObjectMover::TickSelectedMouseDown() {
    if (!VerifyActiveObject()) return;
    m_tapTimer.Update(engine::Time::Delta());
    if (IsPressed()) return TryInitiatingObjectDrag();

    m_state = StateID::ObjectSelected_NoMouseDown;
    KeepAboveInfoBar();
    if (MovedFarEnoughToInitiateDrag() || m_tapTimer.Done()) return;
    ++m_numTaps;
    if (m_activeObject != m_previousObject || !CheckForDoubleTapOn(*m_activeObject)) {
        m_numTaps = 1;
        m_activeObject->Tapped();
    }
    m_tapTimer.Set(k_secondTapSeconds);
}

void MasterObjectMover::TickSelectedNoMouseDown() {
    m_tapTimer.Update(engine::Time::Delta());
    if (!VerifyActiveObject() || !IsPressed()) return;
    DrawnObject* target = MainActionDownInsideSelectionArea() ? InputManager::ObjectUnderCursor() : nullptr;
    if (target && target == m_activeObject) {
        RecordOriginalClickPointAndOffset();
        m_state = StateID::ObjectSelected_ReclickMouseDownOnSameObject;
        return;
    }
    m_playerRecentlyDraggedOrScaled = false;
    if (!MouseDownOnNewObjectAlwaysSelectsNewObject && m_activeObject->IsAMonster() && target &&
        !target->IsAMonster())
        m_state = StateID::MonsterSelected_ReclickMouseDownOnNonMonster;
    else if (!target || !target->IsInASelectableState())
        m_state = StateID::ObjectSelected_ReclickMouseDownOnNothingSelectable;
    else if (MouseDownOnNewObjectAlwaysSelectsNewObject)
        TrySelectObject(target);
    else
        m_state = StateID::ObjectSelected_ReclickMouseDownOnNewSelectableObject;
    ResetTapCountAndTimer();
}

void MasterObjectMover::TickReclickOnSameObject() {
    m_tapTimer.Update(engine::Time::Delta());
    if (IsPressed()) {
        if (m_activeObject) TryInitiatingObjectDrag();
        return;
    }
    if (!m_tapTimer.Done()) {
        ++m_numTaps;
        if (m_activeObject && !CheckForDoubleTapOn(*m_activeObject)) m_activeObject->Tapped();
    }
    DeselectActiveObject();
}

void MasterObjectMover::TickReclickOnNothingSelectable() {
    if (!VerifyActiveObject() || IsPressed()) return;
    if (m_playerRecentlyDraggedOrScaled || IsRestAtEdge())
        BackToSelected();
    else if (!TryTapAtEdge())
        Relocate();
}

void MasterObjectMover::TickReclickOnNewSelectableObject() {
    if (!VerifyActiveObject() || IsPressed()) return;
    DrawnObject* target = InputManager::ObjectUnderCursor();
    if (m_playerRecentlyDraggedOrScaled)
        BackToSelected();
    else if (AllowTapTapToSwapObjects)
        Swap();
    else if (target)
        TrySelectObject(target);
    else
        m_state = StateID::ObjectSelected_ReclickMouseDownOnNothingSelectable;
}

void MasterObjectMover::TickMonsterReclickOnNonMonster() {
    if (!VerifyActiveObject()) return;
    DrawnObject* target = InputManager::ObjectUnderCursor();
    if (target && target->IsAnEnemy()) {
        if (auto* dragon = m_activeObject->As<Monster>()) dragon->InitiatePlayerDirectedAttackOn(*target);
        return DeselectActiveObject();
    }
    TickReclickOnNothingSelectable();
}

void MasterObjectMover::TickDragging() {
    if (!VerifyActiveObject()) return;
    // A quick finger moves on and lifts within one frame. Since one lifted below a window, the mouse alone
    // moved.
    const bool hasMoved = InputManager::MouseFingerPosition() != InputManager::LastMouseFingerPosition();
    if (IsPressed() || (hasMoved && InputManager::InputJustReleased(KeyInputID::MainAction))) Drag();
    if (IsPressed()) return;
    if (m_activeObject->m_cloudIsleTarget) m_activeObject->OnCloudIsleTargetConsumed();
    m_activeObject->PlayerDroppedFromDrag();
    DeselectActiveObject();
}

// So that a second tap reaches the object.
void MasterObjectMover::KeepAboveInfoBar() const {
    HudFrame::KeepAbove(m_activeObject->Position2D(), HudFrame::FreeField().bottom);
}

// Moving.

// Who aims at a keyhole may point at the top of its silhouette, below which there is no land.
static engine::Vec2 PlaceMeantBy(engine::Vec2 point) {
    const DrawnObject* silhouette =
        Board::Instance()->GetCell(point) ? nullptr : CloudDungeon::FindSilhouetteAt(point);
    return silhouette ? silhouette->Position2D() : point;
}

void MasterObjectMover::Drag() {
    DrawnObject& object = *m_activeObject;
    engine::Vec2 point =
        ScreenToBoard(InputManager::MouseFingerX() + int(m_originalClickPointOffsetFromRoot.x),
                      InputManager::MouseFingerY() + int(m_originalClickPointOffsetFromRoot.y));
    const Board& board = *Board::Instance();
    const bool inBoard = board.InBounds_WorldSpace(point, true);
    const engine::Vec2 place = PlaceMeantBy(point);
    if (board.InBounds_WorldSpace(place, true) && object.RequiresCellPlacement()) {
        object.UpdateDragOrClickTargetCell(board.GetMetaCell_CenteredOn(place, object, false));
        if (object.State() == MatchStateID::SwoopingToCell) object.m_userDirectedOnGridSwoop = true;
    }
    if (object.m_cloudIsleTarget)
        if (const auto lock = BoardHooks::PullBeyondBoard())
            point = Lerp(object.Position2D(), *lock, 0.2f); // it pulls what is dragged over it
    if (!object.Dragging_CanBeMovedMOM(inBoard)) return;
    const engine::Vec2 delta = point - object.Position2D();
    object.SetRootPosition(point.x, point.y);
    object.OnDrag(delta);
}

// The first time, nothing moves: he may only have wanted to let go of it.
static bool ExplainsSending() {
    return TomeTipManager::ShowDialog("Tip_SendByTap");
}

// A tap on the board sends the selected object there.
void MasterObjectMover::Relocate() {
    DrawnObject& object = *m_activeObject;
    const Board& board = *Board::Instance();
    const engine::Vec2 point = ScreenToBoard(InputManager::MouseFingerX(), InputManager::MouseFingerY());
    const engine::Vec2 grid = Board::MapWorldToGrid(point);
    if (!board.InBounds(int(grid.x), int(grid.y), true)) return BackToSelected();

    if (object.RequiresCellPlacement()) {
        const MetaCell target = board.GetMetaCell_CenteredOn(point, object, false);
        if (!object.IsInADraggableState() || !target.CanBeOccupiedBy(object) ||
            target.IsFullyOccupiedBy(&object, true)) {
            TellWhyNothingHappens(); // he may mean what stands there
            DeselectActiveObject();
            return ResetTapCountAndTimer();
        }
        if (ExplainsSending()) return DeselectActiveObject();
        object.UpdateDragOrClickTargetCell(target, true);
        if (object.State() == MatchStateID::SwoopingToCell) object.m_userDirectedOnGridSwoop = true;
    } else if (object.IsInADraggableState() && object.Dragging_CanBeMovedMOM(true) && !ExplainsSending()) {
        object.SwoopOffGridTo(point.x, point.y, true, true);
    }
    DeselectActiveObject();
}

void MasterObjectMover::Swap() {
    DrawnObject* target = InputManager::ObjectUnderCursor();
    if (!target || target == m_activeObject) return BackToSelected();
    if (target->Definition->Draggable && target->RequiresCellPlacement() &&
        m_activeObject->RequiresCellPlacement() &&
        m_activeObject->TrySwapObjectWith_OrMatchOverlap(*target)) {
        DeselectActiveObject();
        m_state = StateID::ObjectSwapTriggered_MouseStillDown;
    } else {
        TrySelectObject(target);
    }
}

} // namespace game
