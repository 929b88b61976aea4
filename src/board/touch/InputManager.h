#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <optional>

namespace engine {
class Object;
}

namespace game {

class Cell;
class DrawnObject;

// The virtual buttons.
ENUM(KeyInputID, int, MainAction = 0, Spacebar)

// What the player's fingers do, as the game asks for it. The mouse counts as one finger.
//
// Positions are pixels from the lower left of the screen, or points of the board.
class InputManager {
public:
    static inline bool allowDrag = true;       // objects can be dragged: not in a friend's camp
    static inline bool IsZoomDisabled = false; // while a cinematic plays

    // The finger.
    static int MouseFingerX();
    static int MouseFingerY();
    static engine::Vec2 MouseFingerPosition() { return {float(MouseFingerX()), float(MouseFingerY())}; }
    static float MouseFingerXPercent(); // share of what the game's camera shows
    static float MouseFingerYPercent();
    static engine::Vec3 MouseFingerPositionWorldSpace();
    static engine::Vec2 LastMouseFingerPosition(); // in the frame before
    static engine::Vec3 LastMousePositionWorldSpace();
    static engine::Vec2 MouseFingerFrameDisplacement();
    // With a pinch, the point between the fingers stays.
    static engine::Vec3 MouseFingerFrameDisplacementWorldSpace();
    static float ScreenToInches(float pixels);
    static bool IsDrag(engine::Vec2 pressed, engine::Vec2 now); // too far apart for a tap

    static bool IsDown(KeyInputID key);
    static bool InputJustPressed(KeyInputID key);
    static bool InputJustReleased(KeyInputID key);
    static std::optional<int> MainFinger(); // the one that all of this is about
    static bool IsFingerDown(int id);
    static float WheelNotches();  // 0 while the pointer is over a widget
    static bool MainActionDown(); // still true in the frame in which a single finger lifts

    // Zooming with two fingers or the wheel.
    static int FingerCount();
    static bool ZoomTouch_IsZooming();
    static float ZoomUnits(); // positive is closer
    static void PreZoom();    // the camera calls one before and one after, or only the third
    static void PostZoom();
    static void ZoomSkipped();

    // Widgets come before the board.
    static bool NGUI_HasPriority();
    static bool IsActiveTouchOverUgui() { return IsScreenPosOverUgui(MouseFingerPosition()); }
    static bool IsScreenPosOverUgui(engine::Vec2 screenPoint);

    // What lies under the finger in this frame.
    static DrawnObject* ObjectUnderCursor();
    static engine::Object* SceneObjectUnderCursor();
    static Cell* CellUnderCursor();

    // Once a frame, in this order, with the camera between the two.
    static void LateTick_PlayingState();
    static void LateTick_WorldMap();
    static void FinalUpdate();
};

// Picking with the game's camera. What a widget covers isn't found.
DrawnObject* GetObjectUnderScreenPoint(engine::Vec2 screenPoint);
engine::Object* GetSceneObjectUnderScreenPoint(engine::Vec2 screenPoint);
DrawnObject* GetDragonUnderScreenPoint(engine::Vec2 screenPoint); // also one that a tap there doesn't mean
bool WaitsForTap(const DrawnObject& object);                      // which opens it, such as a chest

} // namespace game
