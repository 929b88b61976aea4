#pragma once

#include "data/time/Timer.h"
#include "engine/object/Component.h"

namespace game {

class Component_BurstToTarget;
class DrawnObject;
struct ProjectileDefinition;

// A board object that flies to its target and hurts it.
class Component_Projectile : public engine::Component {
    COMPONENT(Component_Projectile, engine::Component)

public:
    void ShootAt(DrawnObject& target, const ProjectileDefinition& kind);

    void Tick() override;

private:
    void HitTarget();
    void Kill();

    const ProjectileDefinition* m_kind = nullptr; // null until it is shot
    engine::Ref<DrawnObject> m_target;
    engine::Ref<Component_BurstToTarget> m_burst;
    Timer m_maxLifetime{60};
};

} // namespace game
