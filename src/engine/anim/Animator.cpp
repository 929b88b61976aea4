/*
 * Turns triggers into states and states into clips played by ClipPlayer. SetTrigger prefers a rule
 * of the present state to a general one. PlayState tells the old state's exit methods, starts the
 * clip, then tells the enter methods; when the clip ends, the state's next one follows.
 */
#include "engine/anim/Animator.h"

#include "engine/base/Value.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(Animator)

void Animator::SetTrigger(const std::string& trigger) {
    const std::string* state = triggers.Find(m_state + "/" + trigger);
    if (!state) state = triggers.Find(trigger);
    PlayState(state ? *state : trigger);
}

void Animator::PlayState(const std::string& name) {
    if (const AnimatorState* left = states.Find(m_state)) Tell(left->onExit);
    m_state = name;
    const AnimatorState* entered = states.Find(name);
    Play(entered && !entered->clip.empty() ? entered->clip : name);
    if (entered) Tell(entered->onEnter);
}

void Animator::OnClipEnded(const std::string&) {
    const AnimatorState* state = states.Find(m_state);
    if (state && !state->next.empty()) PlayState(state->next);
}

void Animator::DestroyOnAnimationEnd() {
    Destroy(Owner());
}

void Animator::OnEnabled() {
    ClipPlayer::OnEnabled();
    if (m_state.empty() && !start.empty()) PlayState(start);
}

void Animator::Tell(const std::vector<std::string>& methods) {
    // Goes through a copy, as a called method may change the states that hold the list.
    for (const std::string& method : std::vector(methods)) Owner()->SendMessage(method, Value());
}

} // namespace engine
