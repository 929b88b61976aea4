#pragma once

#include "data/loot/LootTable.h"
#include "data/time/Timer.h"
#include "engine/object/Component.h"

namespace game {

struct WindLootData;

// Gifts that the wind carries over a level, in waves. They drift by until the player catches them.
class WindLoot {
public:
    explicit WindLoot(const WindLootData& data);

    void Update();                // each frame of play
    void AllCampMonstersAsleep(); // so that the player has something to do, the next wave comes soon

private:
    void BeginWave();
    void SpawnAWindLootItem();

    LootTableRef m_loot;
    RangeF m_speed;
    RangeI m_countPerWave;
    Timer m_untilNextItem, m_untilNextWave;
    int m_spawnsLeftThisWave = 0; // 0: the wind rests
};

// On one of those gifts. It hangs on a dandelion until somebody takes it.
class Component_WindCarried : public engine::Component {
    COMPONENT(Component_WindCarried, engine::Component)

public:
    void Init(float speed); // it begins beyond the left edge of the screen
    void Tick() override;
    void OnDestroyed() override;
    bool IsThePlayers() const { return m_wasHeld; }

private:
    bool IsCaught();
    void ExplainOnceInSight();

    float m_speed = 0, m_rested = 0;
    bool m_wasHeld = false, m_wasInSight = false;
    engine::Ref<engine::Object> m_dandelion;
};

} // namespace game
