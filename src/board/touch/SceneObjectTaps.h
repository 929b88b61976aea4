#pragma once

#include "data/time/Timer.h"
#include "engine/base/Math.h"
#include "engine/object/Ref.h"

namespace engine {
class Object;
}

namespace game {

// A component that hears what the finger does on its object: places on the world map and the like.
class ISceneObjectInputListener {
public:
    ISceneObjectInputListener() { ++s_count; }
    virtual ~ISceneObjectInputListener() { --s_count; }
    ISceneObjectInputListener(const ISceneObjectInputListener&) = delete;
    static bool AnyExists() { return s_count > 0; }

    virtual void On_SceneObject_Tapped() {}
    virtual void On_SceneObject_DoubleTapped() {}
    virtual void On_SceneObject_Held() {}
    virtual void On_SceneObject_Released() {}
    virtual void On_SceneObject_Hovered() {}

private:
    static inline int s_count = 0;
};

// Tells taps, double taps and holds apart. A tap is a press and a release on the same object, quick and
// without travel; it is a double tap when it follows another one quickly.
class SceneObjectTaps {
public:
    void Update();

private:
    using Notification = void (ISceneObjectInputListener::*)();
    static void Notify(engine::Object* object, Notification notification);
    void React();
    void Released();
    void ClearActiveSceneObjectState();
    bool MouseFingerMovementIsDrag() const;

    static constexpr float k_tapSeconds = 0.6f;

    Timer m_tapTimer{k_tapSeconds};
    engine::Ref<engine::Object> m_activeSceneObject, m_previouslyTappedObject_ForDoubleTap;
    engine::Vec2 m_originalClickPoint;
    bool m_mainActionDownLastFrame = false;
};

} // namespace game
