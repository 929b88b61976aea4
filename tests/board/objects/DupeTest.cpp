#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "config/HCConsts.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/draw/Camera.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

// Duplicates in glass cases, as a player meets them.
class DupeTest : public GameTest {
protected:
    static constexpr const char* k_closed = "ProgressionDupe_Case_1x1";
    static constexpr const char* k_bought = "ProgressionDupe_Case_Purchased_1x1";

    // Cases stay for 20 seconds there, and each new tulip brings one.
    DupeTest() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Frames(5);
        VGServices::GetDB()->SetInt(HCConsts::PROGRESSION_DUPE_DURATION_HOME_FIELD, 20);
        Kind("Dreamflower_3").m_dupeChance = 1;
    }
    void Leave() { // and come back
        Game::Instance()->EnterLevel(std::make_shared<LevelData>(*Game::CurrentLevel()->Data));
        Run(0.5f);
    }

    static MatchObjectDefinition& Kind(const char* name) { return *MatchObjectDefinition::Find(name); }
    static const std::vector<DrawnObject*>& All(const char* kind) {
        return DrawnObject::ObjectsOfKind(Kind(kind));
    }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static Vec2 OnScreen(Vec2 place) { return CameraManager::Camera()->WorldToScreen(engine::Vec3(place)); }

    void MergeBuds() {
        const int before = int(All("Dreamflower_3").size());
        const MetaCell row = Board::Instance()->GetMetaCellNear(
            CameraManager::Instance()->ScreenCenterWorldCoords(), {.width = 4, .height = 1});
        const auto place = [&](int i) {
            return MetaCell(row.Anchor()->XIndex() + i, row.Anchor()->YIndex(), 1, 1);
        };
        for (const int i : {0, 1, 3})
            Kind("Dreamflower_2").CreateInMetaCell(place(i), false, ItemSource::Untracked, false);
        Frames(2);
        Drag(OnScreen(place(3).Center()), OnScreen(place(2).Center()));
        Run(2);
        ASSERT_EQ(int(All("Dreamflower_3").size()), before + 1);
    }
    void TapThe(const char* kind) {
        ASSERT_EQ(All(kind).size(), 1u);
        Tap(OnScreen(All(kind).front()->Position2D() + Vec2{0, 0.3f}));
        Run(0.6f);
    }
};

TEST_F(DupeTest, AMergeInTheCampBringsASecondOneForGems) {
    MergeBuds();
    const int gems = Gems();
    const std::size_t tulips = All("Dreamflower_3").size();
    TapThe(k_closed);
    Picture("dupe_offer.png");
    EXPECT_EQ(TextOf("Cost"), "2");
    Press("Buy");
    Run(0.5f);
    EXPECT_EQ(Gems(), gems - 2);
    EXPECT_EQ(All(k_closed).size(), 0u);

    Leave(); // a bought one waits
    TapThe(k_bought);
    Run(2);
    EXPECT_EQ(All(k_bought).size(), 0u);
    EXPECT_EQ(All("Dreamflower_3").size(), tulips + 1);
}

TEST_F(DupeTest, NotInLevelsOfTheMap) {
    auto data = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
    data->IsAHomeArea = false;
    Game::CurrentLevel()->Data = data;
    MergeBuds();
    EXPECT_EQ(All(k_closed).size(), 0u);
}

TEST_F(DupeTest, WithoutEnoughGemsNothingChanges) {
    MergeBuds();
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 1, true);
    TapThe(k_closed);
    Press("Buy");
    Run(0.5f);
    EXPECT_EQ(Gems(), 1);
    EXPECT_EQ(All(k_closed).size(), 1u);
}

TEST_F(DupeTest, ItGoesWithItsOfferWhenItsTimeIsOver) {
    MergeBuds();
    TapThe(k_closed);
    Press("ClosePlace");
    Run(0.5f);
    TapThe(k_closed); // it can be thought over
    ASSERT_NE(PopupManager::CurrentDialog(), nullptr);
    Run(20);
    EXPECT_EQ(PopupManager::CurrentDialog(), nullptr);
    EXPECT_EQ(All(k_closed).size(), 0u);
}

// The video is longer than the time that is left.
TEST_F(DupeTest, AVideoWatchedToTheEndIsAsGoodAsGems) {
    MergeBuds();
    Run(9);
    TapThe(k_closed);
    const int gems = Gems();
    Press("Watch");
    Run(1);
    Picture("dupe_video.png");
    Run(10);
    EXPECT_EQ(All(k_closed).size(), 0u);
    EXPECT_EQ(All(k_bought).size(), 1u);
    EXPECT_EQ(Gems(), gems);

    MergeBuds(); // the next video isn't due yet
    TapThe(k_closed);
    EXPECT_FALSE(IsSeen("Watch"));
}

TEST_F(DupeTest, AVideoThatIsBrokenOffGivesNothing) {
    MergeBuds();
    Run(9);
    TapThe(k_closed);
    Press("Watch");
    Run(9);
    EXPECT_EQ(All(k_closed).size(), 1u);
    Press("LocalVideoScreen/Screen/Safe/Close");
    Run(0.5f);
    Press("BT_ConfirmButtonPressed"); // there is no gift
    Run(1.1f);
    EXPECT_EQ(All(k_closed).size(), 0u);
    EXPECT_EQ(All(k_bought).size(), 0u);
}

TEST_F(DupeTest, ItsTimeGoesOnWhileThePlayerIsAway) {
    MergeBuds();
    Leave();
    ASSERT_EQ(All(k_closed).size(), 1u);
    const auto timers = VGServices::GetTimerService()->GetTimerIDList();
    ASSERT_EQ(timers.size(), 1u);
    EXPECT_LT(VGServices::GetTimerService()->GetTimer(timers.front())->RemainingTime, 19);
    VGServices::GetTimerService()->StopTimer(timers.front()); // as expired ones are forgotten
    Leave();
    Run(1);
    EXPECT_EQ(All(k_closed).size(), 0u);
}

} // namespace
} // namespace game
