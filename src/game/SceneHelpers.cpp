#include "game/SceneHelpers.h"

#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/SceneAttachment.h"

namespace game {

REGISTER_COMPONENT(Component_SurvivesBetweenScenes)
REGISTER_COMPONENT(SetDoNotDestroy)

void Component_SurvivesBetweenScenes::SetUpOnCreate() {
    engine::Scene::KeepAcrossLoads(Owner());
}

static SceneID s_scene = SceneID::GAME_LOADER, s_sceneBefore = SceneID::APP_LOADER;

static SceneID SceneOf(GameStateID state) {
    switch (state) {
    case GameStateID::WorldMap:
        return SceneID::Scene_WorldMap;
    case GameStateID::InLevel:
        return SceneID::Scene_Level;
    case GameStateID::InFriendCamp:
        return SceneID::Scene_Camp;
    case GameStateID::InDragonMissionsWorldMap:
        return SceneID::Scene_DragonMissions_WorldMap;
    case GameStateID::GameLoad:
        return SceneID::GAME_LOADER;
    case GameStateID::Error:
        return SceneID::Scene__Error;
    default:
        return SceneID::SCENE_SWITCH;
    }
}

SceneID Scenes::Current() {
    return s_scene;
}
SceneID Scenes::Previous() {
    return s_sceneBefore;
}
void Scenes::Follow(GameStateID state) {
    if (s_scene != SceneID::SCENE_SWITCH) s_sceneBefore = s_scene;
    s_scene = SceneOf(state);
    ErrorReporting::RecordKey("scene_current", engine::EnumName(s_scene));
    ErrorReporting::RecordKey("scene_prev", engine::EnumName(s_sceneBefore));
}

static engine::Routine PerformAfterFrame(int count, std::function<void()> action) {
    for (int frame = 0; frame < count; ++frame) co_await engine::NextFrame{};
    action();
}
void DelayedCall::CallFrameDelayed(int delay, std::function<void()> action) {
    SceneAttachment::AttachCoroutine(PerformAfterFrame(delay, std::move(action)));
}

} // namespace game
