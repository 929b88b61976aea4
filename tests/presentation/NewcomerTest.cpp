#include "assembly/StartUp.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "presentation/TomeTipManager.h"
#include "tests/GameTest.h"

namespace game {
namespace {

// Knows nothing, reads nothing, and does only what the hand shows.
class Newcomer : public GameTest {
protected:
    static const engine::Object* Hand() { return engine::Scene::Find("Hint_Hand"); }
    static Vec2 OnScreen(Vec2 place) { return CameraManager::Camera()->WorldToScreen(engine::Vec3(place)); }

    bool IsPlaying() const { return Game::CurrentLevel()->State() == LevelStateID::Playing; }
    // Nor does he stay for stars.
    bool CloseTip() {
        for (const char* button : {"Buttons/Done", "TextBox/Continue", "BT_RedButtonPressed"}) {
            if (!IsSeen(button)) continue;
            Press(button);
            Run(0.5f);
            return true;
        }
        return false;
    }
    // False when it shows nothing any more.
    bool WaitForTheHand() {
        for (int frame = 0; frame < 900 && !Hand(); ++frame) {
            CloseTip();
            Frames(1);
        }
        return Hand();
    }
    void DoWhatItShows() {
        const Vec2 from = Hand()->Position().XY() + Vec2{0.1f, 0.1f};
        Run(1.1f);
        if (CloseTip() || !Hand()) return;
        Drag(OnScreen(from), OnScreen(Hand()->Position().XY()), 0.8f);
        Run(1);
    }
};

TEST_F(Newcomer, FinishesTheFirstLevelsByTheHandAlone) {
    StartUp();
    Run(2);
    for (const char* level : {"Level_Start_1", "Level_Start_2", "Level_Start_3", "Level_Start_4",
                              "Level_Grasslands_1", "Level_Grasslands_2", "Level_Grasslands_3"}) {
        if (Game::CurrentLevel()->ID != level) {
            Game::LoadLevel(level);
            Run(3);
        }
        while (IsPlaying() && WaitForTheHand()) DoWhatItShows();
        Picture(std::string("newcomer_") + level + ".png");
        EXPECT_EQ(Game::CurrentLevel()->State(), LevelStateID::Complete) << level;
    }
}

TEST_F(Newcomer, IsShownFiveWhereAStarAsksForFive) {
    StartUp("Level_Start_3");
    ASSERT_TRUE(WaitForTheHand());
    DoWhatItShows();
    EXPECT_TRUE(GoalManager::GetActiveStarQuest(0)->Complete);
}

TEST_F(Newcomer, HearsOfGreyLandOnceNothingElseMerges) {
    StartUp("Level_Grasslands_3");
    ASSERT_TRUE(WaitForTheHand());
    EXPECT_FALSE(TomeTipManager::EverShown("Tip_GreyLand")) << "there are other merges";
    std::map<const MatchObjectDefinition*, int> living;
    for (DrawnObject* object : std::vector<DrawnObject*>(DrawnObject::All()))
        if (object->Definition && object->Definition->Matchable() && !object->Dead() &&
            ++living[object->Definition] > 2)
            object->DestroyDrawnObject(DeathReasonID::CheatUsed);
    for (int seconds = 0; seconds < 20 && !TomeTipManager::AnyTutorialShowing(); ++seconds) Run(1);
    ASSERT_TRUE(TomeTipManager::AnyTutorialShowing());
    Run(1);
    Picture("tip_grey_land.png");
    CloseTip();
    EXPECT_TRUE(TomeTipManager::EverShown("Tip_GreyLand"));
    EXPECT_TRUE(WaitForTheHand()) << "it shows where";
}

TEST_F(Newcomer, IsShownNothingElseWhileASignWaitsForATap) {
    StartUp("Level_Dawn_3");
    Run(2);
    DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
    for (int seconds = 0; seconds < 60; ++seconds) {
        CloseTip();
        Run(1);
    }
    ASSERT_TRUE(Component_FogArea::AnyCallsForTap()) << "the dragon is strong enough";
    EXPECT_FALSE(Hand());
}

// Who moves the view or touches something is thinking, too.
TEST_F(Newcomer, HasTimeToThinkInALaterLevel) {
    StartUp("Level_Noon_4");
    Run(2);
    TomeTipManager::SaveCompletedState("Tip_WindGifts"); // it would come meanwhile
    CloseTip();
    Run(20);
    Tap({640, 60});
    Run(20);
    EXPECT_FALSE(Hand());
    Run(12);
    EXPECT_TRUE(Hand());
}

} // namespace
} // namespace game
