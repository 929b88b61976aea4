/*
 * Tests what a watched video brings: duplicates, skipped goals, shorter chest times and discounts.
 * Most tests replace the real videos with ShortVideos, whose result comes at once; the one about
 * leaving a video keeps the default player, because it needs time to interrupt it. The clock is
 * moved by hand to pass waiting times and days. Frames() or Run() after each step lets the game
 * take in the result before it is checked.
 */
#include "assembly/StartUp.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "features/ads/W2EManager.h"
#include "features/chests/VictoryChestManager.h"
#include "game/Game.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "platform/ads/RewardedVideos.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/GameTest.h"

namespace game {
namespace {

// Over as soon as it has begun.
class ShortVideos : public platform::RewardedVideos {
public:
    bool IsReady() const override { return true; }
    // Reports a completed video before Show() returns, so the caller gets its answer while still
    // inside its own call.
    void Show(const std::string&, std::function<void(bool)> closed) override { closed(true); }
};

// Three a day, with a minute between them, for what costs up to 30 gems.
TEST_F(GameTest, VideosForDuplicatesAreRationed) {
    platform::RewardedVideos::Use(std::make_unique<ShortVideos>());
    StartUp("Level_Home");
    Frames(5);
    W2EManager& videos = W2EManager::Instance();
    constexpr auto feature = W2EManager::Feature::DuplicateItem;
    const auto pass = [](double minutes) { engine::Clock::Advance(engine::TimeSpan::FromMinutes(minutes)); };
    int watched = 0;
    // Returns whether a video was played, while the callback counts the rewards separately. The
    // total of 4 at the end shows that refused attempts gave nothing.
    const auto watch = [&](int gems) {
        const bool played = videos.TryPlayW2EVideo(feature, gems, [&] { return ++watched > 0; });
        Frames();
        return played;
    };

    EXPECT_FALSE(watch(16));
    EXPECT_TRUE(watch(15));
    // Refused because no time has passed since the last one. Two more with pauses of two minutes
    // then use up the three for the day, and even an hour's wait doesn't help.
    EXPECT_FALSE(watch(5));
    for (int i = 0; i < 2; ++i) {
        pass(2);
        Frames();
        EXPECT_TRUE(watch(5));
    }
    pass(60);
    Frames();
    EXPECT_FALSE(watch(5));
    // Clears the state in memory before loading the save. The refusal that follows can then only
    // come from the saved count.
    videos.OnLoad({}); // another run of the game
    VGSaveLoad::LoadEssentials();
    EXPECT_FALSE(watch(5));
    pass(24 * 60);
    Frames();
    EXPECT_TRUE(watch(5));
    EXPECT_EQ(watched, 4);

    constexpr double k_year = 365 * 24 * 60;
    // After a jump in either direction one video is allowed and the next must wait. Going back
    // leaves saved times in the future, which mustn't lock the player out for a year.
    for (const double minutes : {k_year, -k_year}) { // the clock was ahead once
        pass(minutes);
        Frames();
        EXPECT_TRUE(watch(5));
        EXPECT_FALSE(watch(5));
    }
}

TEST_F(GameTest, AVideoSkipsAGoalOfTheCamp) {
    platform::RewardedVideos::Use(std::make_unique<ShortVideos>());
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    Press("Goal1");
    Run(0.5f);
    const Goal& goal = *GoalManager::GetActiveStarQuest(0);
    ASSERT_TRUE(goal.CanPayToSkip());
    Picture("goal_video.png");
    Press("Video/Available");
    Run(0.5f);
    EXPECT_TRUE(goal.Complete);
    EXPECT_FALSE(IsSeen("Video/Available")) << "there is nothing left to skip";
}

TEST_F(GameTest, AVideoOpensAChestSoonerUnlessItLastsLonger) {
    platform::RewardedVideos::Use(std::make_unique<ShortVideos>());
    StartUp("Level_Home");
    Frames(5);
    for (const char* kind : {"VictoryChest_T2", "VictoryChest_T3_Big"})
        VictoryChestManager::AddNewChestToInventory(*MatchObjectDefinition::Find(kind));
    ASSERT_TRUE(VictoryChestManager::StartUnlocking(0));
    // For the first chest a video would save no time at all.
    EXPECT_EQ(VictoryChestManager::GetTimeSavedByVideo(0), engine::TimeSpan());
    engine::Clock::Advance(engine::TimeSpan::FromMinutes(2));
    ASSERT_TRUE(VictoryChestManager::StartUnlocking(1));
    const engine::TimeSpan before = VictoryChestManager::GetTimeLeft(1);
    VictoryChestManager::WatchVideo(1);
    Frames();
    // The video takes off half of what was left; the tolerance of 2 seconds allows for the frames
    // that ran in between.
    EXPECT_NEAR(VictoryChestManager::GetTimeLeft(1).TotalSeconds(), before.TotalSeconds() / 2, 2);
}

TEST_F(GameTest, AVideoThatIsLeftEarnsNothing) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    Press("Goal1");
    Run(0.5f);
    const Goal& goal = *GoalManager::GetActiveStarQuest(0);
    Press("Video/Available");
    Run(1);
    PressKey(engine::Key::Escape);
    // Longer than a whole video, so a reward that came late in spite of the early exit would show
    // here.
    Run(12);
    EXPECT_TRUE(Game::InHomeCampArea());
    EXPECT_FALSE(goal.Complete);
    Press("BT_ConfirmButtonPressed"); // there is no gift
    Run(1);

    Press("Video/Available");
    Run(1);
    // Leaves the camp while the video is running. It may play to its end, but the goal stays open,
    // and the watch count of 0 shows that the player loses no attempt.
    Game::Request_LoadWorldMap(); // as a live event that is over does
    Run(12);
    EXPECT_FALSE(goal.Complete);
    Press("BT_ConfirmButtonPressed"); // it came too late
    const SaveData_W2E watched = W2EManager::Instance().GetSaveDataObject();
    EXPECT_EQ(watched.FeatureStates.Get(W2EFeature::QuestSkip).ActiveWatchCount, 0);
}

TEST_F(GameTest, AVideoTakesOffWhatTheTablesSay) {
    W2EDiscounts discounts;
    discounts.Load();
    EXPECT_EQ(discounts.GemCost("Half", 25), 12); // halves go to the even neighbour
    EXPECT_EQ(discounts.GemCost("Half", 27), 14);
    EXPECT_EQ(discounts.GemCost("Free", 27), 0);
    EXPECT_EQ(discounts.GemCost("", 27), 27);
    constexpr int k_hour = 3600;
    // Both results are one hour less: 2 hours become 1 and 4 become 3, so the longer time isn't
    // halved.
    EXPECT_EQ(discounts.Seconds("Chests", 2 * k_hour), k_hour);
    EXPECT_EQ(discounts.Seconds("Chests", 4 * k_hour), 3 * k_hour);
}

} // namespace
} // namespace game
