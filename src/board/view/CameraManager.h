#pragma once

#include "data/time/Timer.h"
#include "engine/anim/Tween.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <deque>
#include <functional>
#include <limits>
#include <optional>

namespace engine {
class Camera;
}

namespace game {

class Component_ShakeWatcher;
class DrawnObject;
struct SaveData_Camera;

ENUM(CameraStateID, int, Idle = 0,
     PreDragBuffer, // pressed, but not moved far enough yet
     Drag, DragResidual,
     // Moves of its own:
     GlideToFollowTarget, Follow, JumpToObject, JumpToPosition, GlideToPosition)

// Moves the camera that shows the board or a map: by the player's finger, or to what the game wants to show.
//
// On a board whoever aims at something gets it. So what glides or zooms by itself there waits until the
// player has rested, stops as soon as a finger goes down, and leaves under it what he saw when he reached for
// it.
class CameraManager : public engine::Component {
    COMPONENT(CameraManager, engine::Component)

public:
    static CameraManager* Instance(); // the latest one; null when the scene has none
    static engine::Camera* Camera();

    engine::Ref<engine::Camera> m_camera;               // none: the one on this object
    engine::Ref<Component_ShakeWatcher> m_shakeHandler; // may be missing
    engine::Bounds bounds;                              // the camera is pulled back into it
    std::optional<float> HorizontalLockYPos;            // world maps only move sideways, at this height
    bool isLocked = false;                              // the player can't move it
    float zoomMin = 1, zoomMax = 12;
    float residualDragTime = 2; // seconds for which it glides on after a drag
    FIELDS(CameraManager, m_camera, m_shakeHandler, isLocked, zoomMin, zoomMax, residualDragTime)

    engine::Vec2 Position2D() const;
    float X() const { return Position2D().x; }
    float Y() const { return Position2D().y; }
    float Zoom() const; // half the height that shows, in world units
    void SetZoom(float size);
    void FitZoom(float wide);                 // shows as much of the width as that does on a wide screen
    float ZoomOnThisScreen(float wide) const; // closer on upright ones, which are far off else
    float ZoomCounteractionScale() const;     // for what keeps its size on the screen
    engine::Vec2 ScreenSizeInWorldCoords() const;
    engine::Vec2 ScreenCenterWorldCoords() const;
    engine::Vec2 ComingScreenCenter() const; // where it will be, while the camera glides to a place
    bool Sees(engine::Vec3 place) const;     // on the screen, also behind buttons
    float ScreenWidthHeightFactorInWorldCoords() const;
    float ScreenLengthToWorldLength(float pixels) const;

    CameraStateID State() const { return m_move.state; }
    bool CameraBeingDragged() const { return m_move.state == CameraStateID::Drag; }
    bool CameraInPreDragBuffer() const { return m_move.state == CameraStateID::PreDragBuffer; }
    bool IsFollowingTarget() const { return bool(m_move.target); }
    bool PlayerRests() const; // no finger is down, nor was one a moment ago

    void SetFollowTarget(DrawnObject* target, bool useGlide, bool ignoreLock);
    void ClearFollowTarget();
    void CenterOn(DrawnObject* target);
    void CenterAt(engine::Vec2 position);
    // Calls onComplete once: on arrival, or when something else ends the way. Speed is the share of the way
    // that is covered in a sixtieth of a second.
    void SwoopTo(engine::Vec2 position, std::function<void()> onComplete = {}, float speed = k_swoopSpeed);
    void ZoomTo(float size, float seconds); // unless the player chooses another zoom meanwhile
    // Targets are shown in the middle of what these margins, in pixels, leave free. Right and top count from
    // the far edges, so they are negative.
    void SetCameraCenterOffset(int left, int right, int bottom, int top);
    void Shake(engine::Vec2 amount, float seconds); // not while a stronger one goes on

    SaveData_Camera GetSaveDataObject() const;
    bool InitFromSaveData(const SaveData_Camera& saved); // false: this screen is too narrow for all of it

    void SetUpForLevel(); // once its board stands
    void SetUpForWorldMap(float left, float right);
    void YieldToFinger(); // before anybody asks what lies under it
    void LateTick();      // after the input of the frame
    void CheckForZoom();
    void StayInBounds();

    void SetUpOnCreate() override;

private:
    static constexpr float k_swoopSpeed = 0.075f;

    // What the camera does, and for whom.
    struct Move {
        CameraStateID state = CameraStateID::Idle;
        engine::Ref<DrawnObject> target;
        engine::Vec2 focusPoint;
        std::function<void()> onComplete;
        float speed = k_swoopSpeed;
    };
    void Start(Move move);
    void Lead(Move move); // as soon as the player rests
    bool MayLead() const;
    void LeadOn();
    void RememberView();
    void MoveTo(engine::Vec2 position); // keeps the depth
    void FollowScreen();
    void Displace(engine::Vec2 way);
    engine::Vec2 PinnedToHorizontal(engine::Vec2 position) const;
    engine::Vec2 Goal() const;

    void TickState();
    void CheckMouseWheel();
    bool TryStartDrag();
    void TickPreDragBuffer();
    void TickDrag();
    void TickDragResidual();
    bool GlideToGoal(); // true on arrival
    void ScrollAtScreenEdge();

    Move m_move;
    std::optional<Move> m_waitingMove;
    struct ZoomWay {
        float size, seconds;
    };
    std::optional<ZoomWay> m_zoomWay; // until it is there
    engine::Tween m_zooming;
    float m_rested = std::numeric_limits<float>::max(); // seconds
    struct View {
        double time;
        engine::Vec2 position;
        float zoom;
    };
    std::deque<View> m_seen;     // of late
    engine::Vec2 m_centerOffset; // from a target to where the camera must stand
    float m_startingZoom = 0;
    float m_stretch = 1; // of the zoom, for the shape of the screen
    struct {
        float wide = 0, here = 0;
    } m_fittedZoom; // until another one is chosen
    engine::Tween m_shake;
    float m_shakeStrength = 0;

    engine::Vec2 m_initialDragTapLocation; // in pixels
    std::deque<engine::Vec2> m_dragDisplacementHistory;
    engine::Vec2 m_residualVelocityAtMouseUp; // a frame
    Timer m_residualDragTimer;
    bool m_draggingWithScrollwheel = false;
};

} // namespace game
