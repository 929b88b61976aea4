// How a dragon begins what it does. The doings themselves lie in beings/actions/.

#include "beings/actions/AttackAction.h"
#include "beings/actions/AwayAction.h"
#include "beings/actions/BuildAction.h"
#include "beings/actions/HarvestAction.h"
#include "beings/actions/WanderAction.h"
#include "beings/actions/WorkOnAction.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "game/Game.h"
#include "levels/LevelUtils.h"
#include "presentation/Flasher.h"

namespace game {

// Having no action counts as Idle, so that callers can compare states without a null check.
MonsterStateID Monster::MonsterState() const {
    const BeingAction* action = CurrentAction();
    return action ? action->MonsterState() : MonsterStateID::Idle;
}
bool Monster::InAHome() const {
    return MonsterState() == MonsterStateID::Sleep || MonsterState() == MonsterStateID::Relax;
}

void Monster::InitiateAttackOn(DrawnObject& enemy) {
    Start<AttackAction>(*this, enemy);
}

// The caller must have reserved the target, as TryHarvestOneOf does; nothing here checks it.
void Monster::InitiateHarvestOnReservedObject(DrawnObject& target, AutonomyLevelID autonomy) {
    Start<HarvestAction>(*this, target);
    AutonomyLevel = autonomy;
    // Only the player's orders are remembered. TryFindHarvestTarget reads them when the dragon
    // next chooses for itself, so its own choices must not overwrite them.
    if (autonomy == AutonomyLevelID::UserDirected) m_userCampIntent.Set(target, MonsterStateID::Harvest);
    LevelUtils::levelStats.OnHarvest(target.Definition->PrefabName,
                                     autonomy == AutonomyLevelID::UserDirected);
}
// Needs a site that TryReserveForBuild has granted to this dragon, as in TryBuild and
// JustDroppedCarryItem.
void Monster::InitiateBuildOnReservedObject(DrawnObject& site, AutonomyLevelID autonomy) {
    Start<BuildAction>(*this, site);
    AutonomyLevel = autonomy;
    if (autonomy == AutonomyLevelID::UserDirected) m_userCampIntent.Set(site, MonsterStateID::Build);
}
void Monster::InitiateWorkOnObject(DrawnObject& target, AutonomyLevelID autonomy) {
    Start<WorkOnAction>(*this, target);
    AutonomyLevel = autonomy;
    if (autonomy == AutonomyLevelID::UserDirected) m_userCampIntent.Set(target, MonsterStateID::WorkOn);
}

void Monster::TravelOffGrid() {
    Start<WanderAction>(*this, Board::Instance()->GetRandomOffGridPosition(1));
}
void Monster::SetToOnDragonMission() {
    SetToIdle(); // what it leaves may show it once more
    Start<AwayAction>(*this);
}
// Going idle ends the AwayAction that SetToOnDragonMission began, and with it the OnDragonMission
// state that blocks merging.
void Monster::ReturnFromDragonMission() {
    SetToIdle();
}
void Monster::TrySendToRelax() {
    MonsterHomeManager::TrySendToRelax(*this);
}
void Monster::ExitedHome(bool setToWander, DrawnObject& home) {
    m_beingHomeObject = &home;
    if (setToWander)
        SetToWander();
    else
        SetToIdle();
}

// --- Carrying ---

void Monster::CarryAndDrop(DrawnObject& item) {
    Being::CarryAndDrop(item);
    // Adding the new time minus the time left sets the timer to exactly the new time. With 4
    // seconds left and 1 drawn it adds -3, and the dragon chooses again after 1 second.
    m_idleTimer.AddTime(RangeF(0.5f, 1.5f).Random() - m_idleTimer.TimeLeft()); // it knows what it does
}

// Who harvested a building site builds it.
void Monster::JustDroppedCarryItem(DrawnObject& item, bool wasForcedByPlayerInteraction) {
    // The player's interruption is tested first, since TryReserveForBuild would otherwise hold a
    // site that nobody then builds.
    if (!wasForcedByPlayerInteraction && item.TryReserveForBuild(*this))
        InitiateBuildOnReservedObject(item, AutonomyLevelID::Autonomous);
}

// --- Speeds ---

float Monster::ApproachSpeed() const {
    // The factor lasts as long as AutonomyLevel stays UserDirected: a walk speed of 1.2 becomes 6.
    // The dragon must have a dragon's definition here.
    return MonsterDef()->WalkSpeed() *
           (AutonomyLevel == AutonomyLevelID::UserDirected ? k_userDirectedMoveSpeedMultiplier : 1);
}

// While the player keeps all dragons away they clear the land at once.
float Monster::GetWanderSpeed() const {
    constexpr float k_ultrafastSpeedMultiplier = 15;
    const bool leaves = MonsterState() == MonsterStateID::Wander && !Game::CampAutonomyOn &&
                        PlaceRules::Here().dragonsCanBePaused;
    return Being::GetWanderSpeed() * (leaves ? k_ultrafastSpeedMultiplier : 1);
}

// --- Work capacity ---

bool Monster::HasWorkCapacityAvailable() const {
    // Where no dragons live capacity doesn't count, so even a dragon with 0 left may work and
    // never counts as tired.
    return m_workCapacityLeft >= 1 || !PlaceRules::Here().dragonsLiveHere;
}
void Monster::TryUseAWorkCapacity() {
    // Stops at 0, so that an extra use leaves no debt for bonuses to pay off.
    if (PlaceRules::Here().dragonsLiveHere) m_workCapacityLeft = std::max(m_workCapacityLeft - 1, 0);
}
void Monster::RefreshWorkCapacity(int bonusEnergy) {
    const MonsterDefinition* kind = MonsterDef();
    // Both values get the bonus: a kind with 10 and a bonus of 3 starts at 13 of 13. Without a
    // kind only the bonus counts.
    m_workCapacityLeft = m_workCapacityInitial = (kind ? kind->WorkCapacity : 0) + bonusEnergy;
}

int Monster::GetTotalWorkCapacity() {
    int sum = 0;
    for (const Monster* dragon : Monsters) sum += dragon->m_workCapacityInitial;
    return sum;
}
int Monster::GetTotalRemainingWorkCapacity() {
    int sum = 0;
    for (const Monster* dragon : Monsters) sum += dragon->m_workCapacityLeft;
    return sum;
}

// --- Strokes ---

void Monster::HarvestStrokeDone() {
    // Counts before it looks for a target, so strokes 0, 2, 4 show the effect and the beat goes on
    // even without one. PlayHarvest doesn't reset the count, so a new harvest may begin on a
    // silent stroke.
    if (m_harvestStrokes++ % 2 == 0 && ActionTarget()) ActionTarget()->ActivateHarvestVFX();
}
void Monster::BuildStrokeDone() {
    // The other way round from harvesting: BeginBuilding sets the count to 0, the first stroke,
    // outward, shows nothing, and the second, back to the start, shows the effect. So it appears
    // as the dragon lands on the site.
    if (m_buildStrokes++ % 2 == 0 || !ActionTarget()) return;
    ActionTarget()->ActivateBuildVFX();
    Flasher::NudgeHue(ActionTarget()->Root(), true);
}

} // namespace game
