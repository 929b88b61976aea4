/*
 * Tests the beacons of the camp from the server's answers to the finished mission. An answer says
 * which beacons and missions exist, dragon power places and unlocks a beacon, and its missions
 * count actions or take gifts, pay a reward and lead to the next level. Many tests follow the same
 * order: lay down the answers, open the camp, hatch dragons up to a power, then put a known
 * mission in place of the one that was drawn. Missions::Saved, the experiments and the engine
 * clock are shared state, which the tests change directly.
 */
#include "features/beacons/FeatureBeacon.h"

#include "board/GameActionHandler.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "config/VGExperimentState.h"
#include "data/DragonPowerGoal.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "features/beacons/BeaconDiscard.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/beacons/BeaconMigration.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/Restart.h"
#include "tests/features/CountThings.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

#include <random>

namespace game {
namespace {

using Missions = BeaconMissionManager;
using enum FeatureBeaconType;

class BeaconTest : public RestartTest {
protected:
    // The answers have to lie in the data folder before the camp opens. Tests that need other
    // answers write them themselves and call RestartTest::OpenCamp, as this one would put the
    // plain answer there again.
    void OpenCamp() {
        KnowAnswers(DataFolder(), {"hc_basic_camp"});
        RestartTest::OpenCamp();
    }
    // Takes the total to reach, not an amount to add, and fills the gap with the strongest dragons
    // first. From 20 to 69 the gap is 49: two of 20, one of 5 and four of 1. It can't lower the
    // power, so a total below the present one fails at the end.
    void HatchDragons(int power) {
        int missing = power - DrawnObject::TotalDragonPower();
        for (const auto& [kind, strength] : {std::pair("Dragon_Crimson_4", 75),
                                             {"Dragon_Crimson_3", 20},
                                             {"Dragon_Crimson_2", 5},
                                             {"Dragon_Crimson_1", 1}})
            for (; missing >= strength; missing -= strength)
                DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Frames(3);
        ASSERT_EQ(DrawnObject::TotalDragonPower(), power);
    }
    // Replaces the mission of the beacon and returns the saved one itself, so a test can watch its
    // progress through the reference.
    static SaveData_BeaconMission& Work(const SaveData_BeaconMission& mission) {
        return Missions::Saved.Missions.Set(int(GrindingEvent), mission);
    }
    static int Count(const std::string& kind) { return CountThings(kind); }
    static constexpr const char* k_flower = "Dreamflower_2";
};

// Also without a server, from the answers of the last time.
TEST_F(BeaconTest, PlayersReadWhatOpensNext) {
    KnowAnswers(DataFolder(), {"hc_basic_camp", "hc_cloud_isle", "hc_dragon_missions", "royal_egg_bank",
                               "hc_dragonhouse", "hc_royalpass_beacon"});
    RestartTest::OpenCamp();
    std::vector<std::string> steps;
    // Notes a text only when it differs from the one before, so each goal appears once. The range
    // begins one below the first threshold, 15, and ends at 134, one below the last.
    for (int power = 14; power < 135; ++power)
        if (const std::string next = DragonPowerGoal::Next(power); steps.empty() || steps.back() != next)
            steps.push_back(next);
    EXPECT_EQ(steps,
              (std::vector<std::string>{"At 15: Cloud Isle", "At 60: Dragon missions", "At 70: Events",
                                        "At 85: Egg bank", "At 115: Dragon house", "At 135: Season beacon"}));
    // What is already unlocked is no goal any more: by power alone, 55 would still name the dragon
    // missions at 60.
    DragonMissionsManager::Saved.DidUnlockDP = true; // when less was needed
    EXPECT_EQ(DragonPowerGoal::Next(55), "At 70: Events");
}

// A camp with one would never open again.
TEST_F(BeaconTest, ADamagedLevelIsTheFirst) {
    OpenCamp();
    for (const FeatureBeaconType type : engine::EnumValues<FeatureBeaconType>()) {
        Missions::Saved.Progress[int(type)].Level = -1;
        EXPECT_FALSE(Missions::IsUpgradeReady(type));
        EXPECT_EQ(Missions::LevelOf(type), 0);
    }
}

TEST_F(BeaconTest, ADamagedMissionOrBeaconDoesntTakeTheOthersAway) {
    // Both sizes are taken before the damage is done. Two missions and one beacon are spoiled, and
    // exactly these must be dropped while their neighbours stay.
    std::size_t served = 0, beacons = 0;
    KnowAnswers(DataFolder(), {"hc_basic_camp"}, [&](engine::Json& variables) {
        served = variables["beacon_missions"].size();
        variables["beacon_missions"][2]["reward_amount"] = "many";
        variables["beacon_missions"][3]["tasks"][0]["amount"] = 0; // it would always be done
        beacons = variables["beacons"].size();
        variables["beacons"][1]["dp_threshold"] = "many";
    });
    RestartTest::OpenCamp();
    EXPECT_EQ(k_basicCampExperiment->BeaconMissions.size(), served - 2);
    EXPECT_EQ(k_basicCampExperiment->Beacons.size(), beacons - 1);
}

TEST_F(BeaconTest, OpensWithDragonPowerAndThenCountsForItsMission) {
    OpenCamp();
    EXPECT_FALSE(FeatureBeacon::Of(GrindingEvent));
    // A power of 20 makes the beacon appear, but it stays locked until 70; a tap then explains how
    // to get dragons.
    HatchDragons(20);
    FeatureBeacon* beacon = FeatureBeacon::Of(GrindingEvent);
    ASSERT_TRUE(beacon);
    EXPECT_FALSE(beacon->IsUnlocked());
    beacon->OnTap();
    Run(0.5f);
    Picture("beacon_locked.png");
    EXPECT_TRUE(IsSeen("GetDragons"));
    PopupManager::CloseAll();

    // The task wants 20 and starts at 18, so a single match of 4 is enough to finish it.
    SaveData_BeaconMission& mission =
        Work({.Tasks = {
                  {int(BeaconTaskType::Action), int(GameActionTypeID::Match), "Flowers", 20, 18, k_flower}}});
    DrawnObject* flower = DrawnObject::CreateInFreeCell(k_flower, ItemSource::Untracked, {});
    // One below the threshold, the match that follows must not count yet.
    HatchDragons(69);
    GameActionHandler::RegisterAction(GameActionTypeID::Match, flower, 4);
    EXPECT_EQ(mission.Tasks[0].Progress, 18);
    HatchDragons(70);
    GameActionHandler::RegisterAction(GameActionTypeID::Match, flower, 4);
    // The first match took the progress from 18 to 22 and finished the mission. This one must add
    // nothing, or it would read 26.
    GameActionHandler::RegisterAction(GameActionTypeID::Match, flower, 4);
    EXPECT_EQ(mission.Tasks[0].Progress, 22);
    Run(15);
    EXPECT_TRUE(beacon->IsUnlocked());
    EXPECT_TRUE(mission.IsCompleted());
    Picture("beacon_open.png");
}

TEST_F(BeaconTest, GiftsComeOnceAlsoWhenTheGameIsKilledAfterTheTap) {
    // Used both before and after the restart. As HatchDragons works towards a total, it adds no
    // dragons the second time if they came back with the save.
    const auto open = [&] {
        OpenCamp();
        HatchDragons(80);
        FeatureBeacon::PlaceAll();
    };
    // The expected number of chests goes through a file in the data folder, so it outlasts the
    // earlier game just as the save does.
    const auto notes = DataFolder() / "notes";
    PlayEarlier([&] {
        open();
        Work({.Tasks = {{int(BeaconTaskType::Give), 0, k_flower, 2, 0, k_flower},
                        {int(BeaconTaskType::Action), int(GameActionTypeID::Match), "Flowers", 4, 4,
                         k_flower}},
              .All = true,
              .SkipPrice = 3,
              .RewardPrefab = "Chest_2",
              .RewardAmount = 2});
        // Written before the claim: the chests there are now plus the 2 of the reward.
        engine::Files::Write(notes, std::to_string(Count("Chest_2") + 2));
        const int flowers = Count(k_flower);
        for (int i = 0; i < 3; ++i) DrawnObject::CreateInFreeCell(k_flower, ItemSource::Untracked, {});
        Run(1);
        Modal_BeaconUpgrade::Show(GrindingEvent);
        Run(0.5f);
        Picture("beacon_mission.png");
        Press("Give");
        Run(1);
        // Three flowers were added and the task takes 2, so one more than before is left.
        EXPECT_EQ(Count(k_flower), flowers + 1);
        Picture("beacon_done.png");
        // The earlier game ends with this tap and no frame follows. The chests can only be found
        // later if the claim itself saved them.
        Press("Claim");
    });
    open();
    EXPECT_EQ(std::to_string(Count("Chest_2")), engine::Files::Read(notes));
    for (const DrawnObject* object : DrawnObject::All()) // also the bubble that was still falling
        EXPECT_TRUE(!object->Get<LootOrb>() ||
                    Board::Instance()->InBounds_WorldSpace(object->Position2D(), true));
    EXPECT_FALSE(Missions::HasMission(GrindingEvent));
    EXPECT_EQ(Missions::GetProgress(GrindingEvent).MissionProgressInLevel, 1);
    EXPECT_FALSE(Missions::ClaimReward(GrindingEvent));
    EXPECT_FALSE(Missions::ClaimReward(CampEvent)); // it gives the same missions
}

TEST_F(BeaconTest, PicturesOfWhatWasGivenFlyToIt) {
    OpenCamp();
    HatchDragons(80);
    Work({.Tasks = {{int(BeaconTaskType::Give), 0, k_flower, 3, 0, k_flower}}});
    const int flowers = Count(k_flower);
    for (int i = 0; i < 3; ++i) DrawnObject::CreateInFreeCell(k_flower, ItemSource::Untracked, {});
    const Vec2 beacon = FeatureBeacon::Of(GrindingEvent)->Get<DrawnObject>()->DrawnCenter().XY();
    CameraManager::Instance()->CenterAt(beacon);
    // The flight is looked at twice below, so the beacon has to be in the middle of the view
    // before the gift is made.
    Run(8); // until no banner covers it
    ASSERT_TRUE(Missions::Give(GrindingEvent, 0));
    // In between the two looks the pictures arrive: after 0.6 only the trail is seen, after 1.2
    // also the hit. The flowers themselves are gone from the board from the start.
    Run(0.6f);
    Picture("beacon_given.png");
    EXPECT_EQ(Count(k_flower), flowers);
    EXPECT_TRUE(IsSeen("ItemTrailFX"));
    EXPECT_FALSE(IsSeen("ItemHitFX"));
    Run(0.6f);
    EXPECT_TRUE(IsSeen("ItemHitFX"));
}

TEST_F(BeaconTest, GrowsWithMissionsAndPowerAndGivesLessAfterManyGiftsOnOneDay) {
    OpenCamp();
    HatchDragons(100);
    const auto finishOne = [&] {
        Work({.RewardPrefab = "Chest_1"});
        Missions::Saved.Missions[int(GrindingEvent)].All = true; // nothing to do
        // Read before the claim, which ends the mission and with it the reward that could be asked
        // for.
        const std::string kind = Missions::RewardOf(GrindingEvent).kind;
        EXPECT_TRUE(Missions::ClaimReward(GrindingEvent));
        return kind;
    };
    // Three missions on one day pay the full reward, the fourth only a star.
    for (const char* kind : {"Chest_1", "Chest_1", "Chest_1", "Fallen_Star_0"}) EXPECT_EQ(finishOne(), kind);
    // Four finished missions aren't enough for the next level. The fifth one, below, makes the
    // upgrade possible, but just once, because the count starts again with the new level.
    EXPECT_FALSE(Missions::Upgrade(GrindingEvent));
    engine::Clock::Advance(engine::TimeSpan::FromDays(30)); // the same day of the next month
    Frames();
    EXPECT_EQ(finishOne(), "Chest_1");
    const int chests = Count("Chest_3");
    EXPECT_TRUE(Missions::Upgrade(GrindingEvent));
    EXPECT_FALSE(Missions::Upgrade(GrindingEvent));
    EXPECT_EQ(Missions::LevelOf(GrindingEvent), 1);
    EXPECT_EQ(Count("Chest_3"), chests + 1);
    EXPECT_EQ(Missions::GetFeatureReward({{{"A", 1}}, {{"B", 2}}}, "C", GrindingEvent, 5).kind, "B");
}

TEST_F(BeaconTest, AMissionIsFinishedForGemsOrSwappedOnceInAWhile) {
    OpenCamp();
    HatchDragons(80);
    // The deduced return type drops the reference, so this gives back a copy; the saved mission is
    // reached through Missions.
    const auto work = [](int done) {
        return Work({.Tasks = {{int(BeaconTaskType::Action), int(GameActionTypeID::Match), "Flowers", 100,
                                done, k_flower}},
                     .All = true,
                     .SkipPrice = 100,
                     .RewardPrefab = "Chest_1"});
    };
    // The price falls slowly at first and from the half on equals what is left: of 100 gems, 10
    // done still leave 95 and 25 leave 80, but 50 leave 50 and 90 leave 10.
    const struct {
        int done, price;
    } prices[] = {{0, 100}, {10, 95}, {25, 80}, {50, 50}, {75, 25}, {90, 10}, {100, 0}};
    for (const auto& [done, price] : prices) {
        work(done);
        EXPECT_EQ(Missions::CompletePrice(GrindingEvent), price) << done;
    }
    const auto match = [](int done) {
        return SaveData_BeaconMissionTask{
            int(BeaconTaskType::Action), int(GameActionTypeID::Match), "Flowers", 4, done, k_flower};
    };
    // Surplus in one task must not pay for another. With 8 of 4 and 0 of 4 the mission is half
    // done and costs 50; added up it would look complete and cost nothing.
    Work({.Tasks = {match(8), match(0)}, .All = true, .SkipPrice = 100}); // one of them more than done
    EXPECT_EQ(Missions::CompletePrice(GrindingEvent), 50);
    // Half done costs 50 of the 60 gems set below, which leaves the 10 checked after the purchase.
    work(50);
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 60, true);
    const int chests = Count("Chest_1");
    Modal_BeaconUpgrade::Show(GrindingEvent);
    Run(1);
    Press("Finish");
    Run(1);
    Press("Price");
    Run(1);
    Picture("beacon_prize.png");
    EXPECT_TRUE(IsSeen("Prize"));
    PopupManager::CloseAll();
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 10);
    EXPECT_EQ(Count("Chest_1"), chests + 1);

    work(0);
    Modal_BeaconUpgrade::Show(GrindingEvent);
    Run(1);
    Press("Swap");
    Run(1);
    Press("Free");
    Run(1);
    Picture("beacon_waiting.png");
    // Minutes since the swap and the gems that end the wait at once; the price sinks as the wait
    // of three hours runs down.
    const struct {
        int minutes, price;
    } waits[] = {{0, 40}, {29, 39}, {119, 21}, {169, 11}};
    int minutesGone = 0;
    for (const auto& [minutes, price] : waits) {
        // The table counts from the swap, but the clock takes steps. The exchange hands back the
        // previous entry, so the steps are 0, 29, 90 and 50 minutes.
        engine::Clock::Advance(engine::TimeSpan::FromMinutes(minutes - std::exchange(minutesGone, minutes)));
        EXPECT_EQ(BeaconDiscard::HurryPrice(), price) << minutes;
    }
    // Comes to 181 minutes, just past the three hours. The new mission is told from the old one by
    // its price, which was 100.
    engine::Clock::Advance(engine::TimeSpan::FromMinutes(12));
    Run(2);
    EXPECT_FALSE(BeaconDiscard::IsWaiting());
    EXPECT_NE(Missions::GetMission(GrindingEvent)->SkipPrice, 100);
    EXPECT_GT(BeaconDiscard::SecondsUntilAvailable(), 11 * 3600);
    // The next free swap is more than 11 hours away, so this choice has to be refused and must not
    // start another wait.
    BeaconDiscard::Choose();
    EXPECT_FALSE(BeaconDiscard::IsWaiting());
}

TEST_F(BeaconTest, AClockThatWasAheadHoldsNoMissionBack) {
    OpenCamp();
    Work({.Tasks = {{int(BeaconTaskType::Action), int(GameActionTypeID::Match), "Flowers", 9, 0, k_flower}}});
    // The swap is made while the clock is 300 days ahead. Once it is set right, the wait must
    // still be there but last no longer than the usual three hours, not 300 days more.
    engine::Clock::Advance(engine::TimeSpan::FromDays(300));
    BeaconDiscard::Choose();
    EXPECT_TRUE(BeaconDiscard::IsWaiting());
    engine::Clock::Advance(engine::TimeSpan::FromDays(-300));
    EXPECT_GT(BeaconDiscard::SecondsLeft(), 0);
    engine::Clock::Advance(engine::TimeSpan::FromHours(3));
    BeaconDiscard::Settle();
    EXPECT_FALSE(BeaconDiscard::IsWaiting());
}

TEST_F(BeaconTest, ItsWindowClosesWhenANewAnswerDoesWithoutIt) {
    OpenCamp();
    Modal_BeaconUpgrade::Show(GrindingEvent);
    Run(0.5f);
    // Works on a copy and sets it as a whole. The beacon data learns of the change only through
    // SourceChanged, and the open window has to close by itself after that.
    BasicCampExperimentData answer = *k_basicCampExperiment;
    answer.Beacons.clear();
    k_basicCampExperiment.Set(answer);
    BeaconData::SourceChanged();
    Run(2);
    EXPECT_FALSE(PopupManager::CurrentDialog());
}

TEST_F(BeaconTest, ThatIsTakenAwayLeavesTheRewardOfADoneMission) {
    PlayEarlier([&] {
        OpenCamp();
        // Done but not claimed: 2 of 2 are given. It is put straight into the saved state, so the
        // game has to be saved by hand before this play ends.
        Work({.Tasks = {{int(BeaconTaskType::Give), 0, k_flower, 2, 2, k_flower}},
              .RewardPrefab = "Chest_2",
              .RewardAmount = 2});
        VGSaveLoad::SavePlayerData();
    });
    // Laid down between the two plays, so the camp opens with an answer that has no beacons. The 2
    // chests must then come without a claim, and the mission still counts for the level.
    KnowAnswers(DataFolder(), {"hc_basic_camp"},
                [](engine::Json& variables) { variables["beacons"] = engine::Json::array(); });
    RestartTest::OpenCamp();
    EXPECT_EQ(Count("Chest_2"), 2);
    EXPECT_FALSE(Missions::HasMission(GrindingEvent));
    EXPECT_EQ(Missions::GetProgress(GrindingEvent).MissionProgress, 1) << "it may come back";
}

TEST_F(BeaconTest, AMissionForWhatIsNoMoreMakesWayForAnother) {
    OpenCamp();
    const struct {
        BeaconTaskType type;
        const char* target;
        bool stays;
    } cases[] = {{BeaconTaskType::Give, "Gone_1", false},
                 {BeaconTaskType::Action, "Gone_1", false},
                 {BeaconTaskType::Give, "Flowers", false}, // only things can be given
                 {BeaconTaskType::Action, "Flowers", true},
                 {BeaconTaskType::Give, k_flower, true}};
    for (const auto& [type, target, stays] : cases) {
        // The price of 777 marks this mission. GetMission has to hand out a different one when the
        // target no longer exists or can't be given, so it must not return null here either.
        Work({.Tasks = {{int(type), int(GameActionTypeID::Match), target, 5}}, .SkipPrice = 777});
        EXPECT_EQ(Missions::GetMission(GrindingEvent)->SkipPrice == 777, stays) << int(type) << target;
    }
}

TEST_F(BeaconTest, ABeaconThatStoodThereBeforeTheAnswerGrowsAsWell) {
    // Opens without the fixture's answers, so the season beacon is already standing when its
    // experiment is set below.
    RestartTest::OpenCamp();
    HatchDragons(150);
    ASSERT_TRUE(FeatureBeacon::Of(Season));
    k_royalPassBeaconExperiment.Set(k_royalPassBeaconExperiment.Read(engine::ReadJsonFile(
        engine::Files::ContentFolder() / "server" / "hc_royalpass_beacon.json")["variables"]));
    // Tells the game that the experiment changed; the beacon that already stands has to take up
    // the new data and show the bonus of level 1.
    VGExperimentState::DataRegenerated();
    Run(15); // it opens
    Missions::GetProgress(Season).Level = 1;
    Run(2);
    EXPECT_TRUE(IsSeen("UI_SeasonBeacon_UpgradeBonus"));
}

TEST_F(BeaconTest, DamagedAnswersHarmNothing) {
    OpenCamp();
    HatchDragons(400);
    const engine::Json good =
        engine::ReadJsonFile(engine::Files::ContentFolder() / "server" / "hc_basic_camp.json")["variables"];
    constexpr const char* k_noBeacon = "Event_Coin_1_Root";
    // A second starting point that is well formed but asks for too much: a beacon made from a
    // foreign object and rewards of two thousand million.
    engine::Json greedy = good;
    greedy["beacons"].push_back({{"prefab", k_noBeacon}});
    for (engine::Json& mission : greedy["beacon_missions"]) mission["reward_amount"] = 2'000'000'000;
    const std::vector<engine::Json> values{nullptr, -1,    0,           2'000'000'000,         1e30,
                                           "",      "../", "Chest_1",   engine::Json::array(), "Season",
                                           true,    -5000, "Give,,1,x", engine::Json::object()};
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 random(7);
    const int gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    int accepted = 0;
    for (int i = 0; i < 300; ++i) {
        // Odd rounds start from the good answer, even ones from the greedy one, with 0, 1 or 2
        // faults in turn. Round 0 is greedy without a fault, round 1 good with one, round 2 greedy
        // with two.
        engine::Json data = i % 2 ? good : greedy;
        for (int faults = 0; faults < i % 3; ++faults) {
            engine::Json* part = &data;
            // Walks down from the root into a random child and stops at a plain value, at an empty
            // container or by a chance of one in eight. The value put there can thus replace a
            // single number, a whole list or even the entire answer.
            while (part->is_structured() && !part->empty() && random() % 8 != 0)
                part = &std::next(part->begin(), std::ptrdiff_t(random() % part->size())).value();
            *part = values[random() % values.size()];
        }
        try {
            // Read throws before Set is reached, so a refused answer leaves the experiment
            // untouched.
            k_basicCampExperiment.Set(k_basicCampExperiment.Read(data));
        } catch (const std::exception&) {
            continue; // the last good ones stay
        }
        ++accepted;
        BeaconData::SourceChanged();
        FeatureBeacon::PlaceAll();
        // Drops the mission of the round before, so that the next one is drawn from the data just
        // set.
        Missions::EndMission(GrindingEvent);
        Modal_BeaconUpgrade::Show(GrindingEvent);
        Frames(2);
        PopupManager::CloseAll();
        Missions::SkipForGems(GrindingEvent);
        // There may be no mission at all with such data. If there is one, its tasks are filled up
        // so that the claim below is really tried.
        if (SaveData_BeaconMission* mission = Missions::GetMission(GrindingEvent))
            for (SaveData_BeaconMissionTask& task : mission->Tasks) task.Progress = task.Amount;
        Missions::ClaimReward(GrindingEvent);
        Missions::Upgrade(GrindingEvent);
        // Compared with the gems from before the first round: skipping may spend some, but no
        // reward may bring the player above that amount.
        ASSERT_LE(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems) << data;
    }
    EXPECT_EQ(Count(k_noBeacon), 0);
    // Makes sure that enough damaged answers got past Read; otherwise the loop would prove very
    // little.
    EXPECT_GT(accepted, 50);
    // The experiment is shared by the whole program, so the good answer is put back for whatever
    // runs next.
    k_basicCampExperiment.Set(k_basicCampExperiment.Read(good));
    BeaconData::SourceChanged();
}

// Needs neither camp nor fixture, since the level follows from the two numbers alone. Even 100
// power without a mission gives level 2.
TEST(BeaconMigrationTest, GivesPlayersOfTheOldTestTheirLevel) {
    const struct {
        int power, missions, level;
    } cases[] = {{5000, 10, 3}, {100, 0, 2}, {200000, 300, 9}};
    for (const auto& [power, missions, level] : cases)
        EXPECT_EQ(BeaconMigration::GetMigratedBeaconLevel(power, missions), level);
}

} // namespace
} // namespace game
