/*
 * Drives the dragon shrine through its manager and its dialog, in a camp opened anew for the tests
 * that need one. Wishes raise a saved progress, and the progress is read as a gift level. The
 * chest is bought for gems inside PlayEarlier, then the camp is opened again, so the checks after
 * it see what was kept. The last test moves the clock to see when a full track starts again.
 */
#include "features/shrine/DragonShrineManager.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "features/shrine/DragonShrineModal.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

using Shrine = DragonShrineManager;

class DragonShrineTest : public RestartTest {
protected:
    void OpenCamp() {
        Shrine::DragonShrineFeatureEnabled = true;
        RestartTest::OpenCamp();
        DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
        Run(8); // buttons appear one after the other
    }
};

TEST_F(DragonShrineTest, WishesReachGifts) {
    const struct {
        // Wishes are a running total: the first 10 fill level 0, and the next level asks for 25
        // more. At 499 the last gift lacks one wish (99 of 100); from 500 on the track stands full
        // at 100 of 100, however many follow.
        int wishes, level, progress, required;
    } cases[] = {{0, 0, 0, 10}, {10, 1, 0, 25}, {499, 8, 99, 100}, {500, 9, 100, 100}, {900, 9, 100, 100}};
    for (const auto& [wishes, level, progress, required] : cases) {
        const Shrine::RewardProgress reached = Shrine::GetDragonShrineProgress(wishes);
        EXPECT_EQ(std::tuple(reached.Level, reached.Progress, reached.WishesRequired),
                  std::tuple(level, progress, required));
    }
}

TEST_F(DragonShrineTest, ItsChestBringsTheGiftsOnceAndLetsItGrow) {
    PlayEarlier([&] {
        OpenCamp();
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 300, true);
        Shrine::AddWishes(500);
        Press("DragonShrine");
        Run(2);
        Picture("shrine.png");
        Press("ShrineReward");
        Run(0.5f);
        Picture("shrine_gift.png");
        PressKey(engine::Key::Escape);
        Frames(3);
        Press("Open");
        Run(1);
        Press("Confirm");
    });
    OpenCamp();
    // The chest took 250 of the 300 gems and set the progress back from 500 to 0.
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 50);
    EXPECT_EQ(Shrine::Saved.m_progress, 0);
    const auto& chests = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("DragonShrine_Chest_1"));
    ASSERT_EQ(chests.size(), 1U);
    EXPECT_EQ(chests[0]->CustomLootBundle().Count(), 14);

    EXPECT_FALSE(Shrine::UpgradeDragonShrine()) << "dragon power is missing";
    // The dragon that OpenCamp adds is not enough for the upgrade; with these three it goes
    // through.
    for (int i = 0; i < 3; ++i) DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    Run(1);
    Press("DragonShrine");
    Run(1);
    Press("Upgrade");
    Run(1);
    Picture("shrine_preview.png");
    Press("Confirm");
    EXPECT_EQ(Shrine::Saved.m_dragonShrineTier, 1);
    EXPECT_EQ(Shrine::CurrentRewardList()[1].Count, 5);
}

TEST_F(DragonShrineTest, AFullTrackWaitsForADay) {
    OpenCamp();
    Shrine::AddWishes(500);
    // After 23 hours the full track still takes a wish, 501. Two hours later the day is over, so
    // the next 3 wishes count from zero and give 3, not 504.
    engine::Clock::Advance(engine::TimeSpan::FromHours(23));
    Shrine::AddWishes(1);
    Shrine::ExpireIfDue();
    EXPECT_EQ(Shrine::Saved.m_progress, 501);
    engine::Clock::Advance(engine::TimeSpan::FromHours(2));
    Shrine::AddWishes(3);
    EXPECT_EQ(Shrine::Saved.m_progress, 3);
}

} // namespace
} // namespace game
