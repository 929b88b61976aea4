#include "board/behaviours/Component_Spawner.h"

#include "board/PlaceRules.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(Component_Spawner)

const SpawnBehaviorDefinition& Component_Spawner::SpawnDefinition() const {
    return *m_drawnObject->Definition->SpawnDefinition;
}

void Component_Spawner::BeginOnFirstFrame() {
    m_drawnObject = Get<DrawnObject>();
    m_untilNextSpawn = Timer(SpawnDefinition().SpawnPulseSecondsRange);
    TryAddProgressMeter();
}

void Component_Spawner::TryAddProgressMeter() {
    if (!SpawnDefinition().ShowProgressBar || !Game::InLevelOrHome() || m_drawnObject->GetProgressBar())
        return;
    m_progressMeter = m_drawnObject->AttachProgressBar("NGUI_InWorld_ProgressMeter_Emit", false, 0);
    if (m_progressMeter) m_progressMeter->ShrinkFromAfar();
}

void Component_Spawner::Tick() {
    if (Game::IsSimulationPaused() || !Game::InLevelOrHome() || !PlaceRules::Here().spawns) return;
    if (!SpawnDefinition().HasInfiniteSpawns() && m_drawnObject->m_spawnChargesLeft < 1) {
        if (m_progressMeter) m_progressMeter->DetachProgressBar();
        return SetEnabled(false);
    }
    if (!m_drawnObject->CanSpawnObjectsRightNow()) return;
    m_untilNextSpawn.Update(engine::Time::Delta());
    if (m_untilNextSpawn.Done()) TrySpawn();
    if (m_progressMeter) m_progressMeter->SetProgress(m_untilNextSpawn.PercentElapsed());
}

// What doesn't find room costs nothing, and waits for the next time.
void Component_Spawner::TrySpawn() {
    m_untilNextSpawn.Reset();
    const int count = SpawnDefinition().SpawnCountPerPulse.Random();
    for (int made = 0; made < count; ++made)
        if (!SpawnSomething()) return;
    if (count < 1) return;
    ObjectAnim::PlaySpawnedSomething(*m_drawnObject);
    if (!SpawnDefinition().HasInfiniteSpawns()) --m_drawnObject->m_spawnChargesLeft;
}

bool Component_Spawner::SpawnSomething() {
    const SpawnBehaviorDefinition& spawn = SpawnDefinition();
    LootTable* loot = spawn.SpawnNearby_LootTable();
    DrawnObject* item =
        loot ? loot->TryDropWithinRadius(*m_drawnObject, spawn.SpawnRadius, !spawn.SuppressSpawnSwoop,
                                         ItemSource::FromLoot(m_drawnObject->GetOriginalPrefabName()))
             : nullptr;
    if (!item) return false;
    const engine::Vec3 place = item->DrawnObjectPosition();
    if (spawn.SFX_SpawnItem.empty())
        AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, item->Owner(), place);
    else
        AudioManager::PlayByName(spawn.SFX_SpawnItem, item->Owner(), place);
    return true;
}

} // namespace game
