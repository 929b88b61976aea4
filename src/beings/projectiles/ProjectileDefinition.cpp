/*
 * Reads the projectile table into a list and finds its entries by id. Loading fills the list anew,
 * and TryGetDef hands out pointers into it, so a pointer taken before a load must not be used
 * after it.
 */
#include "beings/projectiles/ProjectileDefinition.h"

#include "data/ExcelTextDataObject.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

ENUM(Data_Projectiles, int, Projectile_ID, Prefab, Move_Speed, Reload_Seconds, Seconds_to_Fire,
     Seconds_to_Fire_Deviation, Bullets_per_Shot, Multishot_Delay, Damage_per_Hit, Hit_Effect_Prefab,
     SFX___Chamber, SFX___Loop, SFX___Shoot, SFX___Hit)

using ShotColumn = Data_Projectiles;

static ProjectileDefinition ReadProjectile(const ExcelRowData& row) {
    // The table gives a middle and a deviation: 2 and 0.5 become the range from 1.5 to 2.5.
    const float toFire = row[ShotColumn::Seconds_to_Fire].Float();
    const float deviation = row[ShotColumn::Seconds_to_Fire_Deviation].Float();
    // The fields must be named in the order in which the struct declares them. Zero or fewer
    // bullets become one, so a launcher has at least one to fire.
    return {.ID = row[ShotColumn::Projectile_ID].String(),
            .PrefabName = row[ShotColumn::Prefab].String(),
            .MoveSpeed = row[ShotColumn::Move_Speed].Float(),
            .DamagePerHit = row[ShotColumn::Damage_per_Hit].Float(),
            .SecondsToFire = {toFire - deviation, toFire + deviation},
            .SecondsToReload = row[ShotColumn::Reload_Seconds].Float(),
            .BulletsPerShot = std::max(row[ShotColumn::Bullets_per_Shot].Int32(), 1),
            .MultishotDelay = row[ShotColumn::Multishot_Delay].Float(),
            .HitParticleEffectPrefabName = row[ShotColumn::Hit_Effect_Prefab].String(),
            .ChamberSound = row[ShotColumn::SFX___Chamber].String(),
            .InChamberLoop = row[ShotColumn::SFX___Loop].String(),
            .ShootSound = row[ShotColumn::SFX___Shoot].String(),
            .HitSound = row[ShotColumn::SFX___Hit].String()};
}

static std::vector<ProjectileDefinition> s_projectiles;

void ProjectileDefinition::LoadProjectileDefinitions() {
    // Cleared first, so that loading twice doubles nothing. If the table isn't found, the list
    // stays empty.
    s_projectiles.clear();
    if (const auto* table = ExcelTextDataObject::Find<ShotColumn>())
        for (const ExcelRowData& row : table->Rows)
            if (row.HasValue(ShotColumn::Projectile_ID)) s_projectiles.push_back(ReadProjectile(row));
}

const ProjectileDefinition* ProjectileDefinition::TryGetDef(const std::string& id) {
    // An empty id is no error: it belongs to a being that throws nothing, so it isn't reported.
    if (id.empty()) return nullptr;
    // If an id stands in several rows, the first one counts.
    const auto found = std::ranges::find(s_projectiles, id, &ProjectileDefinition::ID);
    if (found != s_projectiles.end()) return &*found;
    GuiManager::ErrorMessage("There is no projectile with the id " + id);
    return nullptr;
}

} // namespace game
