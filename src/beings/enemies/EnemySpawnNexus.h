#pragma once

#include "board/objects/ObjectPart.h"
#include "data/time/Timer.h"
#include "engine/object/Component.h"

#include <string>

namespace game {

// A cave from which a zomblin comes. It yawns for a moment, lets its zomblin out, and sinks into the ground.
class EnemySpawnNexus : public engine::Component, public ObjectPart {
    COMPONENT(EnemySpawnNexus, engine::Component)

public:
    void InitZomblinType_NoPositionChange(std::string enemyPrefabToSpawn) {
        m_enemyPrefabName = std::move(enemyPrefabToSpawn);
    }

    void Tick() override;
    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;

private:
    void SpawnEnemy();

    std::string m_enemyPrefabName; // of an icon: none
    bool m_spawned = false;
    Timer m_delay{2, 4}; // until it comes, then until the cave goes
};

} // namespace game
