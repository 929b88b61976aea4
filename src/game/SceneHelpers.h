#pragma once

#include "engine/object/Component.h"
#include "game/Game.h"

#include <functional>

namespace game {

// Its object stays when the scene changes.
class Component_SurvivesBetweenScenes : public engine::Component {
    COMPONENT(Component_SurvivesBetweenScenes, engine::Component)
public:
    void SetUpOnCreate() override;
};

// The same under another name, which templates may use as well.
class SetDoNotDestroy : public Component_SurvivesBetweenScenes {
    COMPONENT(SetDoNotDestroy, Component_SurvivesBetweenScenes)
};

// As statistics and crash reports name them. Between two places the current one is SCENE_SWITCH, and never
// the one before.
namespace Scenes {
SceneID Current();
SceneID Previous();
void Follow(GameStateID state);
} // namespace Scenes

namespace DelayedCall {
void CallFrameDelayed(int delay, std::function<void()> action); // also for code that is no component
} // namespace DelayedCall

} // namespace game
