// How a tile dies and heals.
#include "beings/land/Component_FilledWithDeath.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/fog/Component_KeyObject.h"
#include "levels/goals/GoalManager.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/ParticleManager.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

namespace game {

float Cell::k_pointMultiplierForHealingDeadTileByPullingObjectFromIt = 1;

// Seconds that the meter stays up after the last step of progress; each step that doesn't kill the
// tile starts the count afresh.
static constexpr float k_deadingMeterTimout = 3;
static constexpr const char* k_deadeningParticles = "ParticleRoot_TileDeadeningInProgress";

bool Cell::Dead() const {
    return m_deathComponent && !m_deathComponent->IsDestroyed();
}

// Steps add up on a living tile until they reach 1. With steps of 0.4, the first two leave 0.4 and
// 0.8 and show the meter; the third makes 1.2 and kills the tile at a random level from 1 to
// maxPossibleDeadLevel. A dead tile takes no more.
void Cell::AddDeadeningProgress(float percentTowardDead, int maxPossibleDeadLevel) {
    if (Dead()) return;
    m_deadeningProgressPercent += percentTowardDead;
    if (m_deadeningProgressPercent >= 1)
        MakeDead(engine::Random::Shared().IntInclusive(1, maxPossibleDeadLevel));
    else
        TryShowDeadeningMeter();
}

void Cell::TryShowDeadeningMeter() {
    // Set before the early return, so that a further step also prolongs a meter that already
    // shows.
    m_deadeningMeterSecondsLeft = k_deadingMeterTimout;
    if (m_deadeningMeter) return;
    m_deadeningMeter = Owner()->Add<Component_ProgressMeter>();
    m_deadeningMeter->Init(Owner(), "NGUI_InWorld_ProgressMeter_DeadeningTile", 0.4f, true);
    ParticleManager::AddLoopedParticlesTo(k_deadeningParticles, Owner(), UniqueCellID());
    // Tick runs only while the component is enabled; it fills the bar and later takes it down.
    SetEnabled(true);
}

// Only while the meter shows.
void Cell::Tick() {
    if (m_deadeningMeter && !engine::Approximately(m_deadeningMeter->Progress(), m_deadeningProgressPercent))
        m_deadeningMeter->SetProgress(m_deadeningProgressPercent);
    m_deadeningMeterSecondsLeft -= engine::Time::Delta();
    if (m_deadeningMeterSecondsLeft <= 0) TryDestroyDeadeningMeter();
}

void Cell::TryDestroyDeadeningMeter() {
    if (!m_deadeningMeter) return;
    m_deadeningMeter->DetachProgressBar();
    m_deadeningMeter = nullptr;
    SetEnabled(false);
    ParticleManager::RemoveLoopedParticlesFrom(k_deadeningParticles, UniqueCellID(), true);
}

void Cell::MakeDead(int deadLevel) {
    // A level that is too high is reported and then lowered to the highest, so the tile still
    // dies.
    if (deadLevel > DeadLevel::Highest()) {
        GuiManager::ErrorMessage(
            fmt::format("Trying to make cell dead in MakeDead() with dead level ( {} that is "
                        "higher than the maximum dead level of {}",
                        deadLevel, DeadLevel::Highest()));
        deadLevel = DeadLevel::Highest();
    }
    m_board->AddDeathComponentToCell(*this).InitDeadLevel(deadLevel, Owner(), true);
    if (m_occupant) m_occupant->TryAddDeathComponents();
    for (DrawnObject* above : GetOffGridObjectsAboveMe()) above->TryAddDeathComponents();

    AudioManager::PlayAt(SoundClipId::SFX_TileKilled, Owner(), Owner()->Position());
    if (CameraManager* camera = CameraManager::Instance()) camera->Shake({0.05f, 0.05f}, 1);
    engine::Template::CreateAt("ParticleRoot_TileDeadened", Owner()->Position());
    TryDestroyDeadeningMeter();
    m_board->TryAddLevelDyingVFX();
    if (IsLockedKeyhole() && KeyObjectSilhoutte) KeyObjectSilhoutte->MakeDead();
    if (m_board->LivingCells().empty() && Game::Instance()) Game::Instance()->Defeated();
}

// Goes past the board, unlike MakeDead: this method changes no cell list, tells no occupant and
// checks for no defeat. IsDecor keeps EmptyAndAlive false from then on.
void Cell::FakeDead(int deadLevel) {
    if (!m_deathComponent) m_deathComponent = Owner()->GetOrAdd<Component_FilledWithDeath>();
    m_deathComponent->FakeDeath(deadLevel, Owner());
    IsDecor = true;
}

void Cell::TryInstantHeal() {
    if (Dead()) m_deathComponent->InstantHeal(1);
}
// True means that the tile was dead when it was hit, not that it is alive afterwards.
bool Cell::TryInfiniteHeal() {
    if (!Dead()) return false;
    m_deathComponent->HitByInfiniteHeal();
    return true;
}
bool Cell::TryInfiniteHealNeighbors() {
    bool healedAny = false;
    // There is no stop at the first success, since each dead neighbour is to be hit.
    for (Cell* neighbour : Neighbours())
        if (neighbour && neighbour->TryInfiniteHeal()) healedAny = true;
    return healedAny;
}

// Decor counts as living here as long as it isn't dead; HasAnyEmptyAdjacentLivingCells leaves it
// out through EmptyAndAlive.
bool Cell::HasAnyLivingNeighbors() const {
    for (const Cell* neighbour : Neighbours())
        if (neighbour && !neighbour->Dead()) return true;
    return false;
}
bool Cell::HasAnyEmptyAdjacentLivingCells() const {
    for (const Cell* neighbour : Neighbours())
        if (neighbour && neighbour->EmptyAndAlive()) return true;
    return false;
}

void Cell::CellReturnedToLife() {
    m_board->MoveToLivingCells(*this);
    // Cleared before the occupant and the objects above are told, so that Dead() already answers
    // false for this tile when they react.
    m_deathComponent = nullptr;

    // CloudDungeon is asked as well, so dead cells under fog hold the goal back. The goal is
    // reported in any level state; the banner and the sound need a level that is being played.
    if (!m_board->HasDeadCells() && !CloudDungeon::IsThereAnyCellWithFogAndDead()) {
        GoalManager::AllLandHealed();
        if (Game::CurrentLevel() && Game::CurrentLevel()->State() == LevelStateID::Playing) {
            InLevel_UIEventHandler::ShowBanner("Script/Banner_AllLandHealed");
            AudioManager::Play(SoundClipId::SFX_AllLandHealed);
        }
    }

    if (m_occupant)
        m_occupant->TryRemoveDeathComponents();
    else
        m_board->m_emptyLivingCells.Add(*this);
    if (IsLockedKeyhole() && KeyObjectSilhoutte) KeyObjectSilhoutte->MakeAlive();
    for (DrawnObject* above : GetOffGridObjectsAboveMe()) above->TryRemoveDeathComponents();

    AudioManager::PlayAt(SoundClipId::SFX_ReviveDeadLand, nullptr, Owner()->Position());
    GoalManager::HealLandCell();
    // An object that covers both this tile and the neighbour is passed over, since the revived
    // tile is its own.
    for (Cell* neighbour : Neighbours())
        if (neighbour && neighbour->Occupied() && neighbour->Occupant() != Occupant())
            neighbour->Occupant()->NeighborCellJustRevived(*this);
}

} // namespace game
