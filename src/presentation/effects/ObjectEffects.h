#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <functional>

// Small rules for effects that belong to something.
namespace game {

class Component_FilledWithDeath;
class DrawnObject;

// Its effect goes after so many seconds, even if it hasn't burnt out by itself.
class Component_ParticleAutoKill : public engine::Component {
    COMPONENT(Component_ParticleAutoKill, engine::Component)
public:
    float m_timeToLive = 10;
    FIELDS(Component_ParticleAutoKill, m_timeToLive)

    void BeginOnFirstFrame() override;
};

// Nothing new comes once the board object around it dies. What is out flies on.
class Component_ParticleStopDeath : public engine::Component {
    COMPONENT(Component_ParticleStopDeath, engine::Component)
public:
    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    engine::Ref<DrawnObject> m_owner;
};

// For what only new objects have.
class RemoveParticlesOnLoadFromSave : public engine::Component {
    COMPONENT(RemoveParticlesOnLoadFromSave, engine::Component)
public:
    engine::Ref<engine::Object> ParticlesToRemove;
    engine::Ref<DrawnObject> Owner;
    FIELDS(RemoveParticlesOnLoadFromSave, ParticlesToRemove, Owner)

    void Tick() override;
};

// Shows an effect only on a board object that can be seen and isn't dead, and never where pictures shall be
// simple.
class Component_VfxToggler : public engine::Component {
    COMPONENT(Component_VfxToggler, engine::Component)
public:
    engine::Ref<engine::Object> target;
    FIELDS(Component_VfxToggler, target)

    void SetVisible(bool visible);
    void BeginOnFirstFrame() override;

private:
    void HearOfDeath(DrawnObject*, Component_FilledWithDeath*) { Update(); }
    void HearOfLife(DrawnObject*) { Update(); }
    void Update();

    bool m_isVisible = true;
};

// Lets a piece of the interface grow out of nothing, and back.
class Component_TweenScale : public engine::Component {
    COMPONENT(Component_TweenScale, engine::Component)
public:
    engine::Vec3 fullScale{1, 1, 1};
    float scaleTime = 1;
    FIELDS(Component_TweenScale, fullScale, scaleTime)

    void ScaleIn();
    void ScaleOut();
    void ScaleReset();
    METHODS(Component_TweenScale, ScaleIn, ScaleOut, ScaleReset)
};

// Hands on what an animation clip calls.
class AnimEvent : public engine::Component {
    COMPONENT(AnimEvent, engine::Component)
public:
    std::function<void(bool)> ShowMainPanel, ShowSubPanel;
    std::function<void()> DoneOpening, DoneClosing;

    void AnimEvent_ShowMainPanel() { Call(ShowMainPanel, true); }
    void AnimEvent_HideMainPanel() { Call(ShowMainPanel, false); }
    void AnimEvent_ShowSubPanel() { Call(ShowSubPanel, true); }
    void AnimEvent_HideSubPanel() { Call(ShowSubPanel, false); }
    void AnimEvent_DoneOpening() { Call(DoneOpening); }
    void AnimEvent_DoneClosing() { Call(DoneClosing); }
    METHODS(AnimEvent, AnimEvent_ShowMainPanel, AnimEvent_HideMainPanel, AnimEvent_ShowSubPanel,
            AnimEvent_HideSubPanel, AnimEvent_DoneOpening, AnimEvent_DoneClosing)

private:
    template <class F, class... A> static void Call(const F& listener, A... arguments) {
        if (listener) listener(arguments...);
    }
};

} // namespace game
