/*
 * Plays zomblins and what surrounds them on small boards: how they kill tiles and break crystals,
 * how dragons beat them, and when the director lets them come. Let puts in a being and Kind gives
 * access to its definition; WaitFor runs frame by frame until something happens, so that a test
 * can check the duration as well as the result. The director is set up after the board and its
 * burrows. The tests of waves and of the shot's sound start a level of the game instead.
 */
#include "assembly/StartUp.h"
#include "beings/dragons/Monster.h"
#include "beings/enemies/BreakAction.h"
#include "beings/enemies/Component_ZomblinTower.h"
#include "beings/enemies/Enemy.h"
#include "beings/enemies/EnemyDefinition.h"
#include "beings/enemies/EnemyDirector.h"
#include "beings/enemies/EnemyScenarioDefinition.h"
#include "beings/enemies/KillTileAction.h"
#include "beings/projectiles/Component_ProjectileLauncher.h"
#include "beings/projectiles/Component_RAMShip.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "save/records/board/SaveData_EnemyDirector.h"
#include "tests/Restart.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class Zomblins : public ObjectFixture {
protected:
    // Places a being at grid coordinates and runs two frames so that it has started before a test
    // uses it. Dragons are asked for as Let<Monster>.
    template <class T = Enemy> T& Let(const std::string& kind, Vec2 cell) {
        auto* being = DrawnObject::Create(kind, ItemSource::Untracked)->template As<T>();
        being->SetRootPosition(Board::MapGridToWorld(cell));
        Frames(2);
        return *being;
    }
    // Gives the definition itself and not a copy, so a value set here holds for zomblins that look
    // it up later. The cast throws std::bad_cast if the name belongs to something other than an
    // enemy.
    static EnemyDefinition& Kind(const char* name) {
        return dynamic_cast<EnemyDefinition&>(*MatchObjectDefinition::Find(name));
    }
    // Until it happens; gives the seconds that it took, or -1 after five minutes.
    template <class Happens> float WaitFor(Happens happens) {
        // The condition is checked before a frame runs, so what is already true gives 0, and what
        // comes true after 90 frames gives 1.5. The -1 can't be mistaken for a time, which is why
        // callers ask for at least 0.
        for (int frame = 0; frame < 60 * 300; ++frame, Frames())
            if (happens()) return float(frame) / 60;
        return -1;
    }
    static int Alive() { return int(Board::Instance()->LivingCells().size()); }
};

TEST_F(Zomblins, DrainATileUntilItIsDead) {
    Open(9, 9);
    Kind("Zomblin_1_Root").Chance_EvilAction = 1;
    Enemy& zomblin = Let("Zomblin_1_Root", {4, 4});
    // The wait goes on until the action has its clip, so that what comes before the clip isn't
    // counted in the drain time measured below.
    ASSERT_GE(WaitFor([&] { return zomblin.Doing<KillTileAction>() && zomblin.CurrentAction()->Clip(); }), 0);
    EXPECT_TRUE(zomblin.EyesEvil->IsActive());
    const int alive = Alive();
    EXPECT_NEAR(WaitFor([&] { return Alive() < alive; }), Kind("Zomblin_1_Root").KillsTiles->Seconds, 0.1f);
    Frames(2);
    EXPECT_FALSE(zomblin.EyesEvil->IsActive());
}

// What it has broken loose from can be used by others at once, however it ends.
TEST_F(Zomblins, ThrowSocksAtCrystals) {
    Open(9, 9);
    DrawnObject* crystal = Put("Crystal_3", 4, 4);
    Enemy& zomblin = Let("Zomblin_2_Root", {1, 1});
    zomblin.Start<BreakAction>(zomblin, *crystal);
    ASSERT_GE(WaitFor([&] { return crystal->State() == MatchStateID::ReservedByEnemy; }), 0);
    const float hp = crystal->HP;
    EXPECT_GE(WaitFor([&] { return crystal->HP < hp; }), 0);
    // Killed in the middle of its work, the zomblin must give the reservation back, or the crystal
    // would stay ReservedByEnemy.
    zomblin.DoDamage(1000);
    Frames(2);
    EXPECT_EQ(crystal->State(), MatchStateID::Idle);

    // One that merges meanwhile isn't its own, and stays as it is.
    Enemy& late = Let("Zomblin_2_Root", {1, 1});
    late.Start<BreakAction>(late, *crystal);
    Frames(2);
    // The state is changed behind the zomblin's back. Its end may reset the crystal to Idle just
    // while the reservation still stands.
    crystal->SetMatchState(MatchStateID::SwoopingToCell);
    late.DestroyDrawnObject(DeathReasonID::CheatUsed);
    EXPECT_EQ(crystal->State(), MatchStateID::SwoopingToCell);
    crystal->SetMatchState(MatchStateID::Idle);

    // Crystals can be the key to a level's clouds: the pieces must make a new one.
    crystal->DoDamage(1000);
    Frames(2);
    // Three pieces of the next lower kind are just enough to merge into one Crystal_3 again.
    EXPECT_EQ(Count("Crystal_2"), 3);
}

TEST_F(Zomblins, LeaveOffWhenTheLevelIsWon) {
    Open(9, 9);
    DrawnObject* crystal = Put("Crystal_3", 4, 4);
    Enemy& zomblin = Let("Zomblin_2_Root", {1, 1});
    zomblin.Start<BreakAction>(zomblin, *crystal);
    ASSERT_GE(WaitFor([&] { return crystal->State() == MatchStateID::ReservedByEnemy; }), 0);
    Game::CurrentLevel()->SetState(LevelStateID::Complete);
    Frames(2);
    EXPECT_EQ(crystal->State(), MatchStateID::Idle);
    EXPECT_FALSE(zomblin.Doing<BreakAction>());
}

TEST_F(Zomblins, BreakNothingThatMerges) {
    Open(9, 9);
    const DrawnObject* moved = Put("Crystal_2", 2, 2);
    DrawnObject* hit = Put("Crystal_2", 5, 5);
    Put("Crystal_2", 5, 6);
    // Held over (5, 4), the crystal forms a row with (5, 5) and (5, 6), so letting go merges the
    // three.
    Hover(*moved, 5, 4);
    TouchUp();
    hit->DoDamage(1000); // by what was thrown before
    Run(2);
    EXPECT_EQ(Count("Crystal_3"), 1);
    EXPECT_EQ(Count("Crystal_1"), 0) << "its pieces would come besides";
}

TEST_F(Zomblins, FallAsleepWhenDragonsBeatThem) {
    Open(9, 9);
    Enemy& zomblin = Let("Zomblin_1_Root", {4, 4});
    // The Ref becomes empty once the zomblin is destroyed, which is later than Killed. The save
    // below is taken between the two.
    const engine::Ref<Enemy> beaten = &zomblin;
    const auto& dragon = Let<Monster>("Dragon_Crimson_3", {5, 4});
    ASSERT_GE(WaitFor([&] { return zomblin.HP < zomblin.Definition->StartingHP; }), 0)
        << "the dragon comes by itself";
    ASSERT_GE(WaitFor([&] { return zomblin.Killed; }), 0);

    // Closed at this moment, the game knows that it is beaten.
    const SaveData_DrawnObject saved = zomblin.GetSaveDataObject();
    ASSERT_GE(WaitFor([&] { return !beaten; }), 0);
    Frames(2);
    EXPECT_GT(Count("Dreamflower_1"), 0);
    EXPECT_NE(dragon.MonsterState(), MonsterStateID::Attack);
    DrawnObject::LoadFromSave_Entity(saved, false);
    EXPECT_NEAR(WaitFor([&] { return Enemy::GetNumLivingEnemies() == 0; }), 0.7f, 0.1f);
}

TEST_F(Zomblins, ComeFromTheirBurrowsAsTheScenarioSays) {
    LevelData level;
    // Between 2 and 50 percent of 750 seconds lie 360 seconds. Ten zomblins in bursts of 1.5 on
    // average make 6.67 bursts, so the first cave is due after 54 seconds.
    level.TimeTarget_Good = 750;
    level.EnemyScenarioID = "Outskirts_3";
    Open(9, 9);
    Put("Burrow", 4, 4);
    EnemyDirector::TrySetup(level, {});
    // 10 in bursts of 1 or 2, between 2 and 50 percent of the time.
    EXPECT_NEAR(WaitFor([&] { return Count("Nexus_Zomblin1_Root") > 0; }), 750 * 0.48f / (10 / 1.5f), 0.5f);
    const auto saved = EnemyDirector::GetSaveDataOfLevel();
    EXPECT_EQ(saved->m_totalSpawned_Normal, 1);
    const float delay = WaitFor([&] { return Enemy::GetNumLivingEnemies() > 0; });
    EXPECT_TRUE(delay > 1.9f && delay < 4.1f) << delay;
    Run(2);
    EXPECT_EQ(Count("Nexus_Zomblin1_Root"), 0) << "the cave has gone";

    DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Burrow"))
        .at(0)
        ->DestroyDrawnObject(DeathReasonID::NoHPLeft);
    // What has come so far is noted, and the 120 seconds are more than two intervals of 54, in
    // which another cave would open if the burrow still stood.
    const int came = EnemyDirector::GetSaveDataOfLevel()->m_totalSpawned_Normal;
    Run(120);
    EXPECT_EQ(EnemyDirector::GetSaveDataOfLevel()->m_totalSpawned_Normal, came) << "no burrow, no zomblins";
}

TEST_F(Zomblins, StayAwayWhenTheirScenarioCountsNone) {
    LevelData level;
    level.TimeTarget_Good = 60;
    level.EnemyScenarioID = "Outskirts_3";
    // The scenario is shared and given as const, so it is changed in place, before TrySetup is
    // called. Onslaughts are still set, so the zero must hold back the waves as well as the single
    // zomblins.
    auto& scenario =
        const_cast<EnemyScenarioDefinition&>(*EnemyScenarioDefinition::Find(level.EnemyScenarioID));
    scenario.TotalEnemiesAllowed = 0;
    scenario.Onslaughts = {{0.1f, 0.2f}, {0, 0}, {0, 0}, 1};
    Open(9, 9);
    Put("Burrow", 4, 4);
    EnemyDirector::TrySetup(level, {});
    Run(60);
    EXPECT_EQ(Enemy::GetNumLivingEnemies(), 0);
}

TEST_F(Zomblins, NestsShowTheEggsThatAreLeft) {
    Open(5, 5);
    DrawnObject* nest = Put("Dragon_Leaf_Nest", 2, 2);
    Frames(2);
    const auto eggs = [&] {
        int shown = 0;
        for (const char* egg : {"Egg_1", "Egg_2", "Egg_3", "Egg_4", "Egg_5"})
            shown += nest->Owner()->Find(egg)->IsActive();
        return shown;
    };
    EXPECT_EQ(eggs(), 5);
    nest->Tapped();
    nest->Tapped();
    EXPECT_EQ(eggs(), 3);
}

TEST_F(Zomblins, HealersWakeAndMendTheirNeighbours) {
    Open(5, 5);
    Board& board = *Board::Instance();
    for (const auto& [x, y] : {std::pair(2, 2), {1, 2}, {3, 2}, {2, 1}, {2, 3}})
        board.GetCell(x, y)->MakeDead(2);
    const engine::Ref<DrawnObject> healer = Put("Healer", 2, 2);
    healer->TryAddDeathComponents();
    Run(12);
    ASSERT_TRUE(healer) << "it waits while it is dead";
    // Healing one neighbour is what wakes it: within 3 seconds its own tile is alive, and after 13
    // more the healer is used up and the other three neighbours are healed too.
    board.GetCell(2, 1)->TryInstantHeal();
    Run(3);
    EXPECT_FALSE(board.GetCell(2, 2)->Dead()) << "life reaches its own tile";
    Run(13);
    EXPECT_FALSE(healer);
    EXPECT_FALSE(board.HasDeadCells());
}

TEST_F(Zomblins, ComeFromTheDeadEdgeWhenTheyMust) {
    LevelData level;
    level.EnemyScenarioID = "Outskirts_3";
    Open(9, 9);
    Cell& dead = *Board::Instance()->GetCell(0, 4);
    // No burrow is put on this board. The dead tile at the edge must exist before the enemy is
    // forced, as the cave opens on it.
    dead.MakeDead(1);
    EnemyDirector::TrySetup(level, {});
    EnemyDirector::Instance()->ForceAnEnemy();
    Frames(2);
    const auto caves = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Nexus_Zomblin1_Root"));
    ASSERT_EQ(caves.size(), 1u);
    EXPECT_EQ(caves.front()->Position2D(), dead.Center());
}

TEST_F(Zomblins, HaveTowersWhoseHintsTakeTurns) {
    engine::Files::SetContentFolder({}); // for the clips
    engine::Template::Define("Tower", nlohmann::ordered_json::parse(R"({
        "components": { "ClipPlayer": {},
            "Component_ZomblinTower": { "tapCount": 7, "TapTexts": ["A", "B", "C"] },
            "Component_ZomblinTower_Anim": { "animator": "", "TapClip": "Egg_Hatches" } },
        "children": [{ "name": "A" }, { "name": "B" }, { "name": "C" }] })"));
    engine::Object* tower = engine::Template::Create("Tower");
    // Joins the names of the active children, so a result of "B" also proves that A and C are
    // hidden.
    const auto shown = [&] {
        std::string names;
        for (const auto& text : tower->Children())
            if (text->IsActive()) names += text->Name();
        return names;
    };
    auto* hints = tower->Get<Component_ZomblinTower>();
    hints->CycleTapText();
    EXPECT_EQ(shown(), "B");
    hints->HideTapText();
    EXPECT_EQ(shown(), "");
    tower->Get<Component_ZomblinTower_Anim>()->PlayTapAnim();
    EXPECT_TRUE(tower->Get<engine::ClipPlayer>()->IsPlaying("Egg_Hatches"));
}

TEST_F(Zomblins, FearNoDummyShot) {
    Open(9, 9);
    auto* mouth = Component_ProjectileLauncher::Of(Let<Monster>("Dragon_Crimson_3", {1, 1}));
    engine::Object* target = engine::Object::Create("Target");
    target->SetPosition(engine::Vec3(Board::MapGridToWorld(Vec2{7, 7})));
    bool hit = false;
    mouth->ShootOneOffDummyProjectile(*target, [&] { hit = true; });
    // The shot hangs under the mouth's object as a child from the moment it is fired until after
    // it has hit.
    EXPECT_EQ(mouth->Owner()->Children().size(), 1u);
    // A time over 0.1 shows that it really flies, and the -1 of a hit that doesn't come fails as
    // well.
    EXPECT_GT(WaitFor([&] { return hit; }), 0.1f);
    Frames(2);
    EXPECT_EQ(mouth->Owner()->Children().size(), 0u);
}

TEST_F(GameTest, AShotIsHeardAsLongAsItIsHeld) {
    Game::TutorialOn = false;
    StartUp("Level_Start_1");
    Run(1);
    auto* dragon =
        DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {})->As<Monster>();
    auto* mouth = Component_ProjectileLauncher::Of(*dragon);
    const auto isHeard = [] {
        // The sound is recognised by its object's name, Loop, and counts as heard while its audio
        // source is in the scene.
        return std::ranges::any_of(engine::Scene::FindAll<engine::AudioSource>(),
                                   [](const auto* source) { return source->Owner()->Name() == "Loop"; });
    };
    mouth->StartShootingAt(
        *DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).at(0));
    EXPECT_TRUE(isHeard());
    mouth->StopShooting();
    Frames(2);
    EXPECT_FALSE(isHeard());
}

class RAMShips : public ObjectFixture {};

TEST_F(RAMShips, LookDifferentOnceTheirTapsAreUsedUp) {
    Open(5, 5);
    DrawnObject* ship = Put("Dragon_Leaf_Nest", 2, 2);
    auto* look = ship->Owner()->Add<Component_RAMShip>();
    look->Renderer = ship->Get<engine::SpriteRenderer>();
    look->Sprite = engine::SpriteLibrary::Find("nest_sun");
    Frames(2);
    // The old picture must stay while a tap is left. The loop ends when HasTapsAvailable turns
    // false, and by then the last UpdateSprite must have changed it.
    for (int taps = 0; ship->HasTapsAvailable(); ++taps) {
        EXPECT_NE(look->Renderer->sprite, look->Sprite) << taps;
        ship->Tapped();
        look->UpdateSprite();
    }
    EXPECT_EQ(look->Renderer->sprite, look->Sprite);
}

class ZomblinWaves : public RestartTest {
protected:
    static int Wave() { return EnemyDirector::GetSaveDataOfLevel()->m_onslaughtWave; }
    static void Open() {
        Game::TutorialOn = false;
        StartUp("Level_Grove_2");
    }
};

TEST_F(ZomblinWaves, GoOnAfterARestart) {
    PlayEarlier([&] {
        Open();
        Run(5);
        EXPECT_EQ(Wave(), 1);
        // That makes at most 144 + 25 = 169 seconds, so 175 are enough for the second wave however
        // long the pause is.
        Run(175); // a pause of up to 144 seconds, then up to 25 for the wave
        EXPECT_EQ(Wave(), 2);
        EXPECT_GT(Enemy::GetNumLivingEnemies(), 2);
        // Saved before the earlier game ends, as the second Open has to find the wave and its
        // zomblins there.
        Game::CurrentLevel()->Save();
    });
    Open();
    Frames(5);
    EXPECT_EQ(Wave(), 2);
    EXPECT_GT(Enemy::GetNumLivingEnemies(), 2);

    EnemyDirector::Instance()->ForceNextOnslaught();
    Run(30);
    EXPECT_EQ(Wave(), 3);
    const int before = Enemy::GetNumLivingEnemies();
    Game::Instance()->Defeated();
    Run(5);
    EXPECT_GE(Enemy::GetNumLivingEnemies(), before + 12) << "who loses with land left sees it overrun";
}

} // namespace
} // namespace game
