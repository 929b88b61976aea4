/*
 * Checks the rules of dragon missions: what a start needs and costs, who is hidden while away, how
 * boxes and mastery pay out, and what becomes of all this after restarts, clock changes and
 * damaged saves. A mission starts with dragons, energy and perhaps boosters, runs for its time,
 * has its boxes opened or bought, and is then completed, which hands out the rewards and brings
 * the dragons home. Many tests overwrite the drawn rewards of the running mission to get exact
 * numbers. The last test plays a month to see that the energy is well spent.
 */
#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/MissionBoxes.h"
#include "features/dragon_missions/MissionPreparation.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/features/CountThings.h"
#include "tests/features/dragon_missions/MissionFixture.h"

namespace game {
namespace {

using Missions = DragonMissionsManager;
using engine::TimeSpan;
using engine::Clock::Advance;

TEST_F(MissionTest, LastAsLongAndCostAsMuchAsPromised) {
    OpenCamp();
    const auto seconds = [](int base, const char* factors, float saved) {
        // The settings can only be replaced as a whole, so a copy is changed in one place and set
        // again.
        DragonMissionsExperimentData settings = *k_dragonMissionsExperiment;
        settings.TimerModifier = factors;
        k_dragonMissionsExperiment.Set(settings);
        const DragonMission mission{.MissionId = "M", .WorldId = "World_01"};
        return Missions::GetModifiedDurationSeconds(
            mission, {.DurationSeconds = base, .SuperchargedTimeReductionPercentage = saved}, saved > 0);
    };
    EXPECT_EQ(seconds(125, "", 0), 125);
    EXPECT_EQ(seconds(3600, "World_01:0.75", 0), 2700);
    EXPECT_EQ(seconds(3600, "World_01:0.75", 0.25f), 2025);
    // The entry without a number is passed over and the last factor of 1 wins over the 3, so 150
    // seconds stay 150 and are rounded up to 180.
    EXPECT_EQ(seconds(150, "World_01:3,World_02,World_01:1", 0), 180)
        << "whole minutes, and the last one counts";
    // Factors that are absurdly large or no number are ignored and don't replace the good one
    // before them: 3600 × 2.
    EXPECT_EQ(seconds(3600, "World_01:2,World_01:1e30,World_01:nan", 0), 7200);

    MatchObjectDefinition* strong = MatchObjectDefinition::Find("Dragon_Crimson_4");
    strong->DragonPower = 100;
    DragonForHire hired{.DragonDefinition = strong};
    // The price depends on the dragon's power and falls when the mission has more places to fill,
    // here from 32 to 22.
    EXPECT_EQ(hired.GetPremiumCost(), 32);
    hired.NumSlots = 3;
    EXPECT_EQ(hired.GetPremiumCost(), 22);
}

TEST_F(MissionTest, StartWithAllThatIsNeededAndElseChangeNothing) {
    OpenCamp();
    const std::uint64_t fire = Hatch("Dragon_Crimson_4").GUID(), water = Hatch("Dragon_Water_3").GUID();
    Monster& traveller = Hatch("Dragon_Water_2");
    traveller.m_currentLevelID = "Level_1";
    // The level was changed on the living dragon only; this carries it over to the stored data of
    // owned dragons, where the start has to find it.
    OwnedMonsterManager::UpdateMonsterData(traveller);
    // Too little for the dragon hired below, so that choice must fail for its price.
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 5, true);
    ASSERT_TRUE(Missions::IsFeatureUnlocked());
    const int energy = Energy(), boosters = Missions::GetBoosterInventoryCount("Booster_01");
    EXPECT_EQ(boosters, 1) << "a gift";

    DragonMissionParams tooDear = Choose("Mission_02", {water});
    tooDear.HiredDragons[1] = GetDragonsForHire(DragonMissionDragonAttribute::Any, Mission("Mission_20"),
                                                Mission("Mission_20").Levels.back())
                                  .back();
    DragonMissionParams noBoosters = Choose("Mission_02", {water, fire});
    noBoosters.BoostersUsed = {"Booster_01", "Booster_01"};
    // Refused in turn: dragons in the wrong places, a place left empty, one dragon twice, an id
    // that nobody has, a dragon in another level, a mission that doesn't exist, too few gems, and
    // two boosters where there is one.
    for (const DragonMissionParams& chosen :
         {Choose("Mission_02", {fire, water}), Choose("Mission_02", {water}),
          Choose("Mission_02", {water, water}), Choose("Mission_02", {water, 999999}),
          Choose("Mission_02", {traveller.GUID(), fire}), Choose("Mission_99", {fire}), tooDear, noBoosters})
        EXPECT_FALSE(Missions::TryStartDragonMission(chosen));
    // A start checks everything before it takes anything, so after eight refusals nothing may have
    // been spent.
    EXPECT_TRUE(Missions::Saved.ActiveMissions.empty());
    EXPECT_EQ(Energy(), energy);
    EXPECT_EQ(Gems(), 5);

    DragonMissionParams chosen = Choose("Mission_02", {water, fire});
    chosen.BoostersUsed = {"Booster_01"};
    ASSERT_TRUE(Missions::TryStartDragonMission(chosen));
    EXPECT_EQ(Energy(), energy - Mission("Mission_02").EnergyCost);
    EXPECT_EQ(Missions::GetBoosterInventoryCount("Booster_01"), 0);
    const auto& mission = *Missions::GetActiveMission("Mission_02");
    // Ten boxes in all, four of them free for this team; the rest can be had for gems.
    EXPECT_EQ(mission.FreeRewards.size(), 4);
    EXPECT_EQ(mission.FreeRewards.size() + mission.PremiumRewards.size(), 10);
    EXPECT_TRUE(mission.DidSupercharge);
    EXPECT_FALSE(Missions::TryStartDragonMission(Choose("Mission_01", {fire}))) << "it is away";
}

TEST_F(MissionTest, NobodySeesWhoIsAwayAndAllComeHome) {
    std::uint64_t fire = 0, leaf = 0;
    const auto note = DataFolder() / "dragons";
    PlayEarlier([&] {
        OpenCamp();
        const std::vector<std::uint64_t> sent{Hatch("Dragon_Crimson_4").GUID(),
                                              Hatch("Dragon_Leaf_3").GUID()};
        ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {sent[0]})));
        // Written straight into the save, since no mission with an unknown id could be started.
        // The dragon's id is kept as text there.
        Missions::Saved.ActiveMissions.push_back({.MissionId = "Mission_Gone",
                                                  .StartTimeSeconds = Missions::Now(),
                                                  .AssignedDragons = {std::to_string(sent[1])},
                                                  .FreeRewards = {{"Chest_1", 2, 0},
                                                                  {"DragonMission_Mastery_Point", 1, 0},
                                                                  {"Unknown_Thing", 1, 0}}});
        // The record was added behind the manager's back, so it has to be saved by hand.
        VGSaveLoad::SavePlayerData();
        // Variables set in the earlier session don't reach this one, so the ids travel through a
        // file.
        engine::Files::Write(note, std::to_string(sent[0]) + " " + std::to_string(sent[1]));
        EXPECT_FALSE(InCamp(sent[0]));
        EXPECT_TRUE(InCamp(sent[1])) << "until the camp is entered again";
    });
    std::istringstream(engine::Files::Read(note)) >> fire >> leaf;

    OpenCamp();
    EXPECT_FALSE(InCamp(fire));
    EXPECT_TRUE(InCamp(leaf)) << "its mission is in no table any more";
    EXPECT_EQ(CountThings("Chest_1"), 2) << "but what it found isn't lost";
    EXPECT_EQ(CountThings("DragonMission_Mastery_Point"), 0) << "its scrolls are no things of the camp";
    // Asks for 99, more than there are, so the random choice returns everyone it can and a missing
    // dragon was left out on purpose.
    const auto atHome =
        OwnedMonsterManager::GetRandomMonstersOfTypeFromHomeArea(MonsterTypeID::RANDOM, true, 99);
    EXPECT_EQ(std::ranges::count(atHome, fire, &SaveData_DrawnObject::m_guid), 0) << "no portal brings it";
    EXPECT_EQ(std::ranges::count(atHome, leaf, &SaveData_DrawnObject::m_guid), 1);
    Hatch("Dragon_Crimson_1"); // dragon power has changed
    Run(1);
    // The change of dragon power goes through the camp's dragons again and must not bring back one
    // that is away.
    EXPECT_FALSE(InCamp(fire));

    Advance(TimeSpan::FromDays(-400)); // the clock was ahead
    // The start now lies 400 days ahead. The time left is still held to the mission's own 60
    // seconds, so nobody waits for more than a year.
    EXPECT_LE(Missions::GetSecondsRemaining(*Missions::GetActiveMission("Mission_01")), 60);
    Missions::OnEnterCamp();
    EXPECT_FALSE(Missions::TryCompleteDragonMission("Mission_01"));
    Wait(60);
    EXPECT_TRUE(Missions::TryCompleteDragonMission("Mission_01"));
    EXPECT_TRUE(InCamp(fire));
    // Completing removes the mission, so a second claim finds nothing.
    EXPECT_FALSE(Missions::TryCompleteDragonMission("Mission_01"));

    // The reward may have raised the mission's level and with it the number of dragons it takes,
    // so two are tried first and then one. That works because a refused start changes nothing.
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {fire, leaf})) ||
                Missions::TryStartDragonMission(Choose("Mission_01", {fire})));
    EXPECT_FALSE(InCamp(fire));
    k_dragonMissionsExperiment.Set(DragonMissionsExperimentData()); // the feature is switched off
    // Entering the camp is what shows the dragons again; otherwise one sent before the feature
    // went off would stay hidden for good.
    Missions::OnEnterCamp();
    EXPECT_TRUE(InCamp(fire));
}

TEST_F(MissionTest, BoxesGiveEachRewardOnce) {
    OpenCamp();
    const std::uint64_t fire = Hatch("Dragon_Crimson_4").GUID();
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {fire})));
    auto& mission = *Missions::GetActiveMission("Mission_01");
    // Three free and four premium rewards make seven boxes, numbered 0 to 6.
    mission.FreeRewards = {{"Chest_1", 1, 0}, {"DragonMission_Mastery_Point", 3, 0}, {"Chest_2", 2, 0}};
    mission.PremiumRewards = {
        {"Dreamflower_1", 1, 0}, {"Dreamflower_2", 1, 0}, {"Dreamflower_3", 4, 0}, {"Left_Out_Since", 1, 0}};
    mission.DidSupercharge = true;
    const MissionBoxes boxes(mission);
    const int chests = CountThings("Chest_1"), flowers = CountThings("Dreamflower_3");
    // Boxes can be opened only once the mission's 60 seconds are over.
    Wait(60);

    // The second 4 and the numbers 9 and -1 must have no effect; the three valid ones use up the
    // free rewards.
    for (const int box : {4, 1, 4, 9, -1, 3}) MissionBoxes::Open("Mission_01", box);
    EXPECT_EQ(boxes.FreeLeft(), 0);
    // The box doesn't hold a reward of its own. The free ones go to boxes 4, 1 and 3 in the order
    // of opening; the premium ones fill what is left from the front, boxes 0, 2, 5 and 6, so the
    // third of them is in box 5.
    EXPECT_EQ(boxes.RewardIn(4)->PrefabName, "Chest_1") << "in their order, whichever is opened";
    EXPECT_EQ(boxes.RewardIn(3)->PrefabName, "Chest_2");
    EXPECT_EQ(boxes.RewardIn(5)->PrefabName, "Dreamflower_3");
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 5, true);
    EXPECT_TRUE(MissionBoxes::Buy("Mission_01", 5));
    // The first box costs 2 and the next 3, so the 5 gems are enough for exactly two. A refused
    // purchase takes nothing.
    EXPECT_EQ(Gems(), 3);
    EXPECT_EQ(boxes.GemCost(), 3) << "the next is dearer";
    EXPECT_FALSE(MissionBoxes::Buy("Mission_01", 5));
    EXPECT_FALSE(MissionBoxes::Buy("Mission_01", 6)) << "nobody could give it";
    EXPECT_TRUE(MissionBoxes::Buy("Mission_01", 0));
    EXPECT_FALSE(MissionBoxes::Buy("Mission_01", 2)) << "too few gems";
    EXPECT_EQ(Gems(), 0);

    ASSERT_TRUE(Missions::TryCompleteDragonMission("Mission_01"));
    // At least one more; the flowers below are exact, because only the bought box gives them.
    EXPECT_GE(CountThings("Chest_1"), chests + 1);
    EXPECT_EQ(CountThings("Dreamflower_3"), flowers + 4);
    // The three mastery points from box 1 earn the first badge and lift the mission to its second
    // level.
    EXPECT_EQ(Missions::Saved.NumBadges, 1);
    EXPECT_EQ(Missions::GetCurrentMasteryLevel(Mission("Mission_01")).ID, "Mission_01_Level_2");
}

TEST_F(MissionTest, ThatWereEndedForGemsStayOverThoughTheClockIsSetBack) {
    OpenCamp();
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 10, true);
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {Hatch("Dragon_Crimson_4").GUID()})));
    EXPECT_TRUE(Missions::TrySkipMissionTimer("Mission_01"));
    Wait(-60);
    // Skipping can't just rely on the clock having passed the end: a minute back, the mission
    // would be running again although the gems are spent.
    EXPECT_TRUE(Missions::HasReadyToClaimMission());
}

TEST_F(MissionTest, FindSomethingElseInPlaceOfWhatExistsNoMore) {
    OpenCamp();
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {Hatch("Dragon_Crimson_4").GUID()})));
    auto& mission = *Missions::GetActiveMission("Mission_01");
    // The second reward names a thing that doesn't exist. Entering the camp replaces it in its
    // place and leaves the good one alone.
    mission.FreeRewards = {{"Chest_2", 1, 0}, {"Left_Out_Since", 1, 0}};
    Missions::OnEnterCamp();
    EXPECT_EQ(mission.FreeRewards[0].PrefabName, "Chest_2");
    EXPECT_TRUE(MatchObjectDefinition::Find(mission.FreeRewards[1].PrefabName));
}

TEST_F(MissionTest, OutliveTheProgramAtEveryStep) {
    PlayEarlier([&] {
        OpenCamp();
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 10, true);
        ASSERT_TRUE(
            Missions::TryStartDragonMission(Choose("Mission_01", {Hatch("Dragon_Crimson_4").GUID()})));
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_EQ(Energy(), 18);
        Missions::GetActiveMission("Mission_01")->FreeRewards = {{"Chest_2", 1, 0}, {"Chest_2", 1, 0}};
        Wait(60);
        // Opened and bought but not claimed: these choices have to be saved at once, since the
        // session ends here.
        for (const int box : {3, 0}) EXPECT_TRUE(MissionBoxes::Open("Mission_01", box));
        EXPECT_TRUE(MissionBoxes::Buy("Mission_01", 1));
    });
    PlayEarlier([&] {
        OpenCamp();
        // Each session moves the clock for itself, so the mission has to be brought to its end
        // again before it can be claimed.
        Wait(120);
        // The box cost 2 of the 10 gems, and the payment has outlived the restart as well.
        EXPECT_EQ(Gems(), 8);
        const MissionBoxes boxes(*Missions::GetActiveMission("Mission_01"));
        // Box 1 is remembered as bought, while box 2 was left alone and still waits for gems. The
        // boxes 3 and 0 hold the two free chests.
        EXPECT_EQ(boxes.StateOf(1), MissionBoxes::State::Purchased);
        EXPECT_EQ(boxes.StateOf(2), MissionBoxes::State::Premium);
        EXPECT_TRUE(Missions::TryCompleteDragonMission("Mission_01"));
    });
    OpenCamp();
    EXPECT_GE(CountThings("Chest_2"), 2);
    EXPECT_TRUE(Missions::Saved.ActiveMissions.empty());
}

TEST_F(MissionTest, ThatHaveEndedGiveTheirRewardsWhenTheMissionsAreSwitchedOff) {
    PlayEarlier([&] {
        OpenCamp();
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 10, true);
        ASSERT_TRUE(
            Missions::TryStartDragonMission(Choose("Mission_01", {Hatch("Dragon_Crimson_4").GUID()})));
        auto& mission = *Missions::GetActiveMission("Mission_01");
        mission.FreeRewards = {{"Chest_2", 1, 0}};
        mission.PremiumRewards = {{"Dreamflower_3", 4, 0}};
        Wait(60);
        EXPECT_TRUE(MissionBoxes::Open("Mission_01", 0));
        EXPECT_TRUE(MissionBoxes::Buy("Mission_01", 1));
    });
    // Moved before the camp opens, so the mission is already over when the game finds the feature
    // switched off.
    Wait(120);
    OpenCamp(false);
    // Nobody claims anything here: entering the camp has to hand out the rewards and clear the
    // mission by itself.
    EXPECT_EQ(CountThings("Chest_2"), 1);
    EXPECT_EQ(CountThings("Dreamflower_3"), 4) << "they were paid for";
    EXPECT_TRUE(Missions::Saved.ActiveMissions.empty());
}

TEST_F(MissionTest, MasteryGivesItsPrizeOnceAndThenSmallOnes) {
    OpenCamp();
    const std::uint64_t fire = Hatch("Dragon_Crimson_4").GUID(), leaf = Hatch("Dragon_Leaf_4").GUID();
    const DragonMission& mission = Mission("Mission_01");
    const auto play = [&](int points) {
        ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {fire, leaf})));
        auto& running = *Missions::GetActiveMission("Mission_01");
        running.FreeRewards = {{"DragonMission_Mastery_Point", points, 0}};
        // A start at zero puts the end far in the past, so the mission can be claimed without
        // moving the clock.
        running.StartTimeSeconds = 0;
        ASSERT_TRUE(Missions::TryCompleteDragonMission("Mission_01"));
    };
    auto& progress = Missions::GetOrCreateMissionProgression("Mission_01");
    // The reference stays in use through both rounds below, so the values checked are those the
    // manager itself changes.
    progress.MasteryScore = progress.EarnedMasteryBadges = 3; // two dragons go from here on
    Missions::Saved.NumBadges = 1;
    progress.EarnedMasteryBadges = 1;
    const int eggs = CountThings(mission.GrandPrize);
    // 3 points and 13 more are 16. Mastery is reached at 15, which gives the grand prize and
    // leaves 1 point over.
    play(13);
    // One badge was counted as earned, so the two missing ones are added, not all three.
    EXPECT_EQ(Missions::Saved.NumBadges, 3);
    EXPECT_EQ(CountThings(mission.GrandPrize), eggs + mission.GrandPrizeQuantity);
    EXPECT_EQ(progress.MasteryScore, 1) << "what is over counts on";
    EXPECT_TRUE(Missions::HasMasteredMission(mission));
    // Points for two small prizes: each brings one more of the same thing, the 1 point over stays,
    // and there are no further badges.
    play(2 * mission.GrindableRewardMasteryPoints);
    EXPECT_EQ(CountThings(mission.GrandPrize), eggs + mission.GrandPrizeQuantity + 2);
    EXPECT_EQ(progress.MasteryScore, 1);
    EXPECT_EQ(Missions::Saved.NumBadges, 3);
}

TEST_F(MissionTest, DamagedNumbersKeepNoMissionFromItsEnd) {
    OpenCamp();
    constexpr int k_huge = 2'000'000'000;
    SaveData_DragonMissions& saved = Missions::Saved;
    // A start time at the lowest possible number overflows when it is subtracted carelessly, and
    // the slots hold a negative number, a repeated one and one beyond the three boxes.
    saved.ActiveMissions = {{.MissionId = "Mission_01",
                             .StartTimeSeconds = std::numeric_limits<std::int64_t>::min(),
                             .FreeRewards = {{"Chest_1", k_huge, 0}, {"Chest_2", 1, 0}},
                             .PremiumRewards = {{"Chest_3", 1, 0}},
                             .InProgressRewardScreen = {.RevealedSlots = {-5, 0, 0, 7, 1, 2}}}};
    saved.MissionProgression["Mission_01"] = {
        .MasteryScore = 20, .EarnedMasteryBadges = 3, .DidGrantFinalMasteryReward = true};
    saved.NumBadges = -k_huge;
    saved.BoosterInventory["Booster_01"].InventoryCount = -k_huge;
    saved.FTUEState.FTUEState = SaveData_DragonMissionFTUE::DragonMissionFTUEState(77);
    // Sends the values through the same way as a loaded save, which is where they are put right;
    // saved refers to the live record and shows the result.
    PlayerFile::All().at(SaveData_DragonMissions::FileID).Restore(Export(saved));

    // Counted anew from the badges that the missions themselves record, here 3 from one mission.
    EXPECT_EQ(saved.NumBadges, 3);
    EXPECT_EQ(Missions::GetBoosterInventoryCount("Booster_01"), 0) << "else a bought one wouldn't count";
    // A step that doesn't exist is taken as the end of the introduction, so the player isn't stuck
    // in it.
    EXPECT_EQ(saved.FTUEState.FTUEState, SaveData_DragonMissionFTUE::DragonMissionFTUEState::FTUEComplete);
    const int bought = CountThings("Chest_3");
    ASSERT_TRUE(Missions::TryCompleteDragonMission("Mission_01"));
    // Of the damaged slots 0, 1 and 2 remain, which are all three boxes. So the premium chest
    // counts as bought and has to be given.
    EXPECT_EQ(CountThings("Chest_3"), bought + 1);
    EXPECT_EQ(saved.MissionProgression["Mission_01"].MasteryScore, 20) << "no prize, no points for it";
}

TEST_F(MissionTest, AltarsAreFilledWithWhomIsSparedBest) {
    OpenCamp();
    const std::uint64_t fire = Hatch("Dragon_Crimson_2").GUID(), both = Hatch("Dragon_Violet_2").GUID();
    // The violet dragon can now stand in for either element, so it competes with the crimson one
    // for the fire altar.
    GameData::ChainIdToBreed.at("Obj/Chain/Dragon_Violet").attributes = {DragonMissionDragonAttribute::Fire,
                                                                         DragonMissionDragonAttribute::Water};
    const auto fill = [&](int power) {
        // Changes the shared definition, so the power set by the last call still holds in the
        // second half of the test.
        MatchObjectDefinition::Find("Dragon_Violet_2")->DragonPower = power;
        MissionPreparation altars("Mission_05"); // for a fire dragon and another one
        altars.Autofill();
        // Nothing better may be left to fill in after Autofill, or the player would be offered it
        // again without any change.
        EXPECT_FALSE(altars.CanAutofill());
        return std::pair(altars.assigned[0].own, altars.assigned[1].own);
    };
    const int same = MatchObjectDefinition::Find("Dragon_Crimson_2")->DragonPower;
    // With equal power the pure fire dragon takes the fire altar, and the one with two elements is
    // kept for the open place.
    EXPECT_EQ(fill(same), std::pair(fire, both));
    EXPECT_EQ(fill(same + 1), std::pair(both, fire)) << "a stronger one takes the place of its element";

    MissionPreparation altars("Mission_05");
    altars.Autofill();
    // From here on the dragon on altar 0 is up for replacement and no longer counts in the
    // assigned power.
    altars.Select(0);
    const int others = altars.AssignedPower();
    altars.pending = {};
    EXPECT_EQ(altars.PowerWithPending(), others) << "who is being replaced doesn't count";
    altars.Deselect();
    EXPECT_EQ(altars.assigned[0].own, both) << "nothing was decided";
}

// A player who looks in once a day sends whom it takes for the most boxes, and buys nothing.
class MissionMonth : public MissionTest {
protected:
    // The tier that the team's power reaches at the present mastery level, used as the number of
    // free boxes it will earn.
    int Boxes(const DragonMissionParams& chosen) {
        const DragonMission& mission = Mission(chosen.MissionId);
        return Missions::GetSuccessMeterTier(mission, Missions::GetCurrentMasteryLevel(mission),
                                             Missions::GetDragonPower(chosen));
    }
    // Starts from the best team and then swaps each place for a dragon that earns as many boxes. A
    // later match replaces an earlier one, so the last that fits stays. Each trial includes the
    // swaps made before it, and the check of requirements keeps one dragon from standing in two
    // places.
    DragonMissionParams Team(const std::string& missionId) {
        MissionPreparation altars(missionId);
        altars.Autofill();
        DragonMissionParams chosen = altars.Chosen();
        const int boxes = Boxes(chosen);
        for (auto& [place, dragon] : chosen.AssignedDragons) // spares the strong ones
            for (const SaveData_DrawnObject& weaker : altars.Eligible(place)) {
                DragonMissionParams other = chosen;
                other.AssignedDragons[place] = weaker.m_guid;
                if (Missions::DoDragonsSatisfyMissionRequirements(other) && Boxes(other) == boxes)
                    dragon = weaker.m_guid;
            }
        return chosen;
    }
    std::vector<std::string> OpenMissions() { // what isn't mastered comes first
        std::vector<std::string> open;
        for (const auto& [id, world] : DragonMissionTables::Get().worlds)
            if (Missions::IsWorldUnlocked(world))
                open.insert(open.end(), world.Missions.begin(), world.Missions.end());
        // Stable, so that missions keep the order of the tables within both groups and the month
        // runs the same way each time.
        std::ranges::stable_partition(
            open, [](const std::string& id) { return !Missions::HasMasteredMission(Mission(id)); });
        return open;
    }
};

TEST_F(MissionMonth, IsWorthItsEnergy) {
    OpenCamp();
    for (const char* kind : {"Dragon_Crimson_3", "Dragon_Leaf_3", "Dragon_Water_2", "Dragon_Water_2",
                             "Dragon_Leaf_2", "Dragon_Crimson_2", "Dragon_Crimson_1", "Dragon_Leaf_1"})
        Hatch(kind);
    int boxes = 0, runs = 0, energy = 0;
    for (int day = 0; day < 30; ++day) {
        // On the days 4, 9, 14, 19, 24 and 29, so three dragons join six times.
        if (day % 5 == 4) // his dragons grow
            for (const char* kind : {"Dragon_Crimson_4", "Dragon_Water_3", "Dragon_Stone_2"}) Hatch(kind);
        // Goes over a copy, because completing a mission takes it out of the list. A day is long
        // enough for each of them to be over.
        for (const auto& running : std::vector(Missions::Saved.ActiveMissions))
            ASSERT_TRUE(Missions::TryCompleteDragonMission(running.MissionId)) << "day " << day;
        for (const std::string& id : OpenMissions()) {
            const int before = Energy();
            // A refused start is no fault here: energy or free dragons may have run out, and a
            // cheaper mission further on may still go.
            if (Missions::AtMaxActiveMissions() || !Missions::TryStartDragonMission(Team(id))) continue;
            boxes += int(Missions::GetActiveMission(id)->FreeRewards.size());
            // Measured by what is really gone, not by the price in the table.
            energy += before - Energy();
            ++runs;
        }
        Advance(TimeSpan::FromHours(24));
        // The clock alone runs nothing; a few frames are needed for the energy to refill.
        Run(0.2f);
    }
    // Limits for the balance of the game, not exact results: over 30 days 80 runs are between two
    // and three a day, so a change to the tables that makes missions poorer or dearer shows up
    // here.
    EXPECT_GE(runs, 80);
    EXPECT_GE(float(boxes) / float(runs), 3.2f) << "free ones in each";
    EXPECT_LE(float(energy) / float(boxes), 1.5f) << "for each box";
    EXPECT_GE(Missions::Saved.NumBadges, 13) << "three worlds are open";
    EXPECT_EQ(Energy(), 20) << "it refills each day";
}

} // namespace
} // namespace game
