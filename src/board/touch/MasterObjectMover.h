#pragma once

#include "board/grid/MetaCell.h"
#include "data/time/Timer.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <optional>

namespace game {

class DrawnObject;

ENUM(ObjectMovementStateID, int, None = 0, ObjectSelected_MouseDown, ObjectSelected_NoMouseDown,
     ObjectSelected_ReclickMouseDownOnSameObject, ObjectSelected_ReclickMouseDownOnNothingSelectable,
     ObjectSelected_ReclickMouseDownOnNewSelectableObject, MonsterSelected_ReclickMouseDownOnNonMonster,
     ObjectSwapTriggered_MouseStillDown, ObjectDragging)

// Decides what a single finger does to the objects of the board: select, tap, drag, send elsewhere. The
// objects do it themselves.
class MasterObjectMover {
public:
    static MasterObjectMover& Instance();

    static inline bool AllowTapTapToSwapObjects = false;
    static inline bool MouseDownOnNewObjectAlwaysSelectsNewObject = true;

    void LateTick();
    void SceneChangeCleanup();

    ObjectMovementStateID State() const { return m_state; }
    DrawnObject* ActiveObject() const { return m_activeObject; } // the selected one
    void DeselectActiveObject(bool calledFromDrawnObjectDeselect = false);
    void DeselectIfActiveObject(const DrawnObject* toDeselect, bool calledFromDrawnObjectDeselect);

    static bool HasSelectedObjectAndClickOnDifferentObject();
    static bool IsDraggingObject();
    // Not at the very edge of the screen, where fingers hold the device.
    static bool MainActionResidesInsideSelectionArea();
    static bool MainActionDownInsideSelectionArea();

private:
    bool IsHoldingPress() const;
    bool LostItsFinger() const;
    void LetGo();
    void TickState();
    void TickNone();
    void TickSelectedMouseDown();
    void TickSelectedNoMouseDown();
    void TickReclickOnSameObject();
    void TickReclickOnNothingSelectable();
    void TickReclickOnNewSelectableObject();
    void TickMonsterReclickOnNonMonster();
    void TickDragging();

    void TrySelectObject(DrawnObject* target);
    bool VerifyActiveObject();
    void RecordOriginalClickPointAndOffset();
    bool MovedFarEnoughToInitiateDrag() const;
    void TryInitiatingObjectDrag();
    bool CheckForDoubleTapOn(DrawnObject& tapped);
    void ResetTapCountAndTimer();
    void BackToSelected();
    bool IsRestAtEdge() const;
    bool TryTapAtEdge();
    void CheckForTouchingDeadLand() const;
    void Drag();
    void Relocate();
    void Swap();
    void KeepAboveInfoBar() const;

    static constexpr float k_tapSeconds = 0.6f;       // a longer press is none
    static constexpr float k_secondTapSeconds = 1.1f; // since the first one: many take their time

    ObjectMovementStateID m_state = ObjectMovementStateID::None;
    engine::Ref<DrawnObject> m_activeObject, m_previousObject;
    engine::Vec2 m_originalClickPoint;               // in pixels
    engine::Vec2 m_originalClickPointOffsetFromRoot; // from there to the object's root
    Timer m_tapTimer{k_tapSeconds};
    int m_numTaps = 0;
    struct {
        engine::Vec2 place; // in pixels
        double time = 0;
    } m_press;                                    // when it began
    std::optional<int> m_finger;                  // to which the current press belongs
    bool m_playerRecentlyDraggedOrScaled = false; // the camera, since the current press
    bool m_ignoringInputUntilMouseUp = false;     // pressed while something covered the level, or zooming
};

} // namespace game
