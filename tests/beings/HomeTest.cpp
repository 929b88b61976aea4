#include "beings/actions/RestAction.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/MonsterHomeManager.h"
#include "beings/homes/SleepingTimeData.h"
#include "board/grid/Board.h"
#include "config/HCConsts.h"
#include "data/currencies/Currencies.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "framework/services/Context.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "platform/ads/RewardedVideos.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/MusicManager.h"
#include "tests/Restart.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace game {
namespace {

// The player's camp with one house, in which nobody lives yet.
class Homes : public RestartTest {
protected:
    static constexpr int k_sleep = 120; // seconds, in that house

    void Begin() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(2);
        for (DrawnObject* object : DrawnObject::All())
            if (object->IsAMonster() || object->Get<Component_MonsterHome>())
                object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        Build("MonsterHouse_1");
    }
    static Component_MonsterHome& Home() {
        return *DrawnObject::ObjectsOfCategory(CategoryID::MonsterHouse)
                    .front()
                    ->Get<Component_MonsterHome>();
    }
    Component_MonsterHome& Build(const std::string& kind) {
        DrawnObject* house = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Run(2);
        return *house->Get<Component_MonsterHome>();
    }
    Monster& Dragon(const std::string& kind, bool tired) {
        auto* dragon = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {})->As<Monster>();
        Run(2);
        if (tired) dragon->m_workCapacityLeft = 0;
        return *dragon;
    }
    template <class Happens> bool WaitFor(Happens happens) {
        for (int second = 0; second < 120; ++second, Run(1))
            if (happens()) return true;
        return false;
    }
    void PutToBed(std::initializer_list<const char*> kinds) {
        for (const char* kind : kinds) Home().EnterHome(Dragon(kind, true), HomeEnterReasonID::Sleep);
        Frames(2);
    }
    void Pass(int seconds) {
        engine::Clock::Advance(engine::TimeSpan::FromSeconds(seconds));
        Frames(2);
    }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static std::size_t AwakeCount() {
        return std::size_t(std::ranges::count_if(Monster::Monsters, &Monster::IsActive));
    }
};

TEST_F(Homes, TiredDragonsSleepThereUntilTheyCanWorkAgain) {
    Begin();
    Monster& dragon = Dragon("Dragon_Leaf_2", true);
    ASSERT_TRUE(WaitFor([&] { return !dragon.IsActive(); })) << "it goes home by itself";
    Frames(2);
    EXPECT_EQ(TextOf("NGUI_InWorld_ProgressMeter_Sleep/Header").substr(0, 8), "Sleeping");
    EXPECT_TRUE(IsSeen("NGUI_InWorld_ProgressMeter_Sleep/SpeedUp"));
    Pass(k_sleep - 10);
    EXPECT_FALSE(dragon.IsActive());
    Pass(11);
    Frames(3);
    EXPECT_TRUE(dragon.IsActive());
    EXPECT_GE(dragon.m_workCapacityLeft, dragon.MonsterDef()->WorkCapacity);
    EXPECT_FALSE(IsSeen("NGUI_InWorld_ProgressMeter_Sleep/SpeedUp"));
}

TEST_F(Homes, OfferToWakeSleepersAlsoWhereNeverAllSleep) {
    Begin();
    Game::TutorialOn = true;
    Dragon("Dragon_Leaf_1", false);
    const auto isOffered = [&] {
        PutToBed({"Dragon_Water_1"});
        const bool isSeen = IsSeen("NGUI_InWorld_ProgressMeter_Sleep/SpeedUp");
        Home().WakeAllSleepers();
        Frames(2);
        return isSeen;
    };
    EXPECT_FALSE(isOffered()) << "the guide will explain sleep";
    const auto goals = Game::CurrentLevel()->Data->AllStarGoals();
    for (int i = 0; i < 5; ++i) goals[std::size_t(i)]->Complete = true;
    EXPECT_TRUE(isOffered());
}

TEST_F(Homes, TheCampsMusicWaitsForTheFirstWhoWakes) {
    const auto volume = [] {
        for (const auto* source : engine::Scene::FindAll<engine::AudioSource>())
            if (source->loop && source->clip) return source->volume;
        return -1.f;
    };
    Begin();
    PutToBed({"Dragon_Leaf_1"});
    MusicManager::StopTrack();
    Run(2);
    MusicManager::StartTrack(); // as who comes back while all sleep
    Run(4);
    EXPECT_EQ(volume(), 0);
    Pass(k_sleep + 1);
    Run(2);
    EXPECT_GT(volume(), 0);
}

// Three sleepers of ten minutes each; the first has 299 seconds left.
TEST_F(Homes, GemsWakeAllAtOnceButOnlySleepers) {
    Begin();
    Home().Get<DrawnObject>()->Definition->FloatRegister2 = 10;
    PutToBed({"Dragon_Leaf_1", "Dragon_Water_1", "Dragon_Sun_1"});
    Currencies::Credit(CurrencyID::Premium, 100);
    const int gems = Gems();
    Pass(Home().SecondsLeft() - 299);
    EXPECT_EQ(Home().GetSpeedUpCost(), 22);
    Home().Get<DrawnObject>()->Tapped();
    Run(1);
    Press("Confirm");
    Run(3);
    EXPECT_EQ(Gems(), gems - 22);
    EXPECT_EQ(AwakeCount(), 3u);
    for (const Monster* dragon : Monster::Monsters) {
        EXPECT_EQ(dragon->m_workCapacityLeft, dragon->MonsterDef()->WorkCapacity + 15);
        const std::string jobs = std::to_string(dragon->m_workCapacityLeft);
        EXPECT_THAT(dragon->GetDescriptionForInfoBar(), testing::StartsWith(jobs + " of " + jobs));
    }

    PutToBed({"Dragon_Leaf_1"});
    Home().AskToWakeAllForGems();
    Run(1);
    Pass(601); // it gets up while the player thinks
    Run(1);
    Press("Confirm");
    Run(1);
    EXPECT_EQ(Gems(), gems - 22);
}

TEST_F(Homes, SleepGoesOnWhileTheGameIsClosed) {
    PlayEarlier([&] {
        Begin();
        PutToBed({"Dragon_Leaf_1", "Dragon_Water_1", "Dragon_Sun_1"});
        VGSaveLoad::SavePlayerData();
        Game::Instance()->OnAppPaused(true);
    });
    engine::Clock::Advance(engine::TimeSpan::FromSeconds(k_sleep * 5 / 2)); // one and a half sleeps too late
    Start();
    Frames(2);
    ASSERT_EQ(Monster::Monsters.size(), 3u);
    EXPECT_EQ(Home().Sleepers.size(), 1u);
    EXPECT_NEAR(Home().SecondsLeft(), k_sleep / 2, 20);
    EXPECT_EQ(std::ranges::count_if(Monster::Monsters,
                                    [](const Monster* dragon) { return dragon->m_workCapacityLeft > 0; }),
              2);
    EXPECT_TRUE(WaitFor([&] { return Home().Relaxers.empty(); })) << "there is room outside";
}

TEST_F(Homes, SleepGoesOnWhileTheMachineSleepsOrItsClockIsSet) {
    Begin();
    PutToBed({"Dragon_Leaf_1", "Dragon_Water_1", "Dragon_Sun_1"});
    Pass(k_sleep * 5 / 2);
    EXPECT_EQ(Home().Sleepers.size(), 1u);
    EXPECT_NEAR(Home().SecondsLeft(), k_sleep / 2, 20);
    Pass(-86400);
    EXPECT_LE(Home().SecondsLeft(), k_sleep);
}

TEST_F(Homes, NobodyIsLostWithAHouse) {
    Begin();
    for (const bool hardcap : {false, true}) {
        MonsterHomeManager::KeepsHardCap = hardcap ? +[] { return true; } : +[] { return false; };
        for (const DeathReasonID reason :
             {DeathReasonID::Sold, DeathReasonID::MasterMatched, DeathReasonID::NoHPLeft}) {
            PutToBed({"Dragon_Leaf_1"});
            Home().EnterHome(Dragon("Dragon_Sun_1", false), HomeEnterReasonID::Relax);
            const std::size_t dragons = Monster::Monsters.size();
            Home().Get<DrawnObject>()->DestroyDrawnObject(reason);
            Run(5);
            EXPECT_EQ(Monster::Monsters.size(), dragons);
            EXPECT_EQ(AwakeCount(), dragons) << engine::EnumName(reason) << (hardcap ? ", hard cap" : "");
            for (Monster* dragon : std::vector(Monster::Monsters))
                dragon->DestroyDrawnObject(DeathReasonID::CheatUsed);
            Build("MonsterHouse_2");
        }
    }
}

TEST_F(Homes, AreEmptyForNewDragonsAfterAChangeOfPlace) {
    Begin();
    MonsterHomeManager::KeepsHardCap = [] { return true; };
    PutToBed({"Dragon_Leaf_1"});
    Home().Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::Sold);
    EXPECT_EQ(AwakeCount(), 0u) << "it waits for another house";
    Game::Request_LoadWorldMap();
    Run(3);
    Game::Request_LoadHome();
    Run(3);
    DrawnObject::CreateInFreeCell("MonsterHouse_1", ItemSource::Untracked, {});
    Frames(2); // later it may have gone to bed there
    EXPECT_TRUE(Home().Sleepers.empty());
    EXPECT_EQ(AwakeCount(), 1u);
}

TEST_F(Homes, SleepAtLeastASecondWhateverShortensIt) {
    Begin();
    MonsterHomeManager::SleepReduction = 100;
    PutToBed({"Dragon_Leaf_1", "Dragon_Water_1"});
    Pass(5);
    EXPECT_TRUE(WaitFor([] { return AwakeCount() == 2; }));
}

TEST_F(Homes, KeepDragonsInsideWhileTooManyAreOut) {
    Begin();
    MonsterHomeManager::KeepsHardCap = [] { return true; };
    Game::CampAutonomyOn = false; // three may be out
    PutToBed({"Dragon_Leaf_1", "Dragon_Leaf_1"});
    for (int i = 0; i < 3; ++i) Dragon("Dragon_Stone_1", false);
    Pass(k_sleep + 1);
    EXPECT_EQ(AwakeCount(), 3u);
    EXPECT_EQ(Home().Relaxers.size(), 1u);
    Home().Tapped(); // another one makes room
    Run(1);
    EXPECT_EQ(AwakeCount(), 3u);
    EXPECT_EQ(Home().Relaxers.size(), 1u);
    Dragon("Dragon_Stone_1", false);
    EXPECT_TRUE(WaitFor([] { return AwakeCount() == 3; })) << "the fourth goes inside";
}

TEST_F(Homes, CallNobodyAwayFromAMerge) {
    Begin();
    MonsterHomeManager::KeepsHardCap = [] { return true; };
    Game::CampAutonomyOn = false; // three may be out
    Home().EnterHome(Dragon("Dragon_Leaf_2", false), HomeEnterReasonID::Relax);
    Monster* stones[3];
    for (Monster*& stone : stones) stone = &Dragon("Dragon_Stone_1", false);
    for (Monster* stone : stones) stone->SetToIdle();
    ASSERT_TRUE(stones[0]->TryMergeWith({stones[1], stones[2]}));
    Frames(4);
    Home().Tapped();
    Run(5);
    EXPECT_EQ(DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Dragon_Stone_2")), 1);
}

class ShortVideo : public platform::RewardedVideos {
public:
    bool IsReady() const override { return true; }
    void Show(const std::string&, std::function<void(bool)> closed) override { closed(true); }
};

TEST_F(Homes, AVideoWakesTheStrongestWhenAllAreAsleep) {
    platform::RewardedVideos::Use(std::make_unique<ShortVideo>());
    Begin();
    PutToBed({"Dragon_Leaf_1", "Dragon_Leaf_3"});
    Monster* strongest = Home().Sleepers[1];
    for (int video = 0; video < 2; ++video) {
        ASSERT_TRUE(IsSeen("Video"));
        Press("Video");
        Run(1);
        Press("Watch");
        Run(2);
        EXPECT_TRUE(strongest->IsActive());
        EXPECT_FALSE(IsSeen("Video"));
        Home().EnterHome(*strongest, HomeEnterReasonID::Sleep);
        Frames(2);
    }
    EXPECT_FALSE(IsSeen("Video")) << "twice a day";
}

TEST_F(Homes, WhomAVideoWokeIsAwakeAfterAKill) {
    PlayEarlier([&] {
        platform::RewardedVideos::Use(std::make_unique<ShortVideo>());
        Begin();
        PutToBed({"Dragon_Leaf_1", "Dragon_Leaf_3"});
        Run(5); // the camp has saved itself
        Press("Video");
        Run(1);
        Press("Watch");
        Frames(5);
        ASSERT_EQ(Home().Sleepers.size(), 1u);
    });
    StartUp("Level_Home");
    Run(2);
    EXPECT_EQ(Home().Sleepers.size(), 1u);
}

// For players who may: two buttons over the home.
TEST_F(Homes, HaveButtonsToWakeAllAndToPutAllToSleep) {
    Begin();
    Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, "dragon_sleep_manual_control_enabled",
                                   true, true);
    Home().Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::CheatUsed);
    Build("MonsterHouse_1");
    PutToBed({"Dragon_Leaf_1", "Dragon_Water_1"});
    Home().EnterHome(Dragon("Dragon_Sun_1", false), HomeEnterReasonID::Relax);
    Run(1);
    Press("NGUI_DragonSleepControl/Wake");
    Run(2);
    EXPECT_TRUE(Home().Sleepers.empty());
    Press("NGUI_DragonSleepControl/Sleep");
    EXPECT_TRUE(WaitFor([&] { return Home().Sleepers.size() == 3; }));
    EXPECT_EQ(AwakeCount(), 0u);
}

TEST_F(Homes, SleepingTimesGrowWithTheStars) {
    Begin();
    const struct {
        int stars, level, progress, points, highActions;
    } cases[] = {{0, 0, 0, 15, 20}, {15, 1, 0, 15, 24}, {49, 2, 19, 20, 28}, {130, 5, 30, 0, 38}};
    for (const auto& c : cases) {
        const auto mastery = SleepingTimeData::GetMasteryLevelDataFromStarCount(c.stars);
        EXPECT_EQ(mastery.level, c.level);
        EXPECT_EQ(mastery.progressInTier, c.progress);
        EXPECT_EQ(mastery.pointsInTier, c.points);
        EXPECT_EQ(SleepingTimeData::GetBaseWorkCapacityAtStarCount(c.stars, WorkCapacityVariant::High),
                  c.highActions);
    }
    constexpr auto k_unknown = WorkCapacityVariant(9);
    EXPECT_EQ(SleepingTimeData::GetBaseWorkCapacityAtStarCount(0, k_unknown), 0);
    EXPECT_EQ(SleepingTimeData::GetGemSkipCost(0, k_unknown),
              SleepingTimeData::GetGemSkipCost(0, WorkCapacityVariant::VeryLow));
}

} // namespace
} // namespace game
