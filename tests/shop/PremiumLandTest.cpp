#include "board/grid/Board.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "platform/store/LocalStore.h"
#include "tests/shop/CampShopping.h"

namespace game {
namespace {

struct PremiumLandTest : CampShopping {
    static constexpr FogGroupID k_land = FogGroupID::E;

    void TapItsSign() {
        const Component_FogArea* clouds = Board::Instance()->Fog()->GetFogArea(k_land);
        ASSERT_TRUE(clouds);
        const DrawnObject* sign = clouds->Get<DrawnObject>();
        CameraManager::Instance()->CenterAt(sign->Position2D());
        Run(0.5f);
        for (int i = 0; i < 2; ++i) Tap(CameraManager::Camera()->WorldToScreen(sign->DrawnCenter()));
        Run(1);
    }
    static void MeetItsGoal() { (*Game::CurrentLevel()->Data->FogGoals.Find(k_land))->Skip(false); }
};

TEST_F(PremiumLandTest, OpensForWhoPaidWhereverTheProgramWasKilled) {
    using platform::LocalStore;
    for (const int framesToLive : {0, 1, 2, 3, 30}) {
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            MeetItsGoal();
            TapItsSign();
            LocalStore::HearsConfirmations = framesToLive != 3;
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

TEST_F(PremiumLandTest, IsntSoldBeforeItsGoalIsMet) {
    OpenCamp();
    TapItsSign();
    Tap(PlaceOf("Buy"));
    Run(2);
    EXPECT_TRUE(IsSeen("ModalPremiumLand"));
    EXPECT_TRUE(Board::Instance()->Fog()->GetFogArea(k_land));
}

} // namespace
} // namespace game
