/*
 * Checks the sale of land that lies under fog: that it needs its goal met, that the paid land
 * opens even if the program dies during the purchase, and that a second land is offered by a
 * button for a limited time. The tests meet goals by skipping them and tap the sign in the clouds
 * to open the dialog. Land counts as opened once its fog area is gone.
 */
#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/view/CameraManager.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "framework/services/VGServices.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "platform/store/LocalStore.h"
#include "tests/features/shop/CampShopping.h"

namespace game {
namespace {

struct PremiumLandTest : CampShopping {
    static constexpr FogGroupID k_land = FogGroupID::E;

    void TapItsSign() {
        const Component_FogArea* clouds = Board::Instance()->Fog()->GetFogArea(k_land);
        ASSERT_TRUE(clouds);
        const DrawnObject* sign = clouds->Get<DrawnObject>();
        CameraManager::Instance()->CenterAt(sign->Position2D());
        // The camera has to come to rest first, because the sign's place on the screen is worked
        // out from it.
        Run(0.5f);
        for (int i = 0; i < 2; ++i) Tap(CameraManager::Camera()->WorldToScreen(sign->DrawnCenter()));
        Run(1);
    }
    static void MeetItsGoal() { (*Game::CurrentLevel()->Data->FogGoals.Find(k_land))->Skip(false); }
};

TEST_F(PremiumLandTest, OpensForWhoPaidWhereverTheProgramWasKilled) {
    using platform::LocalStore;
    // 1 and 2 frames end the program while the purchase is under way. With 30 it has time to
    // finish, but the store hears no confirmation, so the next start meets a sale that still looks
    // open.
    for (const int framesToLive : {1, 2, 30}) {
        // Each round begins with a new player; land opened in an earlier round would prove
        // nothing.
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            MeetItsGoal();
            Run(5);
            TapItsSign();
            LocalStore::HearsConfirmations = framesToLive != 30;
            Press("Buy");
            Frames(framesToLive);
        });
        PlayEarlier([&] {
            OpenCamp();
            Run(60);
            EXPECT_FALSE(Board::Instance()->Fog()->GetFogArea(k_land)) << framesToLive;
        });
    }
}

TEST_F(PremiumLandTest, TheSecondHasAButtonWhileItCostsLess) {
    engine::Clock::Set(engine::DateTime(2018, 8, 9, 9, 0, 0, engine::DateKind::Utc)); // for an hour more
    OpenCamp();
    VGServices::GetTimerService()->MarkRemoteTimeClear();
    Run(2);
    // The date alone isn't enough, the goal must be met as well.
    EXPECT_FALSE(IsSeen("OfferLand"));
    for (const auto& [group, goal] : Game::CurrentLevel()->Data->FogGoals)
        if (goal->GoalType == GameActionTypeID::PremiumLand2) goal->Skip(false);
    Run(5);
    PopupManager::CloseAll();
    Run(1);
    Press("OfferLand");
    Run(1);
    EXPECT_TRUE(IsSeen("ModalPremiumLand"));
    Picture("golden_land_2.png");
    EXPECT_EQ(TextOf("Saving"), "-20%");
    PopupManager::CloseAll();
    // Ends the hour that was left at 9:00, so the button must go by itself.
    engine::Clock::Advance(engine::TimeSpan::FromHours(1));
    Run(2);
    EXPECT_FALSE(IsSeen("OfferLand"));
}

TEST_F(PremiumLandTest, IsSoldOnceItsGoalIsMet) {
    OpenCamp();
    TapItsSign();
    // The goal isn't met yet, so a tap on Buy must leave the dialog open.
    Tap(PlaceOf("Buy"));
    Run(2);
    EXPECT_TRUE(IsSeen("ModalPremiumLand"));
    PopupManager::CloseAll();
    Run(1);
    MeetItsGoal();
    Run(5);
    TapItsSign();
    Picture("golden_land.png");
    Press("Buy");
    Run(60);
    EXPECT_FALSE(Board::Instance()->Fog()->GetFogArea(k_land));
}

} // namespace
} // namespace game
