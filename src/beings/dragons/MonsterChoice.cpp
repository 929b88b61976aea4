// What a dragon does when nobody tells it to.

#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "game/Game.h"
#include "presentation/FloatingText.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

using enum AutonomyLevelID;

void Monster::Think() {
    if (!DebugSwitches::Cheat_AllAutonomyOn) return;
    m_idleTimer.Update(engine::Time::Delta());
    // While the player has it selected the dragon makes no choice, even when its time is up.
    if (m_idleTimer.Done() && !Selected()) ChooseAnAutonomousAction();
}

// The first that it can: fight, rest, build, harvest, or go for a walk.
void Monster::ChooseAnAutonomousAction() {
    // The order is the priority, as || stops at the first success: a dragon with an enemy in reach
    // fights before it rests, however tired it is.
    const bool acted =
        TryFight() || (PlaceRules::Here().dragonsLiveHere && MonsterHomeManager::TrySendToRest(*this));
    // With camp autonomy off, where dragons can be paused, it still fights and rests but starts no
    // work and no walk.
    const bool staysOut = !Game::CampAutonomyOn && PlaceRules::Here().dragonsCanBePaused;
    if (acted || staysOut) return;
    // A tired dragon skips both kinds of work. For others harvesting is tried only after building
    // has failed.
    if (IsTired() || (!TryBuild() && !TryHarvest())) PickFillerAction();
}

void Monster::PickFillerAction() {
    constexpr float k_wanderChanceIfOverDeadTiles = 0.2f;
    // Over dead tiles it stays put 4 times in 5; elsewhere it always goes for a walk.
    if (IsOverDeadTile() && !Globals::Chance(k_wanderChanceIfOverDeadTiles))
        SetToIdle();
    else
        SetToWander();
}

// --- Fighting ---

bool Monster::CanAutonomouslyAttack(const DrawnObject& target) const {
    // Enemies and breakables have different tests for being free to attack, but both must be alive
    // and in range.
    return (target.IsAnEnemy() ? target.BeingIsAttackable() : target.AvailableForGeneralUse()) &&
           !target.Killed && InRangeToAttack(target);
}

// Zomblins come before what can be broken.
std::vector<DrawnObject*> Monster::GetPotentialEnemyTargets() const {
    std::vector<DrawnObject*> targets;
    // The second list is read only if the first gave nothing. One zomblin in range and four
    // breakables yield just the zomblin, even if a breakable is nearer.
    for (const auto* list : {&ObjectsOfCategory(CategoryID::Zomblins), &LivingDragonBreakables()})
        if (targets.empty())
            std::ranges::copy_if(*list, std::back_inserter(targets), [this](const DrawnObject* target) {
                return CanAutonomouslyAttack(*target);
            });
    return targets;
}

bool Monster::TryFight() {
    const std::vector<DrawnObject*> targets = GetPotentialEnemyTargets();
    // Must come before the search for the nearest, since min_element of an empty list returns its
    // end, which can't be dereferenced.
    if (targets.empty()) return false;
    InitiateAttackOn(**std::ranges::min_element(targets, {}, [this](const DrawnObject* target) {
        return Distance(target->Position2D(), Position2D());
    }));
    return true;
}

// --- Building ---

bool Monster::TryBuild() {
    constexpr float k_buildChanceForNonBuilder = 0.3f;
    if (Buildables().empty()) return false;
    // Builders always want to; others roll anew at each choice and agree about 3 times in 10.
    const bool wants =
        MonsterDef()->MonsterType == MonsterTypeID::Builder || Globals::Chance(k_buildChanceForNonBuilder);
    if (!wants) return false;
    // Going through a shuffled copy spreads the dragons over the sites and lets the list itself
    // change meanwhile. The first site that can be reserved is taken, and no further one is
    // touched.
    for (DrawnObject* site : Globals::RandomizedListCopy(Buildables()))
        if (site->TryReserveForBuild(*this)) {
            InitiateBuildOnReservedObject(*site, Autonomous);
            return true;
        }
    return false;
}

// --- Harvesting ---

int Monster::CountNumInState(MonsterStateID state) {
    return int(std::ranges::count(Monsters, state, &Monster::MonsterState));
}

static int NumHarvesters() {
    // One that still carries its harvest counts too, so its slot isn't free until it has dropped
    // the item.
    return Monster::CountNumInState(MonsterStateID::Harvest) +
           Monster::CountNumInState(MonsterStateID::DropItem);
}

bool Monster::TryHarvest() {
    if (!MonsterDef()->Harvests || Harvestables().empty()) return false;
    // The first two dragons of a camp take turns.
    const bool takeTurns = PlaceRules::Here().dragonsLiveHere && TotalDragonPower() == 2;
    // With a base of 2 and 1 earned, three may harvest at once and a fourth gets false here.
    const int allowed =
        takeTurns ? 1 : s_baseNumConcurrentHarvesters + s_earnedAdditionalConcurrentHarvesters;
    if (NumHarvesters() >= allowed) return false;
    // Tested after the limit, so that only a dragon that would otherwise harvest complains about
    // space. The message comes at most once in 300 seconds, but the refusal comes each time.
    if (!Board::Instance()->BoardTooFullForBeingToHarvest()) return TryFindHarvestTarget();
    constexpr double k_secondsBetweenWords = 300; // all of them want to
    FloatingText::CreateInfoTextOnceIn(k_secondsBetweenWords,
                                       Localization::Translate("Script/Info_NeedMoreSpace"),
                                       InfoTextColorID::Red, *this);
    return false;
}

// It goes on with what the player last sent it to.
bool Monster::TryFindHarvestTarget() {
    // First the very object the player chose, if it still exists, then others of its kind in
    // random order, and only then anything that can be harvested.
    if (m_userCampIntent.ItemsAvailableForIntent(MonsterStateID::Harvest)) {
        if (m_userCampIntent.Target && TryHarvestOneOf({m_userCampIntent.Target.Get()})) return true;
        if (TryHarvestOneOf(Globals::RandomizedListCopy(ObjectsOfKind(*m_userCampIntent.TargetDef))))
            return true;
    }
    return TryHarvestOneOf(Globals::RandomizedListCopy(Harvestables()));
}

bool Monster::TryHarvestOneOf(const std::vector<DrawnObject*>& objects) {
    // Takes the objects in the order given, so the caller sets the preference. Reserving comes
    // before starting, as InitiateHarvestOnReservedObject relies on it.
    for (DrawnObject* object : objects)
        if (object->TryReserveForHarvest(*this, Autonomous)) {
            InitiateHarvestOnReservedObject(*object, Autonomous);
            return true;
        }
    return false;
}

} // namespace game
