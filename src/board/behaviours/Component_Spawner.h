#pragma once

#include "data/time/Timer.h"
#include "engine/object/Component.h"

namespace game {

class Component_ProgressMeter;
class DrawnObject;
class SpawnBehaviorDefinition;

// On a board object: gives loot from time to time without being tapped, for ever or so many times.
class Component_Spawner : public engine::Component {
    COMPONENT(Component_Spawner, engine::Component)

public:
    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    const SpawnBehaviorDefinition& SpawnDefinition() const;
    void TryAddProgressMeter();
    void TrySpawn();
    bool SpawnSomething();

    engine::Ref<DrawnObject> m_drawnObject;
    engine::Ref<Component_ProgressMeter> m_progressMeter;
    Timer m_untilNextSpawn;
};

} // namespace game
