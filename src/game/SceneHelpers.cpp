#include "game/SceneHelpers.h"

#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "framework/services/SceneAttachment.h"

namespace game {

REGISTER_COMPONENT(Component_SurvivesBetweenScenes)
REGISTER_COMPONENT(SetDoNotDestroy)

void Component_SurvivesBetweenScenes::SetUpOnCreate() {
    engine::Scene::KeepAcrossLoads(Owner());
}

static engine::Routine PerformAfterFrame(int count, std::function<void()> action) {
    for (int frame = 0; frame < count; ++frame) co_await engine::NextFrame{};
    action();
}
void DelayedCall::CallFrameDelayed(int delay, std::function<void()> action) {
    SceneAttachment::AttachCoroutine(PerformAfterFrame(delay, std::move(action)));
}

} // namespace game
