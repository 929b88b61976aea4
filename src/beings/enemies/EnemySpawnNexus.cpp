/*
 * Runs a cave through its short life: it waits, lets out one zomblin, waits a second and sinks.
 * The table's call for a new cave names the zomblin through InitZomblinType_NoPositionChange, and
 * until then Tick does nothing. One timer serves both waits, and m_spawned tells which of them has
 * run out.
 */
#include "beings/enemies/EnemySpawnNexus.h"

#include "beings/enemies/Enemy.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(EnemySpawnNexus)

// What the table calls for each kind of cave.
static bool LetsOut(const std::string& cave, const std::string& zomblin) {
    return CustomCalls::OnObject("Created_EnemyNexus_" + cave, [zomblin](DrawnObject* object) {
        if (auto* nexus = object->Get<EnemySpawnNexus>()) nexus->InitZomblinType_NoPositionChange(zomblin);
    });
}
// The array is there so that the calls are registered when the program starts, before a cave is
// created.
static const bool s_caves[] = {
    LetsOut("Zomblin1", "Zomblin_1_Root"), LetsOut("Zomblin2", "Zomblin_2_Root"),
    LetsOut("Zomblin3", "Zomblin_3_Root"), LetsOut("Zomblin4", "Zomblin_4_Root"),
    LetsOut("Zomblin5", "Zomblin_5_Root"), LetsOut("ZomblinCow", "Zomblin_Cow_Root")};

void EnemySpawnNexus::Tick() {
    auto* cave = Get<DrawnObject>();
    if (m_enemyPrefabName.empty() || Game::IsSimulationPaused() || cave->IsDying()) return;
    m_delay.Update(engine::Time::Delta());
    if (m_delay.Going()) return;
    if (m_spawned) {
        constexpr float k_sinks = 0.6f;
        // The shrinking takes as long as the dying and starts only if the cave could be set to
        // dying. From then on IsDying stops Tick above.
        if (cave->TrySetToSetToDying(DeathReasonID::PurposeFulfilled, false, k_sinks))
            engine::Tween::ScaleTo(cave->Root(), engine::Vec2{0.7f, 0}, k_sinks).With(engine::Ease::InQuad);
        return;
    }
    SpawnEnemy();
    // Set whether or not a zomblin could be made, so the cave tries just once and then goes.
    m_spawned = true;
    m_delay.Set(1);
}

void EnemySpawnNexus::SpawnEnemy() {
    constexpr float k_chanceOfLaugh = 0.25f;
    DrawnObject* made = DrawnObject::Create(m_enemyPrefabName, ItemSource::Untracked);
    auto* zomblin = made ? made->As<Enemy>() : nullptr;
    if (!zomblin) return;
    engine::Object* place = Get<DrawnObject>()->Root();
    // The zomblin is put at the cave before SpawnInit, so it starts its life in the right place.
    zomblin->Root()->SetPosition(place->Position());
    zomblin->SpawnInit();
    AudioManager::PlayAt(SoundBundleId::SFX_Bundle_EnemyAppear, SoundBundleMode::BasedOnItemLevel, place,
                         place->Position(), zomblin->Definition->ItemLevel);
    if (Globals::Chance(k_chanceOfLaugh))
        AudioManager::PlayAt(SoundBundleId::SFX_Bundle_EnemyLaugh, SoundBundleMode::Random, place,
                             place->Position());
    ObjectAnim::PlayNewEnemyAppear(*zomblin);
}

void EnemySpawnNexus::SaveTo(SaveData_DrawnObject& saved) const {
    saved.m_enemyNexus = {m_enemyPrefabName, m_spawned};
}
// The name is not taken back, only whether the zomblin is out. A cave saved after that sends no
// second one, and its delay starts anew at 2 to 4 seconds.
void EnemySpawnNexus::RestoreFrom(const SaveData_DrawnObject& saved) {
    m_spawned = saved.m_enemyNexus && saved.m_enemyNexus->m_spawned;
}

} // namespace game
