/*
 * Plays the dragon missions through their screens: it presses buttons by name, lets the game run
 * so that animations and popups can follow, and then checks the saved missions, the gems or what
 * is on show. The tests begin with OpenCamp and mostly go on with OpenMap, which leaves the game
 * on the missions' world map. They share the static state in Missions::Saved, which some of them
 * write directly to reach a situation without playing up to it. Run and Frames let the game itself
 * go on, while Wait is what carries a mission to its end. Pictures are taken along the way.
 */
#include "engine/input/Input.h"
#include "engine/object/Scene.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/dragon_missions/DragonMissionsWorldMapManager.h"
#include "features/dragon_missions/MissionBoxes.h"
#include "features/dragon_missions/MissionCompleteScreen.h"
#include "presentation/TomeTipManager.h"
#include "tests/features/dragon_missions/MissionFixture.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupFactory.h"

namespace game {
namespace {

using Missions = DragonMissionsManager;
using FTUE = Missions::FTUE;

class MissionScreens : public MissionTest {
protected:
    void OpenMap() {
        // The state is checked only after the run, since the map needs time to open. A failed
        // ASSERT here leaves just this helper, and the calling test goes on.
        Missions::OpenWorldMap();
        Run(3);
        ASSERT_EQ(Game::GameState(), GameStateID::InDragonMissionsWorldMap);
    }
    // Hides the inherited method of the same name to add a second of settling and the prefix, so
    // "map" becomes "missions_map". Calls to Picture bypass this and give the full file name.
    void Pictures(const std::string& name) {
        Run(1);
        MissionTest::Pictures("missions_" + name);
    }
};

TEST_F(MissionScreens, LeadFromTheCampToAPrizeAndBack) {
    OpenCamp();
    for (const char* kind :
         {"Dragon_Crimson_4", "Dragon_Leaf_3", "Dragon_Water_3", "Dragon_Violet_2", "Dragon_Stone_2"})
        Hatch(kind);
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 100, true);
    OpenMap();
    Pictures("map");
    Press("Info");
    Pictures("info");
    Press("Okay");
    Run(0.5f);
    Press("Find");
    Pictures("world");
    Press("MissionCard");
    Pictures("prepare");
    Press("Altar/Touch");
    Pictures("dragons");
    Press("DragonCard");
    Run(0.5f);
    Picture("missions_chosen.png");
    Press("DragonSelect/Add");
    Run(0.5f);
    Press("BoosterPlace");
    Pictures("boosters");
    Press("BoosterCard");
    Press("BoosterSelect/Add");
    Run(1);
    Press("Confirm");
    Run(0.5f);
    Press("Fill");
    Pictures("ready");
    Press("Start");
    Run(1);
    // Guards the later calls of front(), which need a mission in the list.
    ASSERT_EQ(Missions::Saved.ActiveMissions.size(), 1);
    Pictures("running");
    Press("Skip");
    Run(1);
    Picture("missions_skip.png");
    EXPECT_TRUE(IsSeen("Confirm")) << "gems aren't spent by a slip of the finger";
    // Leaves the question unanswered, so the mission keeps running and has to be waited for.
    PressKey(engine::Key::Escape);
    Run(1);
    Wait(3600);
    Run(1);
    Press("Claim");
    Pictures("boxes");
    const std::string id = Missions::Saved.ActiveMissions.front().MissionId;
    const MissionBoxes boxes(Missions::Saved.ActiveMissions.front());
    // FreeLeft decides when to stop. The limit of 10 ends the loop even if a box never opens, so
    // the test fails instead of hanging.
    for (int box = 0; box < 10 && boxes.FreeLeft() > 0; ++box) {
        // The scroll of the box before must be gone by now, or the tap would meet it instead of a
        // box.
        EXPECT_FALSE(IsSeen("Earned"));
        Tap(PlaceOf("RewardBox/Look/Box"));
        Run(0.2f);
        if (box == 0) Picture("missions_shot.png");
        Run(4);
        if (IsSeen("Earned")) {
            Picture("missions_scroll.png");
            Press("Earned");
        }
        Frames(3);
    }
    Pictures("opened");
    Press("Pane/Claim");
    Run(1);
    EXPECT_TRUE(Missions::Saved.ActiveMissions.empty());
    // One Escape for each screen between here and the camp.
    PressKey(engine::Key::Escape);
    Run(1);
    PressKey(engine::Key::Escape);
    Run(4);
    EXPECT_TRUE(Game::InHomeCampArea());
    Picture("missions_camp.png");
}

TEST_F(MissionScreens, CelebrateWhatIsEarned) {
    OpenCamp();
    const std::uint64_t fire = Hatch("Dragon_Crimson_4").GUID(), leaf = Hatch("Dragon_Leaf_3").GUID();
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {fire})));
    auto& mission = *Missions::GetActiveMission("Mission_01");
    // Replaces the free rewards, so that the single scroll and the mastery that follows from it
    // don't depend on chance.
    mission.FreeRewards = {{"DragonMission_Mastery_Point", 20, 0}};
    Wait(60);
    OpenMap();
    Pictures("claimable");
    Press("Claim");
    Run(1);
    Wait(-60); // a corrected clock takes nothing back
    Tap(PlaceOf("RewardBox/Look/Box"));
    Run(4);
    Picture("missions_scroll.png");
    Press("Earned");
    Frames(3);
    Press("Pane/Claim");
    Run(1);
    Pictures("prize");
    Press("Okay");
    Run(2);
    Pictures("mastered");
    EXPECT_TRUE(Missions::HasMasteredMission(Mission("Mission_01")));
    // The 20 points from the one box are expected to bring the mission all the way to mastery,
    // which counts as three badges.
    EXPECT_EQ(Missions::Saved.NumBadges, 3);

    Press("MissionCard");
    Press("Altar/Touch");
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 500, true);
    Press("ForHire");
    Pictures("hire");
    Press("DragonCard");
    Press("DragonSelect/Add");
    Run(1);
    Press("Fill");
    Run(1);
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_TRUE(IsSeen("MissionCard")) << "back to the world";
    // Written straight into the save, past TryStartDragonMission, so one dragon can stand in all
    // three missions at once. Mission_01 has been claimed by now, which leaves these three as the
    // running ones.
    for (const char* id : {"Mission_02", "Mission_03", "Mission_04"})
        Missions::Saved.ActiveMissions.push_back({.MissionId = id,
                                                  .StartTimeSeconds = Missions::Now(),
                                                  .AssignedDragons = {std::to_string(leaf)}});
    // Leaves the world and enters it again, so that its screen is opened with the new missions
    // already in the save.
    PressKey(engine::Key::Escape);
    Run(1);
    Press("Find");
    Run(1);
    Press("MissionCard");
    Pictures("full");
}

TEST_F(MissionScreens, SellNoBoxToWhoTapsThemFast) {
    OpenCamp();
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {Hatch("Dragon_Crimson_4").GUID()})));
    auto& mission = *Missions::GetActiveMission("Mission_01");
    // One free and two premium rewards make the three boxes counted below.
    mission.FreeRewards = {{"Magic_Coin_2_Root", 1, 0}};
    mission.PremiumRewards = {{"Magic_Coin_2_Root", 1, 0}, {"Magic_Coin_2_Root", 1, 0}};
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 100, true);
    Wait(60);
    OpenMap();
    Press("Claim");
    Run(1);
    const auto boxes = engine::Scene::FindAll<DragonMissionRewardView>();
    ASSERT_EQ(boxes.size(), 3u);
    // Calls the boxes directly instead of tapping the screen, so all three are hit within the same
    // frame, faster than any finger.
    const auto tapAll = [&] {
        for (auto* box : boxes) box->tapped();
    };
    for (int i = 0; i < 10; ++i) { // the first is open by then
        tapAll();
        Run(0.1f);
    }
    // Thirty taps within about a second, 20 of them on premium boxes, must not cost a gem.
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 100);
    Run(4);
    boxes[2]->tapped(); // now it has a price
    EXPECT_LT(Currencies::GetCurrencyAmount(CurrencyID::Premium), 100);
}

TEST_F(MissionScreens, LeadOnceToTheGemsThatABoosterLacks) {
    OpenCamp();
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 0, true);
    OpenMap();
    // Opens the preparation directly, without the way through the world and its mission card.
    PopupFactory::ShowDragonMissionsPrep("Mission_01");
    Run(1);
    for (const char* button : {"BoosterPlace", "BoosterCard", "BoosterSelect/Add", "Confirm"}) {
        Press(button);
        Run(1);
    }
    EXPECT_EQ(TextOf("Header"), "Not enough gems");
    // Two Escapes are enough only if each popup was opened once. A second shop behind the first
    // would still be the current popup at the check below.
    for (int popup = 0; popup < 2; ++popup) { // that, and the shop
        PressKey(engine::Key::Escape);
        Run(1);
    }
    EXPECT_FALSE(PopupManager::CurrentDefinition());
}

TEST_F(MissionScreens, CountEachScrollOnceThoughTheNextComesWhileItLands) {
    OpenCamp();
    ASSERT_TRUE(Missions::TryStartDragonMission(Choose("Mission_01", {Hatch("Dragon_Crimson_4").GUID()})));
    auto& mission = *Missions::GetActiveMission("Mission_01");
    mission.AssignedDragons.clear(); // nobody shoots: the boxes open at once
    // Three equal boxes of one point each, with no premium ones beside them, so every box found
    // below can be opened for free.
    mission.FreeRewards.assign(3, {"DragonMission_Mastery_Point", 1, 0});
    mission.PremiumRewards.clear();
    Wait(60);
    OpenMap();
    Press("Claim");
    Run(1);
    for (auto* box : engine::Scene::FindAll<DragonMissionRewardView>()) {
        box->tapped();
        // Short enough that the next box is tapped while the scroll before it is still on its way,
        // yet long enough for that scroll to have set out.
        Run(1.45f);
    }
    Run(1);
    // The last scroll may or may not have closed by itself, and both are fine.
    if (IsSeen("Earned")) Press("Earned");
    Press("Pane/Claim");
    Run(1);
    // The mission leaves the list only when the claim goes through, so this also shows that the
    // overlapping scrolls didn't block it.
    EXPECT_TRUE(Missions::Saved.ActiveMissions.empty());
}

TEST_F(MissionScreens, HaveRoomForTheirTextsInEveryLanguage) {
    OpenCamp();
    OpenMap();
    engine::Object* screens = UIPanelManager::GetRootTransform(UIPanelType::UGUI_DragonMissions);
    ForEveryLanguageAndShape([&](const std::string& where) {
        // Lets the new screen lay itself out, measures its texts and then removes it, so that the
        // next check doesn't measure this one again. The place and the screen's id go into the
        // message of a failure.
        const auto check = [&](const std::string& screen) {
            Frames(3);
            ExpectTextsFit(*screens, where + screen + " ");
            screens->DestroyChildren();
        };
        for (const auto& [id, world] : DragonMissionTables::Get().worlds) {
            PopupFactory::ShowDragonMissions(id);
            check(id);
            // Takes the first mission to stand for its world, so each world in the tables needs at
            // least one.
            PopupFactory::ShowDragonMissionsPrep(world.Missions.front());
            check(world.Missions.front());
        }
    });
}

// Without a dragon, or when the first mission is gone, what is explained can't be done.
TEST_F(MissionScreens, ExplanationsLeaveAWayOut) {
    OpenCamp(true, true);
    ASSERT_TRUE(Monster::Monsters.empty());
    // The step is set before the map opens, because opening it at this step leads straight to the
    // preparation, as the next check expects.
    Missions::Saved.FTUEState.FTUEState = FTUE::MissionPrep;
    OpenMap();
    ASSERT_TRUE(IsSeen("Altar/Touch"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_TRUE(IsSeen("MissionCard"));
    PressKey(engine::Key::Escape);
    Run(1);
    // Claims to be at the last step though no mission was ever started, which is the case of a
    // mission that is gone.
    Missions::Saved.FTUEState.FTUEState = FTUE::CompleteMission;
    Press("Find");
    Run(1);
    EXPECT_TRUE(IsSeen("MissionCard"));
}

// The whole first mission, as it is explained.
TEST_F(MissionScreens, AreExplainedStepByStep) {
    OpenCamp(true, true);
    for (const std::string tip : {"Dragon_Crimson_4", "Dragon_Leaf_3"}) Hatch(tip);
    const auto step = [] { return Missions::Saved.FTUEState.FTUEState; };
    // Pages through the tips until none is left, with a second before the first for it to appear.
    // The limit of 9 keeps a tip that won't close from holding the test forever.
    const auto read = [this] { // whatever is said
        Run(1);
        for (int i = 0; i < 9 && TomeTipManager::AnyTutorialShowing(); ++i) {
            Press(IsSeen("Buttons/Done") ? "Buttons/Done" : "Buttons/Next");
            Run(1);
        }
    };
    PopupManager::CloseAll();
    FeatureBeacon::PlaceAll();
    Run(14);
    read();
    ASSERT_EQ(step(), FTUE::TapBeacon);
    Picture("missions_beacon.png");
    FeatureBeacon::Of(FeatureBeaconType::DragonMissions)->OnTap();
    Run(3);
    ASSERT_EQ(step(), FTUE::MissionPrep);
    Picture("missions_first.png");
    Press("Altar/Touch"); // as the tip says, while it is still open
    Press("DragonCard");
    Run(1);
    // Makes sure that the Escape below closes the tip. Without a tip it would close the choice of
    // dragons, and there would be nothing to add.
    ASSERT_TRUE(TomeTipManager::AnyTutorialShowing());
    PressKey(engine::Key::Escape);
    Run(0.5f);
    Press("DragonSelect/Add");
    Run(1);
    Press("Start");
    Run(1);
    read();
    ASSERT_EQ(step(), FTUE::SkipMissionTimer);
    Picture("missions_first_runs.png");
    // In the explained mission the skip takes effect without a question, so Claim can follow at
    // once.
    Press("Skip");
    Run(1);
    Press("Claim");
    Run(1);
    const MissionBoxes boxes(Missions::Saved.ActiveMissions.front());
    for (int box = 0; box < 10 && boxes.FreeLeft() > 0; ++box) {
        Tap(PlaceOf("RewardBox/Look/Box"));
        Run(4);
        // Opening a box can bring up a tip, which has to be read before the scroll beneath can be
        // pressed.
        read();
        if (IsSeen("Earned")) Press("Earned");
        Frames(3);
    }
    ASSERT_EQ(step(), FTUE::CompleteMission) << "there is always a scroll in the first boxes";
    Press("Pane/Claim");
    Run(1);
    read();
    EXPECT_EQ(step(), FTUE::SelectWorld);
    Tap(PlaceOf("DragonMissions_Island_1"));
    Run(1);
    read();
    EXPECT_EQ(step(), FTUE::FTUEComplete);
}

} // namespace
} // namespace game
