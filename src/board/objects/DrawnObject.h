#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "board/grid/MetaCell.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/CategoryID.h"
#include "board/objects/kinds/ItemSource.h"
#include "data/time/Timer.h"
#include "engine/base/Enum.h"
#include "engine/base/News.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class Cell;
class Component_FilledWithDeath;
class Component_ObjectContainer;
class Component_ObjectLabel;
class Component_ProgressMeter;
class Lifetime;
class Looks;
class LootBundle;
class MatchObjectDefinition;
class Merging;
class Monster;
class Movement;
class ObjectMarks;
class Reservations;
enum class AutonomyLevelID : int;
enum class SoundBundleId : int;
enum class SoundClipId : int;
struct SaveData_DrawnObject;

ENUM(MatchStateID, int, Idle = 0, BeingCarried, SwoopingToCell, SwoopingToOffGridLocation,
     PostSwoopStillSelected, ReservedForMatch, ReservedForMatchRecheck, ReservedByEnemy, Matching, FlyingToUI,
     Dying, Death, Icon, Keyhole, DrawOnly)

ENUM(DeathReasonID, int, None = 0, LifeTimedOut, HarvestedAway, MasterMatched, SlaveMatched, ReachedTarget,
     Tapped, Replaced, SoldOrTrashed, PurposeFulfilled, UnSummoned, CheatUsed, Sold, NoHPLeft,
     MoveToInventory, Error, CloudIsleLockItem)

// An object on the board, or one that is drawn like it: an icon, a keyhole's silhouette. Dragons and zomblins
// derive from it.
//
// Three nodes carry it: the root stands on the board, its z is the drawing depth; under it "PosAnimTarget",
// which animations move about; and under that the object's own node with this component and its picture.
//
// It sleeps while nothing about it changes. Every change of its state wakes it.
class DrawnObject : public engine::Component, public DrawnObjectLists, public DrawnObjectCreation {
    COMPONENT(DrawnObject, engine::Component)

public:
    DrawnObject();
    ~DrawnObject() override;

    // --- Its beginning ---

    // Right after it was made: takes on the looks of its kind, where its template has none.
    virtual void Dress() {}
    // Its first frame does this, unless the creator did it before.
    virtual void MainInitialization();
    void InitAsDrawOnly();
    void InitAsKeyhole();

    // --- Icons: objects that the interface shows ---

    void DestroyDrawnObject_UI_Icon();
    IconOptionsDescription IconOptions;
    bool IsIcon = false;

    // --- Placeholders: objects that stand in for others until their art is there ---

    void SetAsPlaceholder(const std::string& prefabName, MatchObjectDefinition& placeholder,
                          MatchObjectDefinition* original);
    // Null, and it stays, when it can't be now.
    DrawnObject* TrySwapWithOriginal();
    bool IsPlaceholder = false;

    // --- Saving ---

    virtual SaveData_DrawnObject GetSaveDataObject() const;
    // Of those that belong in the level's save.
    static std::vector<SaveData_DrawnObject> GetSaveDataForAllDrawnObjects();
    static void ReserveGuid(std::uint64_t guid); // for an object that will be restored
    bool LoadedFromSave = false;
    bool DroppedFromInstanceLoot = false;

    // --- What it is ---

    MatchObjectDefinition* Definition = nullptr;         // a placeholder's while the real art is missing
    MatchObjectDefinition* OriginalDefinition = nullptr; // the real kind
    bool FitsCell = false;                               // drawn behind larger neighbours
    FIELDS(DrawnObject, FitsCell)

    std::uint64_t GUID() const { return m_guid; }
    const ItemSource& Source() const { return m_source; }
    void OverwriteSource(const ItemSource& source) { m_source = source; }
    std::string GetOriginalPrefabName() const;
    std::string ToString() const;
    bool HasCategory(CategoryID category) const;
    virtual bool IsAMonster() const { return false; }
    virtual bool IsAnEnemy() const { return false; }
    bool IsABeing() const { return IsAMonster() || IsAnEnemy(); }
    bool IsInitialized() const { return m_initialized; }
    bool RequiresCellPlacement() const;
    float Strength() const;
    void SetStrength(float strength); // only for kinds whose objects have their own
    int SellValue() const;
    void TrySell(bool disableConfirm, bool ignoreSellable); // asks first where the kind wants it
    void Event_TrySellConfirmed();

    // --- Its state ---

    MatchStateID State() const { return m_matchState; }
    void SetMatchState(MatchStateID state);
    virtual void WakeUp(bool stayAwakeOnIdle = false);
    virtual void Sleep();
    bool IsDying() const {
        return m_matchState == MatchStateID::Dying || m_matchState == MatchStateID::Death;
    }
    bool IsFlyingToUI() const { return m_matchState == MatchStateID::FlyingToUI; }
    bool Dead() const { return bool(DeathComponent); } // coated with dead land
    bool Verify() const;                               // it still exists

    bool IsInASelectableState() const;
    bool IsInADraggableState() const;
    bool InTappableState() const;
    bool IsInASellableState(bool ignoreSellable = false) const;
    bool IsInAKillableState() const;
    bool BeingIsAttackable() const;
    bool CanSpawnObjectsRightNow() const;
    bool ShouldCheckForSpriteFlip() const; // it looks to where it moves
    bool AvailableForGeneralUse() const;
    bool HasSavablePosition() const;
    virtual bool ShouldSave() const;
    virtual bool ShouldSaveToLevelFile() const { return ShouldSave(); } // the player's dragons have their own
    virtual bool CanBringHome() const;

    static void WakeWinObjects(); // the level is won

    // --- Where it is ---

    engine::Object* Root() const { return m_root; }
    engine::Object* LocalPositionAnimTarget() const { return m_localPositionAnimTarget; }
    float X() const;
    float Y() const;
    float Z() const;
    engine::Vec2 Position2D() const { return {X(), Y()}; }
    engine::Vec2 DrawnObjectPosition2D() const; // with its animation
    engine::Vec3 DrawnObjectPosition() const { return engine::Vec3(DrawnObjectPosition2D(), Z()); }
    engine::Bounds DrawnBounds() const;
    engine::Vec3 DrawnCenter() const { return DrawnBounds().Center(); }

    void SetRootPosition(engine::Vec2 position); // keeps the depth
    void SetRootPosition(float x, float y) { SetRootPosition({x, y}); }
    void MoveRootPosition(engine::Vec2 way);
    void MoveRootTowardAtSpeed(engine::Vec2 destination, float speed);
    void MoveRootToward_WithRubberBand(engine::Vec2 destination, float shareOfWayPerFrame, float maxSpeed);
    void MoveOffGridObjInBoundsIfNeeded();
    float GetProperZDepth() const;
    void UpdateZ(bool forceUpdate);
    bool ForceUpdateZ = false;
    bool Intersects(const DrawnObject& target) const; // as drawn

    // The pose to which animations return.
    bool AtOriginalLocalTransform() const;
    void RestoreLocalPositionScaleRotation();
    void RestoreLocalRotation();
    engine::Vec3 RestingRotation() const;
    engine::Vec3 OriginalPosition() const;
    void ScaleRestingScale(float factor);
    engine::Vec3 RestingScale() const;

    MetaCell m_metaCell, m_targetMetaCell; // the cells that it takes, and those that it heads for
    void OccupyMetaCell(const MetaCell& newMetaCell, bool useOverlappingSlot = false);
    void VacateMetaCell();

    // --- The finger ---

    virtual void Select();
    virtual void Deselect(); // it settles where it is, or where it may stay
    virtual void Tapped();
    void ConfirmedTap(); // after the player said yes, where a kind asks first
    virtual void DoubleTapped();
    void TapPaymentConfirmed(); // gems open a locked one
    virtual std::string GetDescriptionForInfoBar() const;
    bool Selected() const { return m_selected; }

    bool Dragging_CanBeMovedMOM(bool inBoard) const;
    void OnDrag(engine::Vec2 delta); // each frame in which the finger moved it
    void PlayerDroppedFromDrag();
    void ToggleDragEnabled(bool enabled);
    bool m_cloudIsleTarget = false;
    void OnCloudIsleTargetConsumed();

    // What it is dropped on, for dragons that can do something with that.
    DrawnObject* GetDropTarget() const;
    static void ShowDropTargetHighlight(DrawnObject& dropTarget, const std::string& infoText);
    static void HideDropTargetHighlightAndInfo();

    // The glow around a selected object and around those that it would merge with.
    void HighlightGreen();
    void RemoveHighlight();

    // --- Going somewhere ---

    // While the player drags it, or taps a place for it: takes the cells if they are free or a merge awaits
    // it there. Else it shows what would be pushed away, or what is in the way.
    void UpdateDragOrClickTargetCell(const MetaCell& newTargetCell, bool createGreenArrowFeedback = false);
    void TrySwitchToSwooping();
    void SwoopToCell_ForceComplete(); // it lands
    void SwoopOffGridTo(float x, float y, bool showGreenArrow, bool userDirected);
    void SwoopToFreeMetaCell(); // from where it is
    // Into the wallet or another piece of the interface. There the callback runs, and the object ends.
    void TryFlyToUIAtScreenLocation(engine::Object* uiTarget, std::function<void()> hitUICallback = {});
    bool TrySwapObjectWith_OrMatchOverlap(DrawnObject& other);
    void RemoveGreenArrow();
    bool m_userDirectedOnGridSwoop = false;

    // --- Merging ---

    bool IsValidInputCategoryMatch(const DrawnObject& occupant) const; // of this one's recipe
    virtual bool TryClaimForMatch(DrawnObject& requester);
    // Looks for objects with which it would merge where it is going, reserves them and shows them.
    void CheckForMatchPartners();
    void CheckForMatchPartners_OffGrid();
    bool EnoughMatchPartners();
    bool HasMatchPartners() const;
    bool TryActivateMatch();                                      // merges with those that were found
    bool TryMergeWith(const std::vector<DrawnObject*>& partners); // two at least, of its kind, from anywhere
    void ClearMatchPartners();
    bool IsMatchLeader() const;
    virtual bool IsMergeableFromDragonBookUI() const;
    static bool IsTypeMergeableFromDragonBook(const MatchObjectDefinition& definition);
    static int CountMergesForDragonBookPIP(); // kinds that the dragon book could merge now
    // With what is on the board; -1 for what merges can't make. Explains itself when asked to; `recurse`: as
    // a part of the way to something else.
    static int GetNumMergesRequiredToObtain(const std::string& prefabName, int amount, bool includeDead,
                                            const std::function<void(const std::string&)>& explain = {},
                                            bool recurse = false);
    void PlayMatchCreatedSound() const;
    void CreateMatchParticlesFor() const;

    bool CreatedByMatch = false, MasterCreatedByMatch = false, WasTheMasterMatchOutput = false;
    bool IsLeftoverFromMatch = false;
    int ChainReactionDepth = 0;                 // 1 is the first merge of a chain
    std::uint64_t MatchChainOriginatorGuid = 0; // who started the chain

    // --- Taps, time and use ---

    int m_tapsLeft = 0, m_startingTaps = 0;
    bool HasTapsAvailable() const;
    bool m_onTapCostPaid = false;
    bool HasBeenTapped = false;     // and gave something
    int LootLeftToDrop = 0;         // of that tap
    LootBundle& CustomLootBundle(); // what this one carries; empty at first
    LootOrbSource m_lootOrbSource = LootOrbSource::Unknown;
    SoundClipId OnTapAudioOverride{}; // unless undefined, in place of its kind's sound
    bool WasUnlockedWithGems() const;
    bool OnTapRequiresPayment() const;
    void TriggerTapBehavior();
    void TryReplenishTap();
    void RefreshShrinkScaleFromTapOrHarvest();
    bool HasActiveTimers() const;
    int m_harvestChargesLeft = 0, m_startingHarvestCharges = -1;
    int m_spawnChargesLeft = 0; // how often it still makes others around itself
    std::optional<Timer> m_deathTimer, m_autoTapTimer, m_tapRechargeTimer, m_harvestTimeoutTimer;

    // --- Dragons and zomblins ---

    // Any number may use it. The others' reservations include this one.
    bool TryReserveForGeneralUse(DrawnObject& reserver);
    void ReleaseFromUse(const DrawnObject& user);
    bool HasUsers() const;
    bool HasActionsAvailable(AutonomyLevelID autonomy) const;
    bool NeedsBuilding() const; // parts of it offer work
    bool Build_IsAvailable() const;
    bool TryReserveForBuild(DrawnObject& reserver);

    bool Harvest_IsAvailable(AutonomyLevelID autonomy) const;
    bool HarvestSlotsAvailable(AutonomyLevelID autonomy) const;
    bool TryReserveForHarvest(Monster& reserver, AutonomyLevelID autonomy);
    void ReleaseFromHarvestReservation(const Monster& harvester);
    DrawnObject* Harvest(); // one charge: gives what the harvester carries away, or null
    void ActivateHarvestVFX() const;
    void ActivateBuildVFX() const;

    bool EnemeyCanTargetForUse() const { return AvailableForGeneralUse(); }
    bool TryClaimForEnemyAction(); // nobody else can use it then
    void UnclaimByEnemy();
    bool InRangeToAttack(const DrawnObject& target) const;

    void YouAreBeingCarried(const DrawnObject& carrier);
    void BeDroppedFromCarry(const MetaCell& target);
    void YouAreGoingToBeDroppedIntoLootOrbFromCarry();

    // --- Hit points ---

    float HP = 0;
    bool Killed = false;
    bool DoDamage(float damage); // true when that was its end
    bool UpdateHP(float delta);
    virtual void DieFromNoHP(); // it breaks into its loot

    // One bar at a time: the one that is there already stays.
    Component_ProgressMeter* AttachProgressBar(const std::string& barPrefabName, bool searchForLabelToUpdate,
                                               float verticalOffset);
    void DetachProgressBar();
    Component_ProgressMeter* GetProgressBar() const;

    // --- Dead land under it ---

    engine::Ref<Component_FilledWithDeath> DeathComponent;
    engine::News<DrawnObject*, Component_FilledWithDeath*> OnDeathComponentAdded{
        "dead land covers an object"};
    engine::News<DrawnObject*> OnDeathComponentRemoved{"an object is free of dead land"};
    void TryAddDeathComponents();
    void TryRemoveDeathComponents();
    bool OnAnyDeadCell() const; // false off the grid
    void NeighborCellJustRevived(Cell& cell);
    bool MakeImmuneToDeathOnCreation = false;
    bool WasDeadWhenSaved = false;

    // --- The end ---

    // Shrinks for so long, then dies. False, and nothing changes, in states that forbid it.
    bool TrySetToSetToDying(DeathReasonID reason, bool instakillOverride = false,
                            float timeToShrinkAndDie = 0.5f);
    virtual void DestroyDrawnObject(DeathReasonID reason); // the one way off the board
    void DestroyDrawnObject_Immediate(DeathReasonID reason);
    void DestroyComponent(); // leaves the board, while its picture stays as plain scenery
    // Null, and nothing changes, when the new kind is larger.
    DrawnObject* DestroyAndReplaceWith(MatchObjectDefinition& kind, bool wasConstructed,
                                       const ItemSource& source, bool playSound);
    DeathReasonID DeathReason() const { return m_deathReason; }

    // --- Decoration ---

    void SetLabel(const std::string& termOrText); // empty takes it away
    Component_ObjectLabel* ObjectLabel() const;
    engine::Ref<Component_ObjectContainer> ObjContainer; // if its template has one
    void TryAddLock();
    void TryRemoveLock(bool playUnlockVFXandAudio);
    void TryAddTapArrow(bool showEvenIfItemTypeHadArrowBefore);
    bool TryAddDoubleTapArrow();
    void TryRemoveTapArrow();
    bool HasTapArrow() const;

    bool ShouldCountDragonPower() const;

    bool CreatedDuringFreshMapLoad = false;
    bool CreatedFromInventory = false;
    bool ForceSatisfyGoalOnCreate = false;

    void SetUpOnCreate() override;
    void BeginOnFirstFrame() override { MainInitialization(); }
    void Tick() override;
    void AfterTick() override;
    void OnDestroyed() override;

private:
    friend class DrawnObjectCreation;
    friend class Lifetime;
    friend class Merging;
    friend class Movement;

    // Its parts, each behind its own door. What only they need stands there: this file is included
    // everywhere.
    const std::unique_ptr<Lifetime> m_life;
    const std::unique_ptr<Looks> m_looks;
    const std::unique_ptr<Merging> m_merging;
    const std::unique_ptr<Movement> m_movement;
    const std::unique_ptr<Reservations> m_reservations;
    const std::unique_ptr<ObjectMarks> m_marks;

    SaveData_DrawnObject SaveAndRemoveNew();
    void InitFromSaveData(const SaveData_DrawnObject& saved);

    // Dropped on something.
    virtual bool UpdateDragTargetFeedback(DrawnObject*) { return false; } // whether it showed something
    virtual void DroppedOnPotentialActionObject(DrawnObject&) {}
    void CheckForDropOnMonsterActionTarget();
    void StopBeingDropTarget();

    std::uint64_t m_guid = 0; // 0: none yet
    ItemSource m_source;
    MatchStateID m_matchState = MatchStateID::Idle;
    DeathReasonID m_deathReason = DeathReasonID::None;
    bool m_initialized = false;
    bool m_selected = false;
    engine::Ref<engine::Object> m_root, m_localPositionAnimTarget;
    std::unique_ptr<LootBundle> m_customLootBundle;
};

} // namespace game
