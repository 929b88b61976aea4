#pragma once

#include "engine/base/Event.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace game {

// Lends the frame loop to code that is no component. Survives scene changes.
class SceneAttachment : public engine::Component {
    COMPONENT(SceneAttachment, engine::Component)
public:
    static engine::RoutineHandle AttachCoroutine(engine::Routine routine);
    static void KillCoroutine(const engine::RoutineHandle& routine);

    // Each listener is called once, however often it was added.
    static void AddPauseListener(engine::Delegate<void(bool isPaused)> listener);
    static void RemovePauseListener(const engine::Delegate<void(bool)>& listener);
    static void AddUpdateListener(engine::Delegate<void()> listener); // every frame
    static void RemoveUpdateListener(const engine::Delegate<void()>& listener);

    void Tick() override { m_updateListeners(); }
    void OnAppPaused(bool isPaused) override { m_pauseListeners(isPaused); }

private:
    static SceneAttachment& Instance();

    engine::Event<bool> m_pauseListeners;
    engine::Event<> m_updateListeners;
};

// The same for routines alone, as an object to hand on.
class ICoroutineController {
public:
    virtual ~ICoroutineController() = default;
    virtual engine::RoutineHandle Start(engine::Routine routine) = 0;
    virtual void Stop(const engine::RoutineHandle& routine) = 0;
};

class CoroutineController : public ICoroutineController {
public:
    engine::RoutineHandle Start(engine::Routine routine) override {
        return SceneAttachment::AttachCoroutine(std::move(routine));
    }
    void Stop(const engine::RoutineHandle& routine) override { SceneAttachment::KillCoroutine(routine); }
};

} // namespace game
