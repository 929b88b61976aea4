#include "presentation/effects/EffectHelpers.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"

namespace game {

REGISTER_COMPONENT(Component_AutoKillTimer)
REGISTER_COMPONENT(Component_FollowUITarget)

void Component_AutoKillTimer::Tick() {
    SecondsLeftToLive -= engine::Time::Delta();
    if (SecondsLeftToLive > 0) return;
    if (DisableOnDeath)
        Owner()->SetActive(false);
    else
        Destroy(Owner());
}

void Component_FollowUITarget::AfterTick() {
    if (!Target) return;
    const engine::Vec3 place = GuiManager::GetUIParticleWorldSpacePositionOfGUI(Target);
    Owner()->SetPosition({place.x, place.y, Owner()->Position().z});
}

} // namespace game
