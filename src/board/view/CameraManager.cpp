/*
 * Moves the board's camera and sets its zoom, for the player's finger as well as for code that
 * wants to show him something. Commands put a Move into m_move, and TickState advances it once a
 * frame; Start is the usual way from one move to the next, as it tells whoever waited. Moves that
 * lead the player may first wait in m_waitingMove until LeadOn finds him at rest, and a wanted
 * zoom waits likewise in m_zoomWay. SetUpOnCreate has to come first, then the setup for a level or
 * a map, which sets the limits that zooming obeys.
 */
#include "board/view/CameraManager.h"

#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/grid/BoardFirstView.h"
#include "board/objects/DrawnObject.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/Component_ShakeWatcher.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/base/NumberText.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "save/records/board/SaveData_Camera.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

REGISTER_COMPONENT(CameraManager)

static engine::Ref<CameraManager> s_camera;

CameraManager* CameraManager::Instance() {
    return s_camera;
}
engine::Camera* CameraManager::Camera() {
    return s_camera ? s_camera->m_camera.Get() : nullptr;
}

// Scenes are made for wide screens. Upright ones show as much of the width, as far as the zoom goes.
static float StretchOfScreen() {
    // A 4:3 screen gives 1.78 / 1.33 = 1.33 and an upright 9:16 one 3.16. Screens wider than 16:9
    // stay at 1.
    constexpr float k_wideScreen = 16.f / 9;
    return std::max(1.f, k_wideScreen / engine::Screen::Aspect());
}

void CameraManager::SetUpOnCreate() {
    s_camera = this;
    if (!m_camera) m_camera = Get<engine::Camera>();
    m_stretch = StretchOfScreen();
    // The camera's own size is the measure for ZoomCounteractionScale and the zoom from which
    // world maps are fitted.
    if (m_camera)
        m_startingZoom = m_camera->orthographicSize;
    else
        GuiManager::ErrorMessage("Camera Manager needs a Camera component set on it.");
}

void CameraManager::SetUpForLevel() {
    constexpr float k_zoomNarrowest_InLevel = 1;
    zoomMin = k_zoomNarrowest_InLevel;
    zoomMax = PlaceRules::Here().widestZoom;
    // A world map pins the height; a level has to scroll both ways again.
    HorizontalLockYPos.reset();
    isLocked = Game::ScrollLockActive();
    residualDragTime = 0.5f;
    // What comes next asks what the player sees, and saves it.
    if (m_move.state == CameraStateID::JumpToObject || m_move.state == CameraStateID::JumpToPosition)
        TickState();
    CheckForZoom();
    StayInBounds();
}

void CameraManager::SetUpForWorldMap(float left, float right) {
    constexpr float k_zoomWidest_OnMap = 6; // on upright screens
    HorizontalLockYPos = Y();
    // The lowest and highest y are the same, so only sideways movement is left.
    bounds = {{left, Y(), -100}, {right, Y(), 100}};
    // FitZoom clamps to the limits, so they must be set before it. Afterwards both are closed on
    // the result, which leaves the player nothing to zoom.
    zoomMin = m_startingZoom;
    zoomMax = k_zoomWidest_OnMap;
    FitZoom(m_startingZoom);
    zoomMin = zoomMax = Zoom();
    isLocked = false;
    residualDragTime = 1.5f;
}

// What it sees.

engine::Vec2 CameraManager::Position2D() const {
    return Owner()->Position().XY();
}
float CameraManager::Zoom() const {
    return m_camera->orthographicSize;
}
void CameraManager::SetZoom(float size) {
    m_camera->orthographicSize = size;
}
float CameraManager::ZoomOnThisScreen(float wide) const {
    constexpr float k_closer = 1.5f;
    // Only screens with a stretch above 1.5 get a wider view: 4:3 keeps the given zoom, upright
    // 9:16 takes 3.16 / 1.5 = 2.1 times as much, up to zoomMax.
    return std::min(zoomMax, wide * std::max(1.f, m_stretch / k_closer));
}
void CameraManager::FitZoom(float wide) {
    m_stretch = StretchOfScreen();
    SetZoom(std::clamp(wide * m_stretch, zoomMin, zoomMax));
    // Keeps the wish beside the result, so that FollowScreen can tell whether the zoom has been
    // changed since and can fit the same wish to another shape.
    m_fittedZoom = {.wide = wide, .here = Zoom()};
}

// The player turned the device, or gave the window another shape.
void CameraManager::FollowScreen() {
    const float former = std::exchange(m_stretch, StretchOfScreen());
    if (m_stretch == former) return;
    // The map's zoom is fixed for one screen shape, so the whole setup is done again with the same
    // left and right ends.
    if (HorizontalLockYPos) return SetUpForWorldMap(bounds.min.x, bounds.max.x);
    if (isLocked && Game::InAwayLevel() && Board::Exists()) {
        FitZoom(m_fittedZoom.wide);
        return ShowOpenLand(*Board::Instance(), *this, Position2D());
    }
    // The two are equal as long as nobody has zoomed since the fit. Otherwise the root applies:
    // turning 1920 x 1080 upright takes the stretch from 1 to 3.16 and the zoom to 1.78 times its
    // size, just as much as the screen gains in height.
    if (Zoom() == m_fittedZoom.here) return FitZoom(m_fittedZoom.wide);
    // With a zoom of the player's own all keeps its size on the screen.
    SetZoom(std::clamp(Zoom() * std::sqrt(m_stretch / former), zoomMin, zoomMax));
}

// Is 1 at the starting zoom and 2 when twice as much is in view. What is scaled by it keeps its
// size on the screen.
float CameraManager::ZoomCounteractionScale() const {
    return Zoom() / m_startingZoom;
}

engine::Vec2 CameraManager::ScreenSizeInWorldCoords() const {
    return (m_camera->ScreenToWorld(engine::Screen::Size()) - m_camera->ScreenToWorld({0, 0})).XY();
}
engine::Vec2 CameraManager::ScreenCenterWorldCoords() const {
    return (m_camera->ScreenToWorld(engine::Screen::Size()) + m_camera->ScreenToWorld({0, 0})).XY() * 0.5f;
}
// A glide that still waits is newer than the one under way, so it is asked first. Its point is
// taken without the centre offset, because Start will clear that.
engine::Vec2 CameraManager::ComingScreenCenter() const {
    if (m_waitingMove && m_waitingMove->state == CameraStateID::GlideToPosition)
        return m_waitingMove->focusPoint;
    return State() == CameraStateID::GlideToPosition ? Goal() : ScreenCenterWorldCoords();
}
bool CameraManager::Sees(engine::Vec3 place) const {
    const engine::Vec2 screen = engine::Screen::Size();
    return engine::Rect{0, 0, screen.x, screen.y}.Contains(m_camera->WorldToScreen(place));
}
float CameraManager::ScreenWidthHeightFactorInWorldCoords() const {
    const engine::Vec2 size = ScreenSizeInWorldCoords();
    return (size.x + size.y) * 0.5f;
}
// Taking the difference of two converted points cancels the camera's position. Negative pixels
// give a negative length, which ScrollAtScreenEdge relies on for its direction.
float CameraManager::ScreenLengthToWorldLength(float pixels) const {
    return m_camera->ScreenToWorld({pixels, 0}).x - m_camera->ScreenToWorld({0, 0}).x;
}

// Places.

void CameraManager::MoveTo(engine::Vec2 position) {
    Owner()->SetPosition(engine::Vec3(position, Owner()->Position().z));
}
engine::Vec2 CameraManager::PinnedToHorizontal(engine::Vec2 position) const {
    return {position.x, HorizontalLockYPos.value_or(position.y)};
}

static const Board* BoardHere() { // maps have none
    return Board::Exists() ? Board::Instance() : nullptr;
}

// The corners of the bounds are empty sky, in which nobody would find back. Who was led out there may stay.
static engine::Vec2 KeptNearBoard(engine::Vec2 from, engine::Vec2 to) {
    const Board* board = BoardHere();
    if (!board) return to;
    // On a board 20 cells wide the range is -3 to 23. If the view was already at 25, it may stay
    // there or come back, but go no farther out.
    const auto keep = [](float place, float former, int size) {
        constexpr float k_besideLand = 3; // where beacons hover
        return std::clamp(place, std::min(-k_besideLand, former),
                          std::max(float(size) + k_besideLand, former));
    };
    const engine::Vec2 start = Board::MapWorldToGrid(from), end = Board::MapWorldToGrid(to),
                       kept{keep(end.x, start.x, board->WidthInCells()),
                            keep(end.y, start.y, board->HeightInCells())};
    // A step that was not cut is returned as it came, without the rounding of a way to the grid
    // and back.
    return kept == end ? to : Board::MapGridToWorld(kept);
}

void CameraManager::Displace(engine::Vec2 way) {
    // Done before the way enters the history, so that the slide after a drag has no vertical part
    // on a map either.
    if (HorizontalLockYPos) way.y = 0;
    MoveTo(PinnedToHorizontal(KeptNearBoard(Position2D(), Position2D() + way)));
    if (!CameraBeingDragged()) return;
    constexpr std::size_t k_dragDisplacementHistorySize = 4;
    m_dragDisplacementHistory.push_back(way);
    if (m_dragDisplacementHistory.size() > k_dragDisplacementHistorySize)
        m_dragDisplacementHistory.pop_front();
}

// The object's centre is read anew on each call, so a moving target is followed. The offset shifts
// any goal, be it an object or a point.
engine::Vec2 CameraManager::Goal() const {
    return (m_move.target ? m_move.target->DrawnCenter().XY() : m_move.focusPoint) + m_centerOffset;
}

// Commands.

// Whoever waits for the former move hears that it is over, and may start the next one from there.
void CameraManager::Start(Move move) {
    const Move former = std::exchange(m_move, std::move(move));
    // Cleared before the callback runs, so that an offset set by the callback stays. For the same
    // reason SetCameraCenterOffset must be called after the command whose move it is meant for.
    m_centerOffset = {};
    if (former.onComplete) former.onComplete();
}

void CameraManager::SetFollowTarget(DrawnObject* target, bool useGlide, bool ignoreLock) {
    if (isLocked && !ignoreLock) return;
    if (!target)
        return GuiManager::ErrorMessage(
            "Requesting the camera to follow a null object in CameraManager.SetFollowTarget().");
    // A glide goes through Lead and may have to wait for the player; a plain follow begins at
    // once.
    if (useGlide)
        Lead({.state = CameraStateID::GlideToFollowTarget, .target = target});
    else
        Start({.state = CameraStateID::Follow, .target = target});
}

void CameraManager::ClearFollowTarget() {
    // Only a waiting move towards an object is dropped. One towards a point has nothing to do with
    // following and stays.
    if (m_waitingMove && m_waitingMove->target) m_waitingMove.reset();
    m_move.target = nullptr;
    m_centerOffset = {};
    if (m_move.state == CameraStateID::GlideToFollowTarget || m_move.state == CameraStateID::Follow)
        m_move.state = CameraStateID::Idle;
}

void CameraManager::CenterOn(DrawnObject* target) {
    if (!target)
        return GuiManager::ErrorMessage(
            "Requesting the camera to center on a null object in CameraManager.CenterOn().");
    // Emptied before Start, whose callback for the former move may put a new one there. The jump
    // itself is made by the next TickState.
    m_waitingMove.reset();
    Start({.state = CameraStateID::JumpToObject, .target = target});
}

void CameraManager::CenterAt(engine::Vec2 position) {
    m_waitingMove.reset();
    Start({.state = CameraStateID::JumpToPosition, .focusPoint = PinnedToHorizontal(position)});
}

void CameraManager::SwoopTo(engine::Vec2 position, std::function<void()> onComplete, float speed) {
    Lead({.state = CameraStateID::GlideToPosition,
          .focusPoint = PinnedToHorizontal(position),
          .onComplete = std::move(onComplete),
          .speed = speed});
}

void CameraManager::ZoomTo(float size, float seconds) {
    m_zooming.Stop();
    // The wish is kept until the zoom has arrived, so LeadOn can begin it later or take it up
    // again after an interruption.
    m_zoomWay = {size, seconds};
    LeadOn();
}

void CameraManager::SetCameraCenterOffset(int left, int right, int bottom, int top) {
    const engine::Vec2 screen = engine::Screen::Size();
    // The right and top margins count from the far edges, so inward ones are negative. On a screen
    // 1000 wide, left 200 and right 0 give 200 + 800 / 2 = 600. The camera then aims 100 pixels to
    // the left of its goal, which appears in the middle of the free part.
    const int centerX = left + (right + int(screen.x) - left) / 2,
              centerY = bottom + (top + int(screen.y) - bottom) / 2;
    m_centerOffset =
        (m_camera->ScreenToWorld(screen * 0.5f) - m_camera->ScreenToWorld({float(centerX), float(centerY)}))
            .XY();
    if (HorizontalLockYPos) m_centerOffset.y = 0;
}

void CameraManager::Shake(engine::Vec2 amount, float seconds) {
    // A running shake gives way only to a stronger one; an equal one is ignored too.
    if (m_shake.IsRunning() && amount.Length() <= m_shakeStrength) return;
    m_shakeStrength = amount.Length();
    // With a handler its object is shaken, and LateTick adds the amount to the camera. Without one
    // the camera's own object shakes.
    m_shake =
        engine::Tween::ShakePosition(m_shakeHandler ? m_shakeHandler->Owner() : Owner(), amount, seconds);
}

// The zoom is saved as for a wide screen: the next one may have another shape.
SaveData_Camera CameraManager::GetSaveDataObject() const {
    // The zoom may lie beyond zoomMax when CheckForZoom showed the open land, so it is cut first.
    // On a 4:3 screen a zoom of 6 is saved as 4.5.
    return {Owner()->Position(), std::min(Zoom(), zoomMax) / m_stretch};
}
bool CameraManager::InitFromSaveData(const SaveData_Camera& saved) {
    constexpr float k_sameZoom = 1.001f, k_farthest = 10'000; // beyond, numbers are too coarse for a view
    MoveTo({std::clamp(saved.m_position.x, -k_farthest, k_farthest),
            std::clamp(saved.m_position.y, -k_farthest, k_farthest)});
    FitZoom(saved.m_orthographicSize);
    // Tells whether the saved zoom fitted on this screen. A saved 4 on an upright 9:16 screen asks
    // for 12.6; with a zoomMax of 9 the answer is false. The small factor forgives the rounding of
    // dividing and multiplying again.
    return saved.m_orthographicSize * m_stretch <= Zoom() * k_sameZoom;
}

// Leading a player who rests.

bool CameraManager::PlayerRests() const {
    constexpr float k_rest = 0.8f; // who merges one thing after the other lifts his finger for less
    return m_rested >= k_rest;
}
// Maps have nothing that could be dragged, and a cinematic begins when it is time for it.
bool CameraManager::MayLead() const {
    return PlayerRests() || !BoardHere() || InputManager::IsZoomDisabled;
}

void CameraManager::Lead(Move move) {
    m_waitingMove.reset(); // the newest one counts
    // A move with a callback does not wait for the player, because somebody waits for its end.
    if (MayLead() || move.onComplete) return Start(std::move(move));
    m_waitingMove = std::move(move);
}
void CameraManager::LeadOn() {
    if (!MayLead()) return;
    // The place is emptied before Start is entered, so a move that the former one's callback
    // leaves there is not lost.
    if (m_waitingMove) Start(*std::exchange(m_waitingMove, std::nullopt));
    // The wish stays set while its zoom runs, so without the second check the zoom would begin
    // anew each frame.
    if (!m_zoomWay || m_zooming.IsRunning()) return;
    m_zooming = engine::Tween::Value(Owner(), Zoom(), m_zoomWay->size, m_zoomWay->seconds,
                                     [this](float zoom) { SetZoom(zoom); });
    m_zooming.With(engine::Ease::InOutQuad).OnComplete([this] { m_zoomWay.reset(); });
}

void CameraManager::RememberView() {
    constexpr double k_reaction = 0.35; // from what he sees to the press
    const double now = engine::Time::Now();
    // The front is the newest view that is at least 0.35 seconds old. With views from 0.40, 0.36
    // and 0.30 seconds ago the first goes, as the second is old enough. One view is left in any
    // case.
    m_seen.push_back({now, Position2D(), Zoom()});
    while (m_seen.size() > 1 && m_seen[1].time <= now - k_reaction) m_seen.pop_front();
}

void CameraManager::YieldToFinger() {
    // Counts the seconds since the finger was last down, for PlayerRests.
    m_rested = InputManager::MainActionDown() ? 0 : m_rested + engine::Time::Delta();
    if (!InputManager::InputJustPressed(KeyInputID::MainAction)) return;
    const bool isOnWidget = InputManager::NGUI_HasPriority() || InputManager::IsActiveTouchOverUgui();
    if (!BoardHere() && (isOnWidget || InputManager::IsZoomDisabled)) return; // a map moves on
    // Relies on the order of CameraStateID: the states from GlideToFollowTarget on are those that
    // lead the player.
    const bool leads = m_move.state >= CameraStateID::GlideToFollowTarget;
    // The view moved on while he was reacting, so it is put back to what he aimed at. A widget
    // does not move with the board and needs none of this.
    if ((leads || m_zooming.IsRunning()) && !isOnWidget && !m_seen.empty()) {
        MoveTo(m_seen.front().position);
        SetZoom(m_seen.front().zoom);
    }
    m_zooming.Stop();                       // and goes on later
    if (!isOnWidget) m_waitingMove.reset(); // he knows where he wants to look
    // A press on a widget only interrupts, so the move is kept for later. One with a callback is
    // not kept, as Start is about to report it finished. The copy must be taken before Start
    // replaces m_move.
    if (leads && isOnWidget && !m_move.onComplete) m_waitingMove = m_move;
    if (leads || m_move.state == CameraStateID::DragResidual) Start({});
}

// The frame.

void CameraManager::LateTick() {
    FollowScreen();
    LeadOn();
    RememberView();
    CheckMouseWheel();
    TickState();
    CheckForZoom();
    StayInBounds();
    if (m_shakeHandler) MoveTo(Position2D() + m_shakeHandler->ShakeAmountThisFrame);
}

void CameraManager::TickState() {
    const bool targetIsGone = !m_move.target;
    switch (m_move.state) {
    case CameraStateID::Idle:
        if (!TryStartDrag()) ScrollAtScreenEdge();
        break;
    case CameraStateID::PreDragBuffer:
        TickPreDragBuffer();
        break;
    case CameraStateID::Drag:
        TickDrag();
        break;
    case CameraStateID::DragResidual:
        TickDragResidual();
        break;
    case CameraStateID::GlideToFollowTarget:
        // On arrival only the state changes. Start would drop the target and the offset, which
        // Follow still needs.
        if (targetIsGone)
            ClearFollowTarget();
        else if (GlideToGoal())
            m_move.state = CameraStateID::Follow;
        break;
    case CameraStateID::Follow:
        if (targetIsGone) return ClearFollowTarget();
        MoveTo(Goal());
        break;
    case CameraStateID::JumpToObject:
    case CameraStateID::JumpToPosition:
        // If the object is gone the camera stays where it is, but the jump still ends and its
        // callback is called.
        if (m_move.state == CameraStateID::JumpToPosition || !targetIsGone) MoveTo(Goal());
        // A press soon after the jump must not take the player back to the place before it.
        m_seen.clear();
        Start({});
        break;
    case CameraStateID::GlideToPosition:
        if (GlideToGoal()) Start({});
        break;
    }
}

bool CameraManager::GlideToGoal() {
    constexpr float k_SwoopDistanceTolerance = 0.01f;
    const engine::Vec2 goal = Goal();
    // The speed is the share of the remaining way covered in a sixtieth of a second. At 0.1, a
    // distance of 10 becomes 9, then 8.1, and is closed after 66 such frames; at 30 frames a
    // second the share is 0.2. It is cut at 1, so a long frame cannot overshoot.
    const float share = std::min(1.f, m_move.speed * engine::Time::Delta() * 60);
    const engine::Vec2 next = engine::Lerp(Position2D(), goal, share);
    const bool arrived = engine::Distance(next, goal) <= k_SwoopDistanceTolerance;
    // The steps get ever smaller and would hardly reach the goal, so the last hundredth is
    // skipped.
    MoveTo(arrived ? goal : next);
    return arrived;
}

// A press on an object that can be dragged belongs to the object; every other one moves the camera.
bool CameraManager::TryStartDrag() {
    if (InputManager::NGUI_HasPriority() || !InputManager::InputJustPressed(KeyInputID::MainAction) ||
        InputManager::IsActiveTouchOverUgui())
        return false;
    // When dragging is switched off no object claims the press, and the camera takes it.
    const DrawnObject* object = InputManager::allowDrag ? InputManager::ObjectUnderCursor() : nullptr;
    if (object && object->IsInADraggableState() &&
        !MasterObjectMover::HasSelectedObjectAndClickOnDifferentObject() &&
        MasterObjectMover::MainActionResidesInsideSelectionArea())
        return false;
    Start({.state = CameraStateID::PreDragBuffer});
    m_initialDragTapLocation = InputManager::MouseFingerPosition();
    // The slide after this drag must not inherit the speed of an earlier one.
    m_dragDisplacementHistory.clear();
    return true;
}

void CameraManager::TickPreDragBuffer() {
    constexpr float k_dragScreenThresholdInches = 0.15f;
    if (InputManager::InputJustReleased(KeyInputID::MainAction) || InputManager::IsActiveTouchOverUgui())
        return Start({});
    // Measured in inches, so the finger travels equally far on coarse and fine screens. While the
    // camera is locked the state stays here until the finger lifts.
    const float pixels = engine::Distance(m_initialDragTapLocation, InputManager::MouseFingerPosition());
    if (!isLocked && InputManager::ScreenToInches(pixels) >= k_dragScreenThresholdInches)
        m_move.state = CameraStateID::Drag;
}

void CameraManager::TickDrag() {
    if (isLocked) return Start({}); // since it began
    // The camera goes against the finger, so the board seems to stick to it.
    Displace(-InputManager::MouseFingerFrameDisplacementWorldSpace().XY());
    if (!InputManager::InputJustReleased(KeyInputID::MainAction)) return;
    // The frame in which the finger lifts says little about its speed.
    m_dragDisplacementHistory.pop_back();
    engine::Vec2 sum;
    for (const engine::Vec2 way : m_dragDisplacementHistory) sum += way;
    // The mean way per frame, in world units. A drag of a single frame has nothing left in its
    // history; the divisor of 1 then gives a speed of zero.
    m_residualVelocityAtMouseUp = sum / float(std::max<std::size_t>(m_dragDisplacementHistory.size(), 1));
    m_residualDragTimer.Set(residualDragTime);
    m_move.state = CameraStateID::DragResidual;
}

void CameraManager::TickDragResidual() {
    constexpr float k_residualVelocityMagnitudeTolerance = 0.0025f;
    if (TryStartDrag()) return;
    if (m_residualDragTimer.Done()) return Start({});
    const float left = m_residualDragTimer.PercentLeft();
    // The speed falls with the cube of the time left: at half time an eighth remains. A start of
    // 0.2 a frame drops below the tolerance with about 23 percent of the time left, which ends the
    // slide early.
    const engine::Vec2 velocity = m_residualVelocityAtMouseUp * (left * left * left);
    Displace(velocity);
    m_residualDragTimer.Update(engine::Time::Delta());
    if (velocity.Length() <= k_residualVelocityMagnitudeTolerance) Start({});
}

// While an object is dragged to the edge of the screen.
void CameraManager::ScrollAtScreenEdge() {
    constexpr float k_edgeScrollZone = 0.075f;    // share of the screen
    constexpr float k_edgeScrollMaxSpeed = 0.55f; // screen widths a second
    if (isLocked || !MasterObjectMover::IsDraggingObject()) return;
    // Zero in the middle of the screen, negative at the low edge, positive at the high one. A
    // share of 0.95 gives 0.025, a third of the zone, and so a third of the full speed.
    const auto depthInZone = [](float share) {
        return std::min(share - k_edgeScrollZone, 0.f) + std::max(share - (1 - k_edgeScrollZone), 0.f);
    };
    const engine::Vec2 depth{depthInZone(InputManager::MouseFingerXPercent()),
                             depthInZone(InputManager::MouseFingerYPercent())};
    if (depth == engine::Vec2{}) return;
    const float fullSpeed = k_edgeScrollMaxSpeed * float(engine::Screen::Width()) * engine::Time::Delta();
    const engine::Vec2 pixels = depth / k_edgeScrollZone * fullSpeed;
    Displace({ScreenLengthToWorldLength(pixels.x), ScreenLengthToWorldLength(pixels.y)});
}

// On the world maps the wheel moves sideways.
void CameraManager::CheckMouseWheel() {
    if (!Game::OnAWorldMap()) return;
    const bool turns = InputManager::WheelNotches() != 0;
    // The wheel borrows the drag state. The flag remembers this, so a wheel at rest does not end a
    // drag made by a finger.
    if (turns && m_move.state == CameraStateID::Idle) {
        m_draggingWithScrollwheel = true;
        m_move.state = CameraStateID::Drag;
    } else if (!turns && m_draggingWithScrollwheel && CameraBeingDragged()) {
        m_draggingWithScrollwheel = false;
        m_move.state = CameraStateID::Idle;
    }
}

void CameraManager::CheckForZoom() {
    constexpr float k_zoomMultiplier = 0.12f;
    const float units = InputManager::ZoomUnits();
    if (units == 0) return InputManager::ZoomSkipped();
    if (DebugSwitches::PrintInput) Globals::LogEngineMessage("Zoom detected: " + engine::ToText(units));
    // The player's own zoom cancels the wanted one altogether, while YieldToFinger only interrupts
    // it.
    m_zooming.Stop();
    m_zoomWay.reset();
    m_rested = 0;
    m_seen.clear(); // no press takes him back to before
    InputManager::PreZoom();
    const engine::Vec3 underMouse = InputManager::MouseFingerPositionWorldSpace();
    const Board* board = BoardHere();
    // On a board he may go beyond zoomMax if its open land needs more room.
    const float widest = board ? std::max(zoomMax, ZoomForOpenLand(*board, *this)) : zoomMax;
    // The step is a share of the present zoom, so it feels alike near and far. With 0.1 units it
    // is 0.1 * 10 * 0.12 = 12 percent: 5 becomes 4.4. Positive units bring the view closer.
    SetZoom(std::clamp(Zoom() - units * 10 * Zoom() * k_zoomMultiplier, zoomMin, widest));
    // The same screen point is converted again under the new zoom, and the camera moves by the
    // difference.
    if (InputManager::FingerCount() == 0) // it stays there; fingers take the board with them
        MoveTo(PinnedToHorizontal(Position2D() +
                                  (underMouse - InputManager::MouseFingerPositionWorldSpace()).XY()));
    const bool showsAll = board && Zoom() >= ZoomForOpenLand(*board, *this); // none of it beyond an edge
    if (board && units < 0 && (isLocked || showsAll)) MoveTo(ViewOverOpenLand(*board, *this, Position2D()));
    InputManager::PostZoom();
}

void CameraManager::StayInBounds() {
    constexpr float k_outOfBoundsSpringFactor = 0.33f; // of the way back, each frame
    constexpr float k_depth = -10;
    const engine::Vec2 position = Position2D();
    if (DebugSwitches::CameraBoundsUnlocked || bounds.Contains(engine::Vec3(position))) return;
    const engine::Vec2 inside{std::clamp(position.x, bounds.min.x, bounds.max.x),
                              std::clamp(position.y, bounds.min.y, bounds.max.y)};
    // From 3 units outside the view comes back to 2, then to 1.35, and so on, which feels like a
    // spring and not a wall.
    const engine::Vec2 next = position + (inside - position) * k_outOfBoundsSpringFactor;
    Owner()->SetPosition(engine::Vec3(PinnedToHorizontal(next), k_depth));
    // A goal outside would pull against the spring without end. Start ends the move, and its
    // callback is called although the goal was not reached.
    if (m_move.state >= CameraStateID::GlideToFollowTarget && !bounds.Contains(engine::Vec3(Goal())))
        Start({});
}

} // namespace game
