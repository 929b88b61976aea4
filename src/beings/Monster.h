#pragma once

#include "beings/AutonomyLevelID.h"
#include "board/objects/DrawnObject.h"

namespace game {

// A dragon.
class Monster : public DrawnObject {
    COMPONENT(Monster, DrawnObject)

public:
    static inline int s_baseNumConcurrentHarvesters = 0; // from the globals table

    AutonomyLevelID AutonomyLevel = AutonomyLevelID::Autonomous;
    engine::Ref<DrawnObject> m_actionTarget; // what it works on

    bool IsAMonster() const override { return true; }
    bool SetToIdleIfInterruptible(bool allowForceDropOfItem); // it leaves its work

    // Orders of the player. A dragon that is free, or can leave its work, goes there.
    static void TrySendAttackerToTarget(DrawnObject& target);
    static void TrySendDragonToInteractWithTarget_FromDoubleTap(DrawnObject& target);
    void InitiatePlayerDirectedAttackOn(DrawnObject& target);

    static int MaxActiveMonsters(); // so many may be out of their homes at once
    void TravelOffGrid();           // it flies off to where nobody works
    void TrySendToRelax();          // in a home with room for it

    // At the end of each stroke of its movement at work. Every second one shows at what it works on.
    void HarvestStrokeDone();
    void BuildStrokeDone();
    void BeginBuilding() { m_buildStrokes = 0; }

private:
    int m_harvestStrokes = 0, m_buildStrokes = 0;
};

} // namespace game
