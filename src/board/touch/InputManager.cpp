/*
 * Answers where the finger is, how far it moved, whether two fingers zoom, and what lies beneath.
 * In a frame, a LateTick method reads the touches before drags and taps use them, and FinalUpdate
 * ends it by keeping the present values as the last ones. PreZoom and PostZoom belong directly
 * before and after the camera's zoom. Lookups under the finger are cached, and both ends of the
 * frame clear them.
 */
#include "board/touch/InputManager.h"

#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/touch/SceneObjectTaps.h"
#include "board/view/CameraManager.h"
#include "config/switches/DEBUG.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/pick/Collider.h"
#include "engine/ui/WidgetTouches.h"
#include "game/Game.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <optional>

namespace game {

namespace {

// The separation of the last frame is kept beside the present one because zooming goes by their
// difference.
struct Pinch {
    bool thisFrame = false, lastFrame = false; // exactly two fingers are down
    float separation = 0, lastSeparation = 0;  // in pixels
    engine::Vec2 center;
    engine::Vec3 centerBeforeZoom, pan; // on the board
};

Pinch s_pinch;
engine::Vec2 s_lastPosition;
engine::Vec3 s_lastWorldPosition;
SceneObjectTaps s_taps;

// Looked up once a frame, when somebody asks.
std::optional<engine::Ref<DrawnObject>> s_objectUnderCursor;
// Unset means not looked up yet, while a null inside means that nothing is there, so a miss isn't
// searched for again.
std::optional<engine::Ref<engine::Object>> s_sceneObjectUnderCursor;
std::optional<bool> s_widgetHasPriority;

void ForgetWhatLiesUnderTheFinger() {
    s_objectUnderCursor.reset();
    s_sceneObjectUnderCursor.reset();
    s_widgetHasPriority.reset();
}

const std::vector<engine::Touch>& Touches() {
    return engine::Input::Touches();
}

// Without a camera this gives the origin, which looks like a real place; callers that care check
// for the camera first.
engine::Vec3 ScreenToBoard(engine::Vec2 screenPoint) {
    const engine::Camera* camera = CameraManager::Camera();
    return camera ? camera->ScreenToWorld(screenPoint) : engine::Vec3();
}

void UpdateTouches() {
    ForgetWhatLiesUnderTheFinger();
    s_pinch.thisFrame =
        Touches().size() == 2 && std::ranges::none_of(Touches(), [](const auto& touch) {
            return engine::WidgetTouches::Owns(touch.id); // a popup's finger isn't the board's
        });
    // With fewer than two fingers the old separation and center remain, and thisFrame tells that
    // they don't count.
    if (Touches().size() < 2) return;
    const engine::Vec2 first = Touches()[0].position, second = Touches()[1].position;
    s_pinch.separation = engine::Distance(first, second);
    s_pinch.center = (first + second) * 0.5f;
}

} // namespace

// The finger.

static engine::Vec2 FingerPosition() {
    // The first touch leads; without touches the mouse stands in.
    return Touches().empty() ? engine::Input::PointerPosition() : Touches()[0].position;
}
int InputManager::MouseFingerX() {
    return int(FingerPosition().x);
}
int InputManager::MouseFingerY() {
    return int(FingerPosition().y);
}

float InputManager::MouseFingerXPercent() {
    const engine::Camera* camera = CameraManager::Camera();
    // The camera may show only part of the screen's width. With a share of 0.8 and a screen of
    // 1000 pixels, x = 400 is the middle, 0.5.
    const float shown = camera ? camera->viewport.width : 1;
    return float(MouseFingerX()) / (shown * float(engine::Screen::Width()));
}
float InputManager::MouseFingerYPercent() {
    return float(MouseFingerY()) / float(engine::Screen::Height());
}

engine::Vec3 InputManager::MouseFingerPositionWorldSpace() {
    return ScreenToBoard(MouseFingerPosition());
}
engine::Vec2 InputManager::LastMouseFingerPosition() {
    return s_lastPosition;
}
engine::Vec3 InputManager::LastMousePositionWorldSpace() {
    return s_lastWorldPosition;
}
engine::Vec2 InputManager::MouseFingerFrameDisplacement() {
    return MouseFingerPosition() - s_lastPosition;
}

engine::Vec3 InputManager::MouseFingerFrameDisplacementWorldSpace() {
    const engine::Vec3 displacement = MouseFingerPositionWorldSpace() - s_lastWorldPosition;
    // Zooming shifts the board beneath the fingers, so the shift between PreZoom and PostZoom is
    // added to the fingers' own movement.
    if (ZoomTouch_IsZooming()) return s_pinch.pan + displacement;
    // On a world map the wheel scrolls sideways, and then it replaces the finger's movement.
    const float wheel = Game::OnAWorldMap() ? WheelNotches() : 0;
    return wheel != 0 ? engine::Vec3(wheel, 0) : displacement;
}

// Over a widget the wheel is the widget's.
float InputManager::WheelNotches() {
    return NGUI_HasPriority() ? 0 : engine::Input::Wheel().y;
}

float InputManager::ScreenToInches(float pixels) {
    constexpr float k_dotsPerInchOfUnknownScreens = 96;
    const float dotsPerInch = engine::Screen::DotsPerInch();
    // Some screens report no density, and dividing by 0 must be avoided.
    return pixels / (dotsPerInch > 0 ? dotsPerInch : k_dotsPerInchOfUnknownScreens);
}
// Measured in inches, so that a trembling finger is forgiven equally on every screen: at 320 dots
// per inch a drag begins beyond 32 pixels.
bool InputManager::IsDrag(engine::Vec2 pressed, engine::Vec2 now) {
    constexpr float k_inches = 0.1f;
    return ScreenToInches(Distance(pressed, now)) > k_inches;
}

// For the main action the first touch wins over the mouse button. Other keys are looked up by the
// name of their enum value, so renaming a value changes which button it asks for.
bool InputManager::IsDown(KeyInputID key) {
    if (key == KeyInputID::MainAction && !Touches().empty()) return Touches()[0].IsDown();
    return engine::Input::IsButtonHeld(engine::EnumName(key));
}
bool InputManager::InputJustPressed(KeyInputID key) {
    if (key == KeyInputID::MainAction && !Touches().empty())
        return Touches()[0].phase == engine::TouchPhase::Began;
    return engine::Input::ButtonWentDown(engine::EnumName(key));
}
bool InputManager::InputJustReleased(KeyInputID key) {
    // A lifted finger is still in the list for its last frame, no longer down, and that is the
    // release.
    if (key == KeyInputID::MainAction && !Touches().empty()) return !Touches()[0].IsDown();
    return engine::Input::ButtonWentUp(engine::EnumName(key));
}
std::optional<int> InputManager::MainFinger() {
    return Touches().empty() ? std::nullopt : std::optional(Touches()[0].id);
}
bool InputManager::IsFingerDown(int id) {
    return std::ranges::any_of(Touches(),
                               [id](const engine::Touch& touch) { return touch.id == id && touch.IsDown(); });
}
bool InputManager::MainActionDown() {
    // A single touch counts even in the frame in which it ends.
    return Touches().size() == 1 || IsDown(KeyInputID::MainAction);
}

// Zooming.

int InputManager::FingerCount() {
    return int(Touches().size());
}
bool InputManager::ZoomTouch_IsZooming() {
    // The first frame of a pinch doesn't zoom yet, because there is no pinch before it to compare
    // with.
    return s_pinch.lastFrame && s_pinch.thisFrame;
}

float InputManager::ZoomUnits() {
    constexpr float kFingerZoomConversionFactor = 2.5f;
    if (IsZoomDisabled) return 0;
    if (!ZoomTouch_IsZooming()) return NGUI_HasPriority() ? 0 : engine::Input::Axis("MouseScrollWheel");
    const engine::Vec2 screen = engine::Screen::Size();
    // Relative to the mean of the screen's sides, so that the same gesture zooms alike at any
    // resolution. On 1600 by 800, fingers going from 300 to 420 pixels apart give 120 / 1200 * 2.5
    // = 0.25; closing them gives a negative value.
    return (s_pinch.separation - s_pinch.lastSeparation) / ((screen.x + screen.y) * 0.5f) *
           kFingerZoomConversionFactor;
}

void InputManager::PreZoom() {
    // Remembers which point of the board lies between the fingers while the old zoom still holds.
    if (s_pinch.thisFrame) s_pinch.centerBeforeZoom = ScreenToBoard(s_pinch.center);
}
void InputManager::PostZoom() {
    if (s_pinch.thisFrame) s_pinch.pan = ScreenToBoard(s_pinch.center) - s_pinch.centerBeforeZoom;
}
void InputManager::ZoomSkipped() {
    // Otherwise the pan of the last zoom would be added again.
    s_pinch.pan = {};
}

// Widgets.

bool InputManager::NGUI_HasPriority() {
    // A finger that a widget owns stays the widget's, even where no widget lies beneath it any
    // more.
    if (!s_widgetHasPriority)
        s_widgetHasPriority =
            IsActiveTouchOverUgui() || (!Touches().empty() && engine::WidgetTouches::Owns(Touches()[0].id));
    return *s_widgetHasPriority;
}
bool InputManager::IsScreenPosOverUgui(engine::Vec2 screenPoint) {
    const std::vector<engine::Object*> widgets = engine::WidgetTouches::AllAt(screenPoint);
    // One widget with this tag is enough to let the touch through, even if others lie there too.
    return !widgets.empty() && std::none_of(widgets.begin(), widgets.end(), [](const engine::Object* widget) {
        return widget->Tag() == "UGUI_DontBlockNGUI";
    });
}

// Under the finger.

DrawnObject* InputManager::ObjectUnderCursor() {
    if (!s_objectUnderCursor) s_objectUnderCursor = GetObjectUnderScreenPoint(MouseFingerPosition());
    // The reference turns null if the object is destroyed within the frame, so the cache doesn't
    // hand out a dead one.
    return *s_objectUnderCursor;
}
engine::Object* InputManager::SceneObjectUnderCursor() {
    if (!s_sceneObjectUnderCursor)
        s_sceneObjectUnderCursor = GetSceneObjectUnderScreenPoint(MouseFingerPosition());
    return *s_sceneObjectUnderCursor;
}
Cell* InputManager::CellUnderCursor() {
    return Board::Exists() ? Board::Instance()->GetCell(MouseFingerPositionWorldSpace().XY()) : nullptr;
}

static bool IsDragon(const engine::Object* object) {
    const auto* drawn = object->GetInParents<DrawnObject>();
    return drawn && drawn->IsAMonster();
}

// Between a dragon's wings, tail and body shows what lies behind it.
static bool IsSeenAt(const engine::Object* object, engine::Vec2 point) {
    if (IsDragon(object))
        return std::ranges::any_of(object->GetAllInChildren<engine::SpriteRenderer>(),
                                   [&](const auto* part) { return part->ShowsAt(point); });
    const engine::Bounds picture = engine::BoundsOf(*object);
    // The point takes the picture's own depth, so only x and y decide.
    return picture.Contains({point.x, point.y, picture.Center().z});
}

// What can be touched is larger than small things look. So the one whose picture lies there is meant.
static engine::Object* FirstSeen(const std::vector<engine::Object*>& hit, engine::Vec2 point) {
    if (hit.empty()) return nullptr;
    const auto seen =
        std::ranges::find_if(hit, [&](const engine::Object* object) { return IsSeenAt(object, point); });
    // If no picture lies there, the first one hit still gets the touch, which keeps small things
    // easy to tap.
    return seen == hit.end() ? hit.front() : *seen;
}

// Either an arrow shows that a tap is due, or the tap will use the object up and hasn't done so
// yet.
bool WaitsForTap(const DrawnObject& object) {
    const auto* tap = object.Definition ? object.Definition->TapBehavior.get() : nullptr;
    return object.HasTapArrow() || (tap && tap->DieOnTap && !object.Dead());
}

// Who taps aims at the middle.
static bool IsAimedAt(const DrawnObject& object, const DrawnObject& other, engine::Vec2 point) {
    return Distance(object.DrawnCenter().XY(), point) < Distance(other.DrawnCenter().XY(), point);
}

engine::Object* GetSceneObjectUnderScreenPoint(engine::Vec2 screenPoint) {
    if (!CameraManager::Camera() || InputManager::IsScreenPosOverUgui(screenPoint)) return nullptr;
    const engine::Vec2 point = ScreenToBoard(screenPoint).XY();
    const std::vector<engine::Object*> hit = engine::Collider::ObjectsAt(point);
    engine::Object* meant = FirstSeen(hit, point);
    if (!meant || !IsDragon(meant)) return meant;
    // What waits for a tap gets it, also when a dragon sits in front of it.
    const auto* dragon = meant->GetInParents<DrawnObject>();
    // Searched only when a dragon would get the touch. A visible object with an arrow wins
    // outright; one without must have its center nearer than the dragon's: at 0.3 against 0.5 it
    // wins, at equal distances the dragon does.
    const auto waiting = std::ranges::find_if(hit, [&](const engine::Object* object) {
        const auto* drawn = object->GetInParents<DrawnObject>();
        return drawn && WaitsForTap(*drawn) && IsSeenAt(object, point) &&
               (drawn->HasTapArrow() || IsAimedAt(*drawn, *dragon, point));
    });
    return waiting == hit.end() ? meant : *waiting;
}

// Asks neither for widgets nor for things that wait for a tap; it finds a dragon only if that is
// what is seen first.
DrawnObject* GetDragonUnderScreenPoint(engine::Vec2 screenPoint) {
    const engine::Vec2 point = ScreenToBoard(screenPoint).XY();
    const engine::Object* seen = FirstSeen(engine::Collider::ObjectsAt(point), point);
    return seen && IsDragon(seen) ? seen->GetInParents<DrawnObject>() : nullptr;
}

DrawnObject* GetObjectUnderScreenPoint(engine::Vec2 screenPoint) {
    // The call below checks this too, but its null would then lead on to the cell, and a touch on
    // a widget would pick what stands behind it.
    if (InputManager::IsScreenPosOverUgui(screenPoint)) return nullptr;
    const engine::Object* hit = GetSceneObjectUnderScreenPoint(screenPoint);
    if (!hit) {
        // Where no collider is hit, the cell's occupant is taken, so an object can be touched
        // anywhere on its cell.
        const Cell* cell = Game::InLevelOrHome() && Board::Exists()
                               ? Board::Instance()->GetCell(ScreenToBoard(screenPoint).XY())
                               : nullptr;
        return cell ? cell->Occupant() : nullptr;
    }
    if (DEBUG::PrintClickedObjects && InputManager::InputJustPressed(KeyInputID::MainAction))
        GuiManager::Message("Object clicked: " + hit->Name());
    auto* object = hit->GetInParents<DrawnObject>();
    // Something without a parent isn't carried and is meant itself.
    if (!object || !object->Root()->Parent()) return object;
    // What is carried is picked by its carrier.
    for (DrawnObject* other : object->Root()->Root()->GetAllInChildren<DrawnObject>())
        if (!other->Root()->Parent()) return other;
    // The topmost thing isn't a board object, so there is no carrier to pick.
    return nullptr;
}

// The frame.

void InputManager::LateTick_PlayingState() {
    UpdateTouches();
    // Dragging can be switched off while taps go on working.
    if (allowDrag) MasterObjectMover::Instance().LateTick();
    s_taps.Update();
}
void InputManager::LateTick_WorldMap() {
    UpdateTouches();
    s_taps.Update();
}

void InputManager::FinalUpdate() {
    // Asked before the cache is cleared; afterwards it would be looked up anew and left over for
    // the next frame.
    const bool widgetHasPriority = NGUI_HasPriority();
    ForgetWhatLiesUnderTheFinger();
    s_pinch.lastFrame = s_pinch.thisFrame;
    // Kept for any two or more fingers, so that the value is fresh when a third one lifts and a
    // pinch begins.
    if (Touches().size() > 1) s_pinch.lastSeparation = s_pinch.separation;
    // While a widget has the finger, the last positions stay as they were.
    if (widgetHasPriority) return;
    s_lastPosition = MouseFingerPosition();
    s_lastWorldPosition = MouseFingerPositionWorldSpace();
}

} // namespace game
