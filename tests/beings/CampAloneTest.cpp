#include "assembly/StartUp.h"
#include "beings/dragons/Monster.h"
#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "engine/base/Random.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "tests/GameTest.h"

#include <cstdlib>

namespace game {
namespace {

// Nobody plays, and the camp's dragons do as they like. For many seeds and a longer time:
//   CAMP_ALONE_SEEDS=50 CAMP_ALONE_MINUTES=60 halcyra_tests --gtest_filter=*CampAlone*
int FromEnvironment(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

class CampAlone : public GameTest, public ::testing::WithParamInterface<int> {
protected:
    struct Watched {
        MonsterStateID state = MonsterStateID::Idle;
        Vec2 place;
        int quietSeconds = 0;
    };

    void Settle() {
        Game::TutorialOn = false;
        StartUp(LevelID());
        Run(3);
        Game::CurrentLevel()->StopWindLoot(); // what drifts by belongs to nobody
        engine::Random::Shared().Seed(std::uint64_t(GetParam()));
        for (const char* kind : {"Dragon_Crimson_1", "Dragon_Leaf_2", "Dragon_Violet_3", "Dragon_Water_4",
                                 "Dragon_Stone_1", "Dragon_Mushroom_2", "Dragon_Sun_3", "Dragon_Star_4"})
            DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Run(3);
    }
    static std::string LevelID() { return "Level_Home"; }

    // A dragon that does something, and neither moves nor comes to an end with it, is stuck.
    void WatchForASecond() {
        Run(1);
        for (const Monster* dragon : Monster::Monsters) {
            Watched& seen = m_watched[dragon->GUID()];
            const bool changes = dragon->MonsterState() == MonsterStateID::Idle || !dragon->IsActive() ||
                                 dragon->MonsterState() != seen.state || dragon->Position2D() != seen.place;
            seen = {dragon->MonsterState(), dragon->Position2D(), changes ? 0 : seen.quietSeconds + 1};
            m_longestQuiet = std::max(m_longestQuiet, seen.quietSeconds);
        }
    }

    // Somebody comes by and sells what lies about, or the board would be full after ten minutes.
    static void SellHarvest() {
        if (!Board::Instance()->BoardTooFullForBeingToHarvest()) return;
        for (DrawnObject* object : DrawnObject::All())
            if (object->Source().Type == SourceType::Harvest && object->State() == MatchStateID::Idle)
                object->DestroyDrawnObject(DeathReasonID::Sold);
    }

    std::map<std::uint64_t, Watched> m_watched;
    int m_longestQuiet = 0;
};

TEST_P(CampAlone, LosesNothingAndKeepsNobodyStuck) {
    Settle();
    const std::vector<DrawnObject*> before = DrawnObject::All();
    const std::size_t dragons = Monster::Monsters.size();
    int harvests = 0, came = 0, sold = 0, usedUp = 0, vanished = 0;
    GameActionHandler::OnAction() +=
        [&](GameActionTypeID type, DrawnObject*, int) { harvests += type == GameActionTypeID::HarvestFrom; };
    DrawnObject::OnObjectSpawn += [&](DrawnObject*) { ++came; };
    DrawnObject::OnObjectDestroy += [&](DrawnObject* object) {
        const DeathReasonID reason = object->DeathReason();
        const bool wasUsedUp =
            reason == DeathReasonID::HarvestedAway || reason == DeathReasonID::LifeTimedOut;
        ++(reason == DeathReasonID::Sold ? sold : wasUsedUp ? usedUp : vanished);
    };
    for (int second = FromEnvironment("CAMP_ALONE_MINUTES", 5) * 60; second > 0; --second) {
        WatchForASecond();
        SellHarvest();
    }

    EXPECT_LT(m_longestQuiet, 60);
    EXPECT_GT(harvests, 0);
    EXPECT_EQ(vanished, 0);
    EXPECT_EQ(Monster::Monsters.size(), dragons);
    for (Monster* dragon : std::vector(Monster::Monsters)) dragon->SetToIdle();
    Run(1); // before anyone thinks of something new
    EXPECT_EQ(DrawnObject::All().size(), before.size() + std::size_t(came - usedUp - sold));
    EXPECT_GE(came, harvests) << "some leave others when they are used up";
    for (const DrawnObject* object : DrawnObject::All()) {
        EXPECT_FALSE(object->HasUsers()) << object->ToString();
        EXPECT_NE(object->State(), MatchStateID::BeingCarried) << object->ToString();
    }
    std::printf(
        "seed %d: %d harvests, %d came, %d used up, %d sold; the longest rest took %d s; %zu free tiles\n",
        GetParam(), harvests, came, usedUp, sold, m_longestQuiet,
        Board::Instance()->EmptyLivingCells().size());
}

INSTANTIATE_TEST_SUITE_P(Seeds, CampAlone, ::testing::Range(1, 1 + FromEnvironment("CAMP_ALONE_SEEDS", 3)));

} // namespace
} // namespace game
