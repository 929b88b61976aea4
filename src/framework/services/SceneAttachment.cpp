#include "framework/services/SceneAttachment.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"

namespace game {

REGISTER_COMPONENT(SceneAttachment)

SceneAttachment& SceneAttachment::Instance() {
    static engine::Ref<SceneAttachment> instance;
    if (!instance) {
        engine::Object* container = engine::Object::Create("_SceneAttachment");
        engine::Scene::KeepAcrossLoads(container);
        instance = container->Add<SceneAttachment>();
    }
    return *instance;
}

engine::RoutineHandle SceneAttachment::AttachCoroutine(engine::Routine routine) {
    return Instance().StartRoutine(std::move(routine));
}
void SceneAttachment::KillCoroutine(const engine::RoutineHandle& routine) {
    Instance().StopRoutine(routine);
}

void SceneAttachment::AddPauseListener(engine::Delegate<void(bool)> listener) {
    auto& listeners = Instance().m_pauseListeners;
    if (!listeners.Contains(listener)) listeners += std::move(listener);
}
void SceneAttachment::RemovePauseListener(const engine::Delegate<void(bool)>& listener) {
    Instance().m_pauseListeners -= listener;
}
void SceneAttachment::AddUpdateListener(engine::Delegate<void()> listener) {
    auto& listeners = Instance().m_updateListeners;
    if (!listeners.Contains(listener)) listeners += std::move(listener);
}
void SceneAttachment::RemoveUpdateListener(const engine::Delegate<void()>& listener) {
    Instance().m_updateListeners -= listener;
}

} // namespace game
