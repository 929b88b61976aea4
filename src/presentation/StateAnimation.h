#pragma once

#include "engine/anim/Tween.h"
#include "engine/base/OrderedMap.h"
#include "presentation/StateActions.h"

#include <functional>

namespace engine {
class ClipPlayer;
}

namespace game {

struct StateModel {
    std::string State;
    std::vector<StateActionModel> StateActionModels; // done in this order
    float Duration = 0;
    FIELDS(StateModel, State, StateActionModels, Duration)
};

// Gives something a set of named looks: "None", "Attention", "Ready". Each is a list of actions.
class StateAnimation final : public engine::Component {
    COMPONENT(StateAnimation, engine::Component)
public:
    std::vector<StateModel> SimpleStateModels;
    bool UseDefaultState = false;
    std::string DefaultState;
    FIELDS(StateAnimation, SimpleStateModels, UseDefaultState, DefaultState)

    // Playing the present state again does nothing unless forced. `endAction` runs when the state's last
    // transform tween has ended.
    void PlayState(const std::string& stateName, bool checkIsActiveInHierarchy = false,
                   bool forcePlay = false, const std::function<void()>& endAction = {});
    float GetStateDuration(const std::string& stateName); // in seconds; 0 for an unknown one
    const std::string& CurrentState() const { return _currentState; }

    void StopAllAnimations();
    void AnimationSample(); // shows the present pose of running clips at once

    void SetUpOnCreate() override;
    void OnDestroyed() override;

private:
    void CacheData();

    void Do(const AnimationActionData& data);
    void Do(const UpdateSpriteActionData& data);
    void Do(const UpdateCanvasGroupActionData& data);
    void Do(const EnableMeshActionData& data);
    void Do(const ColliderActionData& data);
    void Do(const ChangeMaterialActionData& data);
    void Do(const SetActiveActionData& data);
    void Do(const SetTransformActionData& data);
    void Do(const SetPropertyActionData& data);
    void Do(const SetCanvasGroupStateActionData& data);
    void Do(const StopAnimationActionData& data);
    void Do(const SetImageColorActionModel& data);
    void Do(const SetGraphicsRayCasterActionData& data);
    void Do(const SetRectPropertyActionData& data);
    void Do(const ChangeMaterialsActionData& data);
    void Do(const SetCanvasInteractionActionData& data);
    void Do(const TweenColorActionData& data);
    void Do(const TweenSharedColorActionData& data);
    void Do(const TweenTransformActionData& data);

    engine::OrderedMap<std::string, StateModel> _cacheData;
    bool _initialized = false;
    std::string _currentState;
    engine::Ref<engine::ClipPlayer> _animation;
    engine::Tween _colorTween, _transformTween;
    std::function<void()> _endAction;
};

} // namespace game
