/*
 * Tests the short scenes in which the game takes the camera from the player: how they begin, what
 * they hold back meanwhile and how they give the camera back. The fixture starts the game without
 * tutorials, so that no tip gets in between. Each test starts a scene, lets a measured time pass
 * and compares camera, display and popups with what they were. Only the last one leaves the start
 * to the game, by loading the world map after a victory.
 */
#include "presentation/VGCinematicController.h"

#include "assembly/StartUp.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/input/Input.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapLocation.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/CinematicsData.h"
#include "presentation/TomeTipManager.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class CinematicTest : public GameTest {
protected:
    CinematicTest() {
        StartUp();
        Game::TutorialOn = false;
        Run(1);
        TomeTipManager::ResetAllProgress();
    }
    static Vec2 Camera() { return CameraManager::Instance()->Position2D(); }
};

TEST_F(CinematicTest, TakesTheCameraAndGivesItBack) {
    const float zoom = CameraManager::Instance()->Zoom();
    // Away from where the camera is now, so that standing still can't pass for arriving.
    const Vec2 place = Camera() + Vec2{1, 0.5f};
    const CinematicsData glide{
        .ID = "Glide", .ScreenPosition = place, .Zoom = 3, .TransitionDuration = 1, .CinematicDuration = 1};
    int completed = 0, refused = 0;
    EXPECT_TRUE(VGCinematicController::TryStartCinematic(glide, [&] { ++completed; }));
    EXPECT_FALSE(VGCinematicController::TryStartCinematic(glide, [&] { ++refused; })) << "one at a time";
    // One second to get there and one to stay: 1.5 falls into the middle of the stay. The three
    // seconds further down leave enough for the way back.
    Run(1.5f);
    Picture("cinematic.png");
    EXPECT_LT(Distance(Camera(), place), 0.05f);
    EXPECT_NEAR(CameraManager::Instance()->Zoom(), 3, 0.01f);
    EXPECT_FALSE(IsSeen("Place/Settings")) << "the display around the board has gone";
    PressKey(engine::Key::Escape);
    EXPECT_FALSE(PopupManager::CurrentDefinition()) << "nobody leaves the level before it has ended";
    Run(3);
    EXPECT_FALSE(VGCinematicController::IsInCinematic()) << "it ends by itself";
    EXPECT_NEAR(CameraManager::Instance()->Zoom(), zoom, 0.01f);
    EXPECT_EQ(completed, 1);
    // The callback of a scene that was refused must not run later either, when the accepted one
    // ends.
    EXPECT_EQ(refused, 0);
}

TEST_F(CinematicTest, WhoeverReachesForSomethingHasSeenEnough) {
    const CameraManager& camera = *CameraManager::Instance();
    const float zoom = camera.Zoom();
    ASSERT_TRUE(VGCinematicController::TryStartCinematicZoom(1, 3));
    VGCinematicController::EndCinematic(5, true);
    Run(0.6f);
    // Touches while the camera is still under way, so the zoom held here lies short of the old
    // one.
    TouchDown({640, 360});
    const float held = camera.Zoom();
    EXPECT_LT(held, zoom);
    EXPECT_FALSE(VGCinematicController::TryStartCinematicZoom(1, 2));
    Run(1);
    // Compared exactly, since nothing may move the camera while the finger is down.
    EXPECT_EQ(camera.Zoom(), held);
    EXPECT_FALSE(VGCinematicController::IsInCinematic());
    EXPECT_FALSE(VGCinematicController::TryStartCinematicZoom(1, 2)) << "he still holds it";
    TouchUp();
    // Once released, the camera returns to its old zoom without being asked.
    Run(2.5f);
    EXPECT_NEAR(camera.Zoom(), zoom, 0.01f);
    EXPECT_TRUE(IsSeen("Place/Settings"));
}

TEST_F(CinematicTest, ATakeoverStaysUntilThePlayerHasUnderstood) {
    ASSERT_TRUE(
        VGCinematicController::TryStartCinematic({.ID = "First", .screenTakeoverId = "TutorialMerge"}));
    Run(1.6f);
    Picture("takeover.png");
    EXPECT_FALSE(VGCinematicController::TryStartCinematicZoom(1, 2));
    // Far longer than the other scenes last, to show that no time limit ends this one, only the
    // button.
    Run(5);
    Press("Takeover/Okay");
    Run(1);
    EXPECT_FALSE(IsSeen("Takeover/Okay"));
    EXPECT_TRUE(VGCinematicController::TryStartCinematicZoom(1, 2));
}

// The way leads on behind the camera's back, so it looks there first.
TEST_F(CinematicTest, TheMapShowsTheCampThatHasOpened) {
    Game::TutorialOn = true;
    // Home counts as opened once a level that leads to it has been won, so one of its parents gets
    // the victory.
    LevelData& won = *LevelDataManager::Find(Globals::k_homeLevelID)->Parents.front();
    won.TimesWon = 1;
    // Set before the map is loaded, which is when the map looks for something new to show.
    Game::m_levelIDJustCompletedForFirstTime = won.LevelID;
    Game::Request_LoadWorldMap();
    Run(5);
    // The map's places can only be asked for now that the map has loaded.
    const Vec2 camp =
        WorldMapManager::Instance()->GetLocationForLevelID(Globals::k_homeLevelID)->Owner()->Position().XY();
    EXPECT_TRUE(VGCinematicController::IsInCinematic());
    EXPECT_FALSE(TomeTipManager::AnyTutorialShowing()) << "one thing after the other";
    EXPECT_NEAR(Camera().x, camp.x, 0.1f);
    Run(3);
    Picture("map_camp_opened.png");
    EXPECT_FALSE(VGCinematicController::IsInCinematic());
    EXPECT_TRUE(TomeTipManager::AnyTutorialShowing());
}

} // namespace
} // namespace game
