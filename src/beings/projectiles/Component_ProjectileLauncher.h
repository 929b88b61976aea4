#pragma once

#include "data/time/Timer.h"
#include "engine/object/Component.h"

#include <functional>
#include <string>

namespace game {

class Being;
class DrawnObject;
struct ProjectileDefinition;

// The place from which a being shoots; it hangs below its object. While there is a target, it holds a shot
// ready, lets it fly and reloads, again and again.
class Component_ProjectileLauncher : public engine::Component {
    COMPONENT(Component_ProjectileLauncher, engine::Component)

public:
    std::string ShotClip = "Dragon_Fire"; // how the being moves
    float ShotClipLead = 0;               // seconds from its beginning until the shot flies
    FIELDS(Component_ProjectileLauncher, ShotClip, ShotClipLead)

    static Component_ProjectileLauncher* Of(const Being& being); // null: it has none

    void StartShootingAt(DrawnObject& target);
    void StopShooting();
    bool HoldsAShot() const { return bool(m_shot); }

    // Only to look at, also in the interface: it flies there and does no harm.
    void ShootOneOffDummyProjectile(engine::Object& target, std::function<void()> onHit);

    void SetUpOnCreate() override;
    void Tick() override;

private:
    const ProjectileDefinition* Kind() const; // null: the being throws nothing
    void Chamber(const ProjectileDefinition& kind);
    void Fire(const ProjectileDefinition& kind);

    engine::Ref<Being> m_being;
    engine::Ref<DrawnObject> m_target, m_shot;
    Timer m_wait{0}; // until the shot that it holds flies, or until it holds the next
    int m_bulletsLeft = 0;
    bool m_playedShotClip = false;
    int m_loop = -1; // the sound of the shot that it holds
};

} // namespace game
