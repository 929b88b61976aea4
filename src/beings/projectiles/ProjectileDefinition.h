#pragma once

#include "data/Range.h"

#include <string>

namespace game {

// What dragons and zomblins throw, a row of a table.
struct ProjectileDefinition {
    static void LoadProjectileDefinitions();
    // Null for an empty id and, with a report, for one that the table doesn't have.
    static const ProjectileDefinition* TryGetDef(const std::string& id);

    std::string ID;
    std::string PrefabName; // the kind of object that flies
    float MoveSpeed = 0;    // at most
    float DamagePerHit = 0;

    // It is ready for so long before it flies; after the last of its bullets the next one takes its time.
    RangeF SecondsToFire;
    float SecondsToReload = 0;
    int BulletsPerShot = 1;
    float MultishotDelay = 0;

    std::string HitParticleEffectPrefabName;
    std::string ChamberSound, InChamberLoop, ShootSound, HitSound; // ids
};

} // namespace game
