/*
 * Turns the state of the finger or mouse into calls on the listener of the scene object beneath
 * it. Update runs the tap timer, notes where a press began and lets React choose between press,
 * hold, release and hover; Released then decides whether the release was a tap. The timer serves
 * twice: it limits how long a press may last, and how long after a tap the next press may come.
 */
#include "board/touch/SceneObjectTaps.h"

#include "board/touch/InputManager.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"

namespace game {

void SceneObjectTaps::Notify(engine::Object* object, Notification notification) {
    if (auto* listener = object ? object->Get<ISceneObjectInputListener>() : nullptr)
        (listener->*notification)();
}

void SceneObjectTaps::Update() {
    if (!ISceneObjectInputListener::AnyExists()) return; // boards have none, but a lot to look through
    m_tapTimer.Update(engine::Time::Delta());
    // A press is new when the last frame had none. The flag is written after React, so in the
    // frame of the release it is still true and MouseFingerMovementIsDrag can measure the travel.
    if (InputManager::MainActionDown() && !m_mainActionDownLastFrame)
        m_originalClickPoint = InputManager::MouseFingerPosition();
    React();
    m_mainActionDownLastFrame = InputManager::MainActionDown();
}

void SceneObjectTaps::React() {
    if (InputManager::NGUI_HasPriority()) return ClearActiveSceneObjectState();
    engine::Object* under = InputManager::SceneObjectUnderCursor();
    if (InputManager::IsDown(KeyInputID::MainAction) && under) {
        if (InputManager::InputJustPressed(KeyInputID::MainAction)) {
            m_tapTimer.Reset();
            m_activeSceneObject = under;
        } else if (under == m_activeSceneObject) {
            Notify(under, &ISceneObjectInputListener::On_SceneObject_Held);
        } else {
            // A finger that slides off its object loses it, even if it comes back before lifting:
            // nothing is released or tapped then.
            ClearActiveSceneObjectState();
        }
    } else if (InputManager::InputJustReleased(KeyInputID::MainAction) && m_activeSceneObject) {
        Released();
    } else {
        Notify(under, &ISceneObjectInputListener::On_SceneObject_Hovered);
        ClearActiveSceneObjectState();
    }
}

void SceneObjectTaps::Released() {
    Notify(m_activeSceneObject, &ISceneObjectInputListener::On_SceneObject_Released);
    if (m_tapTimer.Done() || MouseFingerMovementIsDrag()) return;
    if (m_previouslyTappedObject_ForDoubleTap &&
        m_previouslyTappedObject_ForDoubleTap == m_activeSceneObject) {
        Notify(m_activeSceneObject, &ISceneObjectInputListener::On_SceneObject_DoubleTapped);
        ClearActiveSceneObjectState();
    } else {
        Notify(m_activeSceneObject, &ISceneObjectInputListener::On_SceneObject_Tapped);
        m_previouslyTappedObject_ForDoubleTap = m_activeSceneObject;
    }
    // Gives the player another 0.6 seconds from this release to begin the second tap.
    m_tapTimer.Reset();
}

// The last tap is remembered until the time for a second one is over.
void SceneObjectTaps::ClearActiveSceneObjectState() {
    m_activeSceneObject = nullptr;
    if (m_tapTimer.Done()) m_previouslyTappedObject_ForDoubleTap = nullptr;
}

bool SceneObjectTaps::MouseFingerMovementIsDrag() const {
    return (InputManager::MainActionDown() || m_mainActionDownLastFrame) &&
           InputManager::IsDrag(m_originalClickPoint, InputManager::MouseFingerPosition());
}

} // namespace game
