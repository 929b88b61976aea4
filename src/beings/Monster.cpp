/*
 * Ties a dragon to its home level and to the list of owned dragons. Initialization settles where
 * it is and where it lives, then hands it to OwnedMonsterManager; destruction takes it out again.
 * The same home ID decides whether it can merge and which save it goes to. The stroke counters
 * time the effects of its work.
 */
#include "beings/Monster.h"

#include "beings/OwnedMonsterManager.h"
#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/Flasher.h"
#include "save/records/SaveData_DrawnObject.h"

namespace game {

REGISTER_COMPONENT(Monster)

void Monster::MainInitialization() {
    // May be called again at any time, as CarryAction does before it puts an item into an orb.
    if (IsInitialized()) return;
    DrawnObject::MainInitialization();
    const Level* level = Game::CurrentLevel();
    if (!level || !HasSavablePosition()) return;
    m_currentLevelID = level->ID;
    // A home is given once and then kept, so a visit to another camp doesn't change it. It must be
    // set before UpdateMonsterData, which goes by it.
    if (m_homeLevelID.empty() && Game::InAHomeArea()) m_homeLevelID = level->ID;
    OwnedMonsterManager::UpdateMonsterData(*this);
    OnObjectSpawn(this);
}

// The removal comes before the base call, while the GUID and the home can still be read. A dragon
// that is unsummoned keeps its record.
void Monster::DestroyDrawnObject(DeathReasonID reason) {
    // One that couldn't be restored stays theirs, for a version that can.
    if (IsInitialized() && reason != DeathReasonID::UnSummoned) OwnedMonsterManager::TryRemoveMonster(*this);
    DrawnObject::DestroyDrawnObject(reason);
}

bool Monster::AwayFromHome() const {
    const Level* level = Game::CurrentLevel();
    // Without a home it isn't away anywhere, and so it can merge.
    return level && !m_homeLevelID.empty() && m_homeLevelID != level->ID;
}
bool Monster::TryClaimForMatch(DrawnObject& requester) {
    return CanMergeMonster() && DrawnObject::TryClaimForMatch(requester);
}

bool Monster::ShouldSaveToLevelFile() const {
    // The opposite of MonsterBelongsInOwnedList as to the home: a dragon that should be saved goes
    // to exactly one of the two places.
    return ShouldSave() && m_homeLevelID.empty();
}

void Monster::SaveTo(SaveData_DrawnObject& saved) const {
    saved.m_monsterData = SaveData_Monster{
        .m_homeLevelID = m_homeLevelID, .m_currentLevelID = m_currentLevelID, .m_name = FirstName};
}
void Monster::RestoreFrom(const SaveData_DrawnObject& saved) {
    if (!saved.m_monsterData) return;
    m_homeLevelID = saved.m_monsterData->m_homeLevelID;
    m_currentLevelID = saved.m_monsterData->m_currentLevelID;
    FirstName = saved.m_monsterData->m_name;
}

bool Monster::SetToIdleIfInterruptible(bool) {
    PENDING("dragons do nothing that could be interrupted but harvest");
    if (m_actionTarget) m_actionTarget->ReleaseFromHarvestReservation(*this);
    m_actionTarget = nullptr;
    return true;
}

int Monster::MaxActiveMonsters() {
    return Game::CampAutonomyOn ? 15 : 3;
}
void Monster::TravelOffGrid() {
    PENDING("dragons don't fly off the board");
}
void Monster::TrySendToRelax() {
    PENDING("dragons don't rest in their homes");
}

void Monster::HarvestStrokeDone() {
    // Shows at strokes 1, 3, 5. The count goes on even without a target.
    if (m_harvestStrokes++ % 2 == 0 && m_actionTarget) m_actionTarget->ActivateHarvestVFX();
}

void Monster::BuildStrokeDone() {
    // Shows at strokes 2, 4, 6, since the old count is tested. BeginBuilding sets it back to 0, so
    // the first stroke after it shows nothing.
    if (m_buildStrokes++ % 2 == 0 || !m_actionTarget) return;
    m_actionTarget->ActivateBuildVFX();
    Flasher::NudgeHue(m_actionTarget->Root(), true);
}

void Monster::TrySendAttackerToTarget(DrawnObject&) {
    PENDING("dragons don't come to break what the player taps");
}
void Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(DrawnObject&) {
    PENDING("dragons don't come to what the player taps twice");
}
void Monster::InitiatePlayerDirectedAttackOn(DrawnObject&) {
    PENDING("dragons don't attack");
}

} // namespace game
