#pragma once

#include "beings/AutonomyLevelID.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/SavedWithObject.h"

namespace game {

// A dragon.
class Monster : public DrawnObject, public SavedWithObject {
    COMPONENT(Monster, DrawnObject)

public:
    static inline int s_baseNumConcurrentHarvesters = 0; // from the globals table

    AutonomyLevelID AutonomyLevel = AutonomyLevelID::Autonomous;
    engine::Ref<DrawnObject> m_actionTarget; // what it works on

    std::string FirstName;
    std::string m_homeLevelID;    // the camp in which it first lived; "" while it knows none
    std::string m_currentLevelID; // where it is

    bool IsAMonster() const override { return true; }
    bool AwayFromHome() const;
    bool CanMergeMonster() const { return !AwayFromHome(); }
    bool TryClaimForMatch(DrawnObject& requester) override;
    bool IsMergeableFromDragonBookUI() const override;
    bool ShouldSaveToLevelFile() const override;
    void MainInitialization() override;
    void DestroyDrawnObject(DeathReasonID reason) override;
    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;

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
