#pragma once

#include "beings/Being.h"
#include "beings/dragons/DragonIntent.h"
#include "board/objects/ObjectPart.h"

namespace game {

class MonsterDefinition;

// A dragon.
class Monster : public Being, public ObjectPart {
    COMPONENT(Monster, Being)

public:
    Monster() { m_idleTimer = Timer(RangeF(2.5f, 5.5f)); }

    static constexpr float k_userDirectedMoveSpeedMultiplier = 5;

    const MonsterDefinition* MonsterDef() const; // null while it has none
    bool IsAMonster() const override { return true; }
    bool IsSilhouette() const; // its art isn't there yet
    std::string FirstName;

    // --- All dragons of the level ---

    static inline std::vector<Monster*> Monsters; // on the board, in homes or on missions
    static int MaxActiveMonsters();               // so many may be out of their homes at once
    static int ActiveValidMonsterCount();         // without those whose art isn't there
    static int MonsterSlotsLeftBeforeCap() { return MaxActiveMonsters() - ActiveValidMonsterCount(); }
    static bool IsBoardOverActiveMonsterLimit() { return MonsterSlotsLeftBeforeCap() < 0; }
    static bool IsBoardAtOrOverActiveMonsterLimit() { return MonsterSlotsLeftBeforeCap() <= 0; }
    static bool CanExitOnToBoard() { return MonsterSlotsLeftBeforeCap() > 0; }
    static bool AllMonstersAlseep();
    static std::vector<Monster*> GetLowestEnergyDragons(int count); // of those outside whom nothing holds
    static std::vector<std::string> GetBestDragons();               // kinds of the three strongest
    static int GetTotalDragonsDiscovered();

    // Not in a home. Inside it doesn't show, and needs no art.
    bool IsActive() const { return m_active; }
    void SetActiveState(bool active);

    // --- Where it belongs ---

    std::string m_homeLevelID;    // the camp in which it first lived; "" while it knows none
    std::string m_currentLevelID; // where it is
    bool HasAHome() const { return !m_homeLevelID.empty(); }
    bool IsHome() const;
    bool AwayFromHome() const;

    // --- What it does. Each order ends what it did ---

    MonsterStateID MonsterState() const;
    bool InAHome() const; // or on its way there
    void InitiateAttackOn(DrawnObject& enemy);
    void InitiateHarvestOnReservedObject(DrawnObject& target, AutonomyLevelID autonomy);
    void InitiateBuildOnReservedObject(DrawnObject& site, AutonomyLevelID autonomy);
    void InitiateWorkOnObject(DrawnObject& target, AutonomyLevelID autonomy);
    void TravelOffGrid(); // to where nobody works
    void SetToOnDragonMission();
    void ReturnFromDragonMission();
    void TrySendToRelax(); // in a home with room for it
    void ExitedHome(bool setToWander, DrawnObject& home);

    void CarryAndDrop(DrawnObject& item) override;
    void JustDroppedCarryItem(DrawnObject& item, bool wasForcedByPlayerInteraction) override;
    float GetWanderSpeed() const override;
    float ApproachSpeed() const; // on the way to its work; faster when the player sent it

    // --- Work capacity: in camps each work costs some, and one that has none left goes to sleep ---

    int m_workCapacityLeft = 0, m_workCapacityInitial = 0;
    bool HasWorkCapacityAvailable() const; // always true elsewhere
    bool IsTired() const override { return !HasWorkCapacityAvailable(); }
    void TryUseAWorkCapacity();
    void RefreshWorkCapacity(int bonusEnergy);
    static int GetTotalWorkCapacity();
    static int GetTotalRemainingWorkCapacity();

    // --- How many may harvest at once ---

    static inline int s_baseNumConcurrentHarvesters = 0; // from the globals table
    static inline int s_earnedAdditionalConcurrentHarvesters = 0;
    static int CountNumInState(MonsterStateID state);

    // --- Orders of the player ---

    DragonIntent m_userCampIntent; // the last one
    void InitiatePlayerDirectedAttackOn(DrawnObject& target);
    void DroppedOnPotentialActionObject(DrawnObject& target) override { TryWorkFor(target, true); }
    // These look for dragons that are free, or that can leave what they do.
    static void TrySendAttackerToTarget(DrawnObject& target);
    static void TrySendAllAttackersToTarget(DrawnObject& target);
    static void TrySendDragonToInteractWithTarget_FromDoubleTap(DrawnObject& target);
    static void SendAllAvailableToWorkOn(DrawnObject& target);
    static Monster* FindAvailableDragon();

    // --- As a board object ---

    bool CanMergeMonster() const { return !AwayFromHome(); }
    bool TryClaimForMatch(DrawnObject& requester) override;
    bool IsMergeableFromDragonBookUI() const override;
    bool ShouldSaveToLevelFile() const override;
    void Select() override;
    void Deselect() override;
    std::string GetDescriptionForInfoBar() const override;
    void MainInitialization() override;
    void DestroyDrawnObject(DeathReasonID reason) override;
    void Dress() override;
    void OnDestroyed() override;
    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;

    // At the end of each stroke of its movement at work. Every second one shows at what it works on.
    void HarvestStrokeDone();
    void BuildStrokeDone();
    void BeginBuilding() { m_buildStrokes = 0; }

protected:
    void Think() override;

private:
    // Birth.
    void InitLevelIDs();
    void FindTemporaryHomeObject();
    void JustBorn();
    void TryShowGreeting();
    void TakeName();
    void TryAddExtraActionsOnBeingHatched();

    // Its own choice.
    void ChooseAnAutonomousAction();
    void PickFillerAction();
    bool TryFight();
    std::vector<DrawnObject*> GetPotentialEnemyTargets() const;
    bool CanAutonomouslyAttack(const DrawnObject& target) const;
    bool TryBuild();
    bool TryHarvest();
    bool TryFindHarvestTarget();
    bool TryHarvestOneOf(const std::vector<DrawnObject*>& objects);

    // Orders.
    bool UpdateDragTargetFeedback(DrawnObject* dropTarget) override;
    void TryWorkFor(DrawnObject& target, bool sayIfTooTired);
    bool TryObeyFor(DrawnObject& target);
    void PlayUserDirectedFeedback();

    bool m_active = false;
    int m_harvestStrokes = 0, m_buildStrokes = 0;
};

} // namespace game
