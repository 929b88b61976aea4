#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

class Cell;
class Component_BurstToTarget;
class DrawnObject;

// A board object that is life itself. It flies to dead land and heals it, or to a zomblin and hurts it; where
// there is neither, it becomes points.
class Component_LifeParticle : public engine::Component {
    COMPONENT(Component_LifeParticle, engine::Component)

public:
    // Makes particles that hold so much life together. What is too little for the smallest is lost.
    static void CreateFor(float life, engine::Vec2 place);

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    bool HasValidTarget() const;
    void ChooseNewTarget();
    void ChooseNewTarget_Enemy();
    void ChooseNewTarget_Tile();
    bool ReachedTarget() const;
    void HitTarget();
    void DropPoints();
    void KillSelf();

    engine::Ref<DrawnObject> m_drawnObject, m_targetEnemy; // one of the targets at most
    engine::Ref<Cell> m_targetTile;
    engine::Ref<Component_BurstToTarget> m_burst;
    bool m_die = false;
};

} // namespace game
