#include "beings/enemies/Enemy.h"

#include "beings/dragons/Monster.h"
#include "beings/enemies/BreakAction.h"
#include "beings/enemies/EnemyDefinition.h"
#include "beings/enemies/FallAsleepAction.h"
#include "beings/enemies/KillTileAction.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/goals/GoalManager.h"
#include "presentation/Shouts.h"
#include "sound/AudioManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Enemy)

const EnemyDefinition* Enemy::EnemyDef() const {
    return dynamic_cast<const EnemyDefinition*>(Definition);
}

// --- It comes ---

void Enemy::SetUpOnCreate() {
    constexpr RangeF k_scaleVariation{0.8f, 1.2f};
    const float size = k_scaleVariation.Random();
    const engine::Vec3 scale = Owner()->LocalScale();
    Owner()->SetLocalScale({scale.x * size, scale.y * size, scale.z});
    Being::SetUpOnCreate();
}

void Enemy::MainInitialization() {
    if (IsInitialized()) return;
    Being::MainInitialization();
    if (EnemyDef()) m_idleTimer = Timer(EnemyDef()->IdleTimeRange);
}

void Enemy::SpawnInit() {
    constexpr RangeF k_spawnIdleTimeRange{4, 10};
    MainInitialization();
    m_idleTimer.Set(k_spawnIdleTimeRange);
    m_justCame = true;
}

// --- What it does ---

void Enemy::SetToIdle() {
    Being::SetToIdle();
    if (EyesEvil) EyesEvil->SetActive(false);
}

void Enemy::Think() {
    constexpr float k_chanceOfShout = 0.2f;
    if (HP <= 0) return FallAsleep(); // the game was closed meanwhile
    m_idleTimer.Update(engine::Time::Delta());
    if (m_idleTimer.Going()) return;
    if (std::exchange(m_justCame, false) && Globals::Chance(k_chanceOfShout))
        Shouts::Shout(ShoutCategoryID::EnemyAppear, ShoutPrefabID::FloatingTextPro_ShoutRed, *this);
    ChooseAnAction();
}

bool Enemy::MayDoHarm() {
    return PlaceRules::Here().zomblinsDoHarm && Game::CurrentLevel()->State() == LevelStateID::Playing;
}

void Enemy::ChooseAnAction() {
    if (!MayDoHarm() || !Globals::Chance(EnemyDef()->Chance_EvilAction) || !TryInitiateEvilAction())
        return ChooseBenignAction();
    constexpr float k_chanceOfLaugh = 0.33f;
    if (EyesEvil) EyesEvil->SetActive(true);
    if (Globals::Chance(k_chanceOfLaugh))
        AudioManager::PlayAt(SoundBundleId::SFX_Bundle_EnemyLaugh, SoundBundleMode::Random, Root(),
                             DrawnObjectPosition());
}

void Enemy::ChooseBenignAction() {
    constexpr float k_wanderChanceIfOverDeadTiles = 0.8f;
    if (IsOverDeadTile() && !Globals::Chance(k_wanderChanceIfOverDeadTiles))
        SetToIdle();
    else
        SetToWander();
}

// Tries them in a random order, until one can be done.
bool Enemy::TryInitiateEvilAction() {
    struct Evil {
        float weight;
        bool (Enemy::*trySetTo)();
    };
    std::vector<Evil> choice;
    const EnemyDefinition& kind = *EnemyDef();
    if (kind.Breaks) choice.push_back({kind.Breaks->Weight, &Enemy::TrySetToBreakSomething});
    if (kind.KillsTiles) choice.push_back({kind.KillsTiles->Weight, &Enemy::TrySetToKillTile});
    while (!choice.empty()) {
        const auto chosen = Globals::PickWeighted(choice, [](const Evil& evil) { return evil.weight; });
        if ((this->*chosen->trySetTo)()) return true;
        choice.erase(chosen);
    }
    return false;
}

bool Enemy::TrySetToBreakSomething() {
    if (Board::Instance()->BoardTooFullForBeingToMakeNewObjects()) return false; // for the pieces
    for (DrawnObject* object : Globals::RandomizedListCopy(EnemyBreakables()))
        if (object->EnemeyCanTargetForUse() &&
            object->Definition->ItemLevel <= EnemyDef()->Breaks->UpToLevel) {
            Start<BreakAction>(*this, *object);
            return true;
        }
    return false;
}

bool Enemy::TrySetToKillTile() {
    const std::vector<Cell*>& living = Board::Instance()->LivingCells();
    const int spared = PlaceRules::Here().landThatZomblinsSpare;
    if (int(living.size()) <= spared) return false;
    if (spared > 0 && std::ranges::none_of(Monster::Monsters, &Monster::IsActive)) return false;
    Start<KillTileAction>(*this, *Globals::RandomElement(living));
    return true;
}

// --- Dragons ---

void Enemy::Tapped() {
    Being::Tapped();
    if (BeingIsAttackable()) Monster::TrySendAttackerToTarget(*this);
}
void Enemy::DoubleTapped() {
    Being::DoubleTapped();
    if (BeingIsAttackable()) Monster::TrySendAllAttackersToTarget(*this);
}

void Enemy::DieFromNoHP() {
    GoalManager::ZomblinKilled();
    FallAsleep();
}
void Enemy::FallAsleep() {
    Killed = true; // nobody can hurt it any more
    Start<FallAsleepAction>(*this);
}
void Enemy::DropLootAndGo() {
    Being::DieFromNoHP();
    DestroyDrawnObject(DeathReasonID::NoHPLeft);
}

} // namespace game
