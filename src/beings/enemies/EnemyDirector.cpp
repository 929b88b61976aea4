/*
 * Sends zomblins onto the board in two independent streams, normal bursts and waves, each with its
 * own state, timers and counters. TrySetup adds the director to the board's owner, Begin turns the
 * scenario's shares of the level's time into seconds, and saved progress is laid over that. Tick
 * then drives both streams, which meet in TrySpawnAnEnemy, where the burrows left decide by chance
 * whether a zomblin comes. SpawnAnEnemy makes a cave, not the zomblin itself; EnemySpawnNexus lets
 * that out later. Forced spawns go straight to SpawnAnEnemy and change no counters.
 */
#include "beings/enemies/EnemyDirector.h"

#include "beings/enemies/Enemy.h"
#include "beings/enemies/EnemyScenarioDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DEBUG.h"
#include "config/switches/DebugCommand.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/records/board/SaveData_EnemyDirector.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(EnemyDirector)

using enum EnemyDirectorSpawnStateID;
using enum OnslaughtStateID;
using engine::Time::Delta;

// The order matters: Begin needs m_scenario, and InitFromSaveData comes last because it overwrites
// what Begin has set, while a timer missing from the save keeps the value from Begin. The board
// must exist by now. Without a scenario no director is added.
void EnemyDirector::TrySetup(const LevelData& level, const std::optional<SaveData_EnemyDirector>& saved) {
    const EnemyScenarioDefinition* scenario = EnemyScenarioDefinition::Find(level.EnemyScenarioID);
    if (!scenario) return;
    auto* director = Board::Instance()->Owner()->Add<EnemyDirector>();
    director->m_scenario = scenario;
    director->Begin(level.TimeTarget_Good);
    if (saved) director->InitFromSaveData(*saved);
}

void EnemyDirector::Begin(float goodTime) {
    const EnemyScenarioDefinition& scenario = *m_scenario;
    const float perBurst = scenario.SpawnAtOnceRange.Midpoint();
    // The span of time for spawning is shared out among the expected number of bursts. With a good
    // time of 600 seconds, shares from 0.1 to 0.9, 20 zomblins and bursts of 1 to 3, there are 20
    // / 2 = 10 bursts in 480 seconds, so one every 48 seconds. The check keeps both divisors above
    // zero; a scenario that fails it has no normal spawns, but may still have waves.
    if (scenario.TotalEnemiesAllowed > 0 && perBurst > 0)
        m_spawnTimer.Set(goodTime * scenario.SpawnTimerRange.Span() /
                         (float(scenario.TotalEnemiesAllowed) / perBurst));
    else
        m_spawnState = FinishedNormalSpawns;
    if (!scenario.Onslaughts) return;
    // Shares become seconds here: 0.2 to 0.3 of 600 seconds is a pause of 120 to 180. The timer
    // must be made before SetUpNextOnslaught, which resets it and leaves the state NoOnslaughts.
    const RangeF& pause = scenario.Onslaughts->BetweenTimeRange;
    m_onslaughtTimer = Timer(RangeF(pause.Min * goodTime, pause.Max * goodTime));
    SetUpNextOnslaught();
}

void EnemyDirector::Tick() {
    // The timers move only in the updates below, so they stand still while the game is paused or
    // the level isn't being played.
    if (DEBUG::EnemiesOff || Game::IsSimulationPaused() ||
        Game::CurrentLevel()->State() != LevelStateID::Playing)
        return;
    UpdateNormalSpawns();
    if (m_scenario->Onslaughts) UpdateOnslaughts();
}

// --- A few at a time ---

void EnemyDirector::UpdateNormalSpawns() {
    m_spawnTimer.Update(Delta());
    // Once the timer has run out it isn't reset until the burst is over, so during a burst each
    // tick gets past this line.
    if (m_spawnState == FinishedNormalSpawns || m_spawnTimer.Going()) return;
    // The size of the first burst is drawn when the lead-in ends. That of a later one is drawn as
    // soon as the burst before it is over.
    if (m_spawnState == LeadInToSpawnZone) {
        m_spawnState = InSpawnZone;
        SetUpNextSpawnInterval();
    }
    m_rapidSpawnTimer.Update(Delta());
    if (m_rapidSpawnTimer.Going()) return;
    m_rapidSpawnTimer.Reset();
    // Counted before the new one comes. With a maximum of 8 and 9 alive, one more is tried and the
    // burst ends there; with just 8 the burst goes on.
    const bool areTooMany = float(Enemy::GetNumLivingEnemies()) > m_scenario->MaxConcurrentEnemies;
    // A failed try uses up a place in the burst but not in the total, so fewer burrows stretch the
    // spawning over more bursts.
    if (TrySpawnAnEnemy()) ++m_totalSpawned;
    ++m_numSpawnedThisInterval; // also one that failed
    if (m_totalSpawned >= m_scenario->TotalEnemiesAllowed) {
        m_spawnState = FinishedNormalSpawns;
    } else if (areTooMany || m_numSpawnedThisInterval >= m_numToSpawnThisInterval) {
        m_spawnTimer.Reset();
        SetUpNextSpawnInterval();
    }
}

void EnemyDirector::SetUpNextSpawnInterval() {
    m_numSpawnedThisInterval = 0;
    // The last burst is cut to what is left: with 20 allowed and 19 spawned, a draw of 3 becomes
    // 1.
    m_numToSpawnThisInterval =
        std::min(m_scenario->SpawnAtOnceRange.Random(), m_scenario->TotalEnemiesAllowed - m_totalSpawned);
}

// --- In waves ---

void EnemyDirector::UpdateOnslaughts() {
    m_onslaughtTimer.Update(Delta());
    // The pause timer is reset when a wave has ended, so a pause is counted from the end of one
    // wave to the start of the next.
    if (m_onslaughtState == BetweenWaves && m_onslaughtTimer.Done()) m_onslaughtState = Wave;
    if (m_onslaughtState != Wave) return;
    m_onslaughtRapidSpawnTimer.Update(Delta());
    if (m_onslaughtRapidSpawnTimer.Going()) return;
    m_onslaughtRapidSpawnTimer.Reset();
    // The check matters for a wave of size 0: it spawns nothing, and the count below still ends
    // it. Failed tries count too, so a wave gets smaller, not longer, when burrows are gone.
    if (m_numSpawnedThisOnslaught < m_numToSpawnThisOnslaught) TrySpawnAnEnemy();
    if (++m_numSpawnedThisOnslaught >= m_numToSpawnThisOnslaught) SetUpNextOnslaught();
}

void EnemyDirector::SetUpNextOnslaught() {
    constexpr float k_intervalVariationDuringOnslaughtWave = 3;
    const EnemyScenarioDefinition::Waves& waves = *m_scenario->Onslaughts;
    m_onslaughtState = BetweenWaves;
    m_onslaughtTimer.Reset();
    const int first = waves.NumEnemiesRange.Random();
    // m_onslaughtWave is the number of waves set up before this one, so the first has no growth.
    // With a draw of 4 and a growth of 0.5, the third wave has 4 + int(2 * 0.5 * 4) = 8.
    m_numToSpawnThisOnslaught = first + int(float(m_onslaughtWave) * waves.Growth * float(first));
    m_numSpawnedThisOnslaught = 0;
    ++m_onslaughtWave;
    // Spreads the wave over its duration: 8 zomblins in 20 seconds make 2.5 seconds each, give or
    // take 1.5, so 1 to 4. With an interval of 1 second the lower end would be -0.5, hence the
    // clamp at 0. The max keeps an empty wave from dividing by zero.
    const float interval = waves.DurationRange.Random() / float(std::max(m_numToSpawnThisOnslaught, 1));
    RangeF spacing(interval - k_intervalVariationDuringOnslaughtWave / 2,
                   interval + k_intervalVariationDuringOnslaughtWave / 2);
    spacing.ClampMinAt(0);
    m_onslaughtRapidSpawnTimer.Set(spacing); // the same for the whole wave
}

// --- One of them ---

// Burrows under clouds count as soon as they show.
bool EnemyDirector::TrySpawnAnEnemy() {
    int levels = 0;
    for (const DrawnObject* burrow : DrawnObject::ObjectsOfCategory(CategoryID::ZomblinSpawner))
        levels += burrow->Definition->ItemLevel;
    // The highest sum seen so far is raised before the division, so the chance can't exceed 1. If
    // the burrows once had 6 levels together and 3 are left, half of the tries succeed. With no
    // levels left none does, and the first check also avoids dividing zero by zero.
    m_mostSpawnPointLevels = std::max(m_mostSpawnPointLevels, levels);
    if (levels == 0 || !Globals::Chance(float(levels) / float(m_mostSpawnPointLevels))) return false;
    SpawnAnEnemy();
    return true;
}

void EnemyDirector::SpawnAnEnemy() {
    // The level drawn picks the cave by name: 3 gives Nexus_Zomblin3_Root.
    const std::string cave =
        "Nexus_Zomblin" + std::to_string(m_scenario->EnemyLevelsRange.Random()) + "_Root";
    DrawnObject* nexus = DrawnObject::Create(cave, ItemSource::Untracked);
    if (!nexus) return;
    nexus->SetRootPosition(ChooseSpawnPoint());
    ObjectAnim::PlayNewEnemyAppear(*nexus);
}

void EnemyDirector::SwarmTheBoard() {
    // Fills half of the room left at the edge, with at most 12. With 30 cells and 10 zomblins the
    // room is 20, so 10 come; a room below 4, even a negative one, still brings 2.
    const int room = int(Board::Instance()->OutterRingCells().size()) - Enemy::GetNumLivingEnemies();
    for (int left = room < 4 ? 2 : std::min(room / 2, 12); left > 0; --left) ForceAnEnemy();
}

// Without burrows they come from the edge of the board, rather where it is dead.
engine::Vec2 EnemyDirector::ChooseSpawnPoint() const {
    const DrawnObject* burrow =
        Globals::RandomElement(DrawnObject::ObjectsOfCategory(CategoryID::ZomblinSpawner));
    const Board& board = *Board::Instance();
    // Dead cells of the outer ring are preferred, and the whole ring serves when none of it is
    // dead.
    if (!burrow)
        return Globals::RandomElement(board.OutterRingDeadCells().empty() ? board.OutterRingCells()
                                                                          : board.OutterRingDeadCells())
            ->Center();
    return burrow->m_metaCell ? burrow->m_metaCell.Center() : burrow->Position2D();
}

// --- For developers ---

void EnemyDirector::Cheat_SpawnNextEnemy() {
    // After a skipped lead-in the size of the burst is still 0, so the burst is over after a
    // single try. Once the normal spawns are finished the timer no longer matters, and one is
    // forced instead.
    m_spawnTimer.ResetToPercent(0);
    if (m_spawnState == LeadInToSpawnZone) m_spawnState = InSpawnZone;
    if (m_spawnState != FinishedNormalSpawns) return;
    Globals::LogEngineMessage(
        fmt::format("Finished all {}enemy spawns. Forcing an enemy.", m_scenario->TotalEnemiesAllowed));
    ForceAnEnemy();
}

// Both commands do nothing in a level without a director.
static const DebugCommand s_nextEnemy("EnemyDirector: Cheat_SpawnNextEnemy", [](const std::string&) {
    if (EnemyDirector::Exists()) EnemyDirector::Instance()->Cheat_SpawnNextEnemy();
});
static const DebugCommand s_nextOnslaught("EnemyDirector: ForceNextOnslaught", [](const std::string&) {
    if (EnemyDirector::Exists()) EnemyDirector::Instance()->ForceNextOnslaught();
});

// --- Saving ---

std::optional<SaveData_EnemyDirector> EnemyDirector::GetSaveDataOfLevel() {
    return Exists() ? std::optional(Instance()->GetSaveDataObject()) : std::nullopt;
}

SaveData_EnemyDirector EnemyDirector::GetSaveDataObject() const {
    // The fields must be named in the order in which SaveData_EnemyDirector declares them.
    // m_rapidSpawnTimer is left out and starts again at its 0.3 seconds.
    SaveData_EnemyDirector saved{.m_spawnState = int(m_spawnState),
                                 .m_onslaughtState = int(m_onslaughtState),
                                 .m_normalSpawnIntervalSeconds = m_spawnTimer.OriginalTime(),
                                 .m_numToSpawnThisInterval = m_numToSpawnThisInterval,
                                 .m_totalSpawned_Normal = m_totalSpawned,
                                 .m_numSpawned_thisOnslaught = m_numSpawnedThisOnslaught,
                                 .m_numSpawnedThisInterval = m_numSpawnedThisInterval,
                                 .m_onslaughtWave = m_onslaughtWave,
                                 .m_numToSpawnThisOnslaught = m_numToSpawnThisOnslaught,
                                 .m_spawnTimer = m_spawnTimer.GetSaveDataObject(),
                                 .m_onslaughtTimer = m_onslaughtTimer.GetSaveDataObject(),
                                 .m_onslaughtRapidSpawnTimer = m_onslaughtRapidSpawnTimer.GetSaveDataObject(),
                                 .m_initialSpawnPointItemLevelTotal = m_mostSpawnPointLevels};
    saved.m_onslaughtTimeRange = saved.m_onslaughtTimer->m_timeRange;
    return saved;
}

void EnemyDirector::InitFromSaveData(const SaveData_EnemyDirector& saved) {
    // One that can't be read begins anew. Without any, they would all come at once.
    const auto restore = [](Timer& timer, const std::optional<SaveData_Timer>& time) {
        if (time) timer = Timer(*time);
    };
    // The states are saved as plain numbers, so a new order of the enumerators would change what
    // older saves mean.
    m_spawnState = EnemyDirectorSpawnStateID(saved.m_spawnState);
    m_onslaughtState = OnslaughtStateID(saved.m_onslaughtState);
    m_numToSpawnThisInterval = saved.m_numToSpawnThisInterval;
    m_totalSpawned = saved.m_totalSpawned_Normal;
    m_numSpawnedThisOnslaught = saved.m_numSpawned_thisOnslaught;
    m_numSpawnedThisInterval = saved.m_numSpawnedThisInterval;
    m_onslaughtWave = saved.m_onslaughtWave;
    m_numToSpawnThisOnslaught = saved.m_numToSpawnThisOnslaught;
    restore(m_spawnTimer, saved.m_spawnTimer);
    restore(m_onslaughtTimer, saved.m_onslaughtTimer);
    restore(m_onslaughtRapidSpawnTimer, saved.m_onslaughtRapidSpawnTimer);
    m_mostSpawnPointLevels = saved.m_initialSpawnPointItemLevelTotal;
}

} // namespace game
