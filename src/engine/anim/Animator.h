#pragma once

#include "engine/anim/ClipPlayer.h"
#include "engine/base/OrderedMap.h"

namespace engine {

struct AnimatorState {
    std::string clip; // the state's own name unless given
    std::string next; // follows when the clip has ended
    // Methods called on the object's components, where there are such.
    std::vector<std::string> onEnter, onExit;
    FIELDS(AnimatorState, clip, next, onEnter, onExit)
};

// Goes from state to state, each showing a clip. Without any settings, a trigger plays the clip of its name.
class Animator final : public ClipPlayer {
    COMPONENT(Animator, ClipPlayer)
public:
    OrderedMap<std::string, AnimatorState> states;
    OrderedMap<std::string, std::string> triggers; // "Play": a state; "Idle/Play" only from the state Idle
    std::string start;
    FIELDS(Animator, states, triggers, start)

    void SetTrigger(const std::string& trigger);
    void PlayState(const std::string& state);
    void DestroyOnAnimationEnd(); // for the onExit of an effect's last state
    METHODS(Animator, SetTrigger, PlayState, DestroyOnAnimationEnd)
    const std::string& CurrentState() const { return m_state; }

    void OnEnabled() override;

private:
    void OnClipEnded(const std::string& clip) override;
    void Tell(const std::vector<std::string>& methods);

    std::string m_state;
};

} // namespace engine
