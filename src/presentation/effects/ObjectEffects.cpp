#include "presentation/effects/ObjectEffects.h"

#include "board/objects/DrawnObject.h"
#include "engine/anim/Tween.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"

namespace game {

using engine::Tween;
using engine::Vec3;

REGISTER_COMPONENT(Component_ParticleAutoKill)
REGISTER_COMPONENT(Component_ParticleStopDeath)
REGISTER_COMPONENT(RemoveParticlesOnLoadFromSave)
REGISTER_COMPONENT(Component_VfxToggler)
REGISTER_COMPONENT(Component_TweenScale)
REGISTER_COMPONENT(AnimEvent)

void Component_ParticleAutoKill::BeginOnFirstFrame() {
    Tween::Delay(Owner(), m_timeToLive, [this] { Destroy(Owner()); });
}

void Component_ParticleStopDeath::BeginOnFirstFrame() {
    m_owner = Owner()->Root()->GetInChildren<DrawnObject>(true);
}
void Component_ParticleStopDeath::Tick() {
    if (m_owner && !m_owner->IsDying()) return;
    if (auto* particles = Get<engine::ParticleSystem>()) particles->Stop();
    SetEnabled(false);
}

void RemoveParticlesOnLoadFromSave::Tick() {
    if (!ParticlesToRemove || !Owner)
        GuiManager::ErrorMessage("RemoveParticlesOnLoadFromSave on " + Name() +
                                 " lacks its object or its particles");
    else if (Owner->LoadedFromSave)
        Destroy(ParticlesToRemove);
    Destroy(this);
}

void Component_VfxToggler::BeginOnFirstFrame() {
    if (auto* object = Get<DrawnObject>()) {
        object->OnDeathComponentAdded += {this, &Component_VfxToggler::HearOfDeath};
        object->OnDeathComponentRemoved += {this, &Component_VfxToggler::HearOfLife};
    }
    Update();
}
void Component_VfxToggler::SetVisible(bool visible) {
    m_isVisible = visible;
    Update();
}
void Component_VfxToggler::Update() {
    const auto* object = Get<DrawnObject>();
    UIUtils::SafeSetActive(target,
                           m_isVisible && !(object && object->Dead()) && engine::ParticleSystem::Share >= 1);
}

void Component_TweenScale::ScaleIn() {
    Tween::StopAll(Owner());
    Owner()->SetLocalScale(0);
    Tween::ScaleTo(Owner(), fullScale, scaleTime);
}
void Component_TweenScale::ScaleOut() {
    ScaleReset();
    Tween::ScaleTo(Owner(), Vec3{}, scaleTime);
}
void Component_TweenScale::ScaleReset() {
    Tween::StopAll(Owner());
    Owner()->SetLocalScale(fullScale);
}

} // namespace game
