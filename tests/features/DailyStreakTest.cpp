/*
 * Follows the daily streak over many days: when a day begins, what a missed one costs, and that
 * each gift comes once. Closing the calendar is what claims a gift, so Claim calls that directly,
 * while other tests go through the plinth and its popups. The results are read from the saved
 * record, where GlobalStreak counts days in a row and TotalProgressionStreak the way through the
 * milestones. Time moves just where a test moves it or runs frames, so the hours in a test add up
 * from noon. The last test plays ten days with the server's answers.
 */
#include "engine/object/Object.h"
#include "features/daily_streak/DailyStreakManager.h"

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "features/chests/VictoryChestManager.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/daily_streak/DailyStreakPlinth.h"
#include "features/notifications/VGNotifications.h"
#include "game/Game.h"
#include "game/Moments.h"
#include "tests/ServedGame.h"
#include "tests/features/KnownAnswers.h"

namespace game {
namespace {

using Streak = DailyStreakManager;
using State = DailyStreakState;
using engine::TimeSpan;
using engine::Clock::Advance;

// Starts the camp with the streak switched on but still locked; a test calls Unlock when it needs
// it.
class DailyStreakTest : public RestartTest {
protected:
    // Answers and tutorial switch are set before StartUp, so that the game begins with them.
    void OpenCamp() {
        KnowAnswers(DataFolder(), {"hc_daily_streak", "hc_basic_camp", "hc_notification_config"});
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(2);
    }
    // As a player who has the dragon power for it.
    void Unlock() {
        // The dragon brings the power, and the frames let it count before the unlock is asked for.
        DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
        Frames(3);
        ASSERT_TRUE(Streak::TryCheckDPUnlock());
    }
    void WaitHours(double hours) {
        Advance(TimeSpan::FromHours(hours));
        Frames(2);
    }
    // Closing the calendar gives no answer, so success is read from the total, which grows with a
    // claim and stays when there is nothing to claim.
    bool Claim() {
        const int before = Streak::Saved.TotalProgressionStreak;
        Streak::OnCalendarClosed();
        return Streak::Saved.TotalProgressionStreak > before;
    }
    // Counts bubbles by their source, so that those from other features don't disturb the result.
    static int Gifts() {
        int bubbles = 0;
        for (const DrawnObject* object : DrawnObject::All())
            bubbles += object->Get<LootOrb>() && object->m_lootOrbSource == LootOrbSource::DailyLoginBonus;
        return bubbles;
    }
};

// The test's clock stands at noon.
TEST_F(DailyStreakTest, DaysBeginAtThePlayersMidnight) {
    OpenCamp();
    PopupManager::CloseAll();
    EXPECT_EQ(Streak::CurrentState(), State::Locked);
    Unlock();
    // 11.99 hours after noon leave 0.01 hours, or 36 seconds, until midnight. That is why less
    // than 60 seconds remain after the claim, and why the 0.02 hours below are enough for the next
    // day: days follow the calendar, not 24 hours from the last gift.
    WaitHours(11.99);
    EXPECT_TRUE(Claim());
    EXPECT_FALSE(Claim());
    EXPECT_LT(Streak::GetSecondsRemainingInState(), 60);
    WaitHours(0.02);
    EXPECT_EQ(Streak::CurrentState(), State::ReadyToCollect);
    EXPECT_TRUE(Claim());

    // Who flies east has the next day earlier, and who flies back has the same date once more.
    engine::Clock::SetLocalOffset(TimeSpan::FromHours(-9));
    Frames();
    EXPECT_FALSE(Claim());
    engine::Clock::SetLocalOffset({});
    // 11.99, 0.02 and 23.99 hours make 36, which reaches the second midnight after noon.
    WaitHours(23.99);
    EXPECT_TRUE(Claim());
    // Three claims went through; the refused ones added nothing.
    EXPECT_EQ(Streak::Saved.GlobalStreak, 3);

    // A clock that was wrong by days keeps nobody away for days, and gives nothing twice.
    WaitHours(-24 * 5);
    Streak::OnEnterCamp();
    EXPECT_FALSE(Claim());
    EXPECT_LE(Streak::GetSecondsRemainingInState(), 86400);
    WaitHours(24);
    EXPECT_TRUE(Claim());
}

TEST_F(DailyStreakTest, AMissedDayCostsGemsOrTheMilestone) {
    OpenCamp();
    PopupManager::CloseAll();
    Unlock();
    // The wait follows each claim, so after nine claims the tenth day has begun and is still open.
    // The 24 hours below let it pass without a claim.
    for (int day = 0; day < 9; ++day, WaitHours(24)) ASSERT_TRUE(Claim()) << day;
    EXPECT_EQ(Streak::Saved.ActiveFlamePrefab, "DailyStreak_Flame_2");
    WaitHours(24);
    EXPECT_EQ(Streak::CurrentState(), State::Expired);
    EXPECT_FALSE(Claim());
    // The price is read before the popup is used, while the streak is still expired.
    const int gems = Currencies::GetCurrencyAmount(CurrencyID::Premium), price = Streak::GetGemCostForDay();
    Streak::OnPlinthTapped();
    Frames(3);
    Press("StartAnew"); // the second half of a double tap decides nothing
    // After this pause the popup takes presses, and Keep still works because StartAnew was
    // ignored.
    Run(0.6f);
    Press("Keep");
    Run(0.6f);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems - price);
    Press("Step/Claim");
    Run(1);
    // The nine days before and today's make 10; the missed day isn't counted but doesn't break the
    // row either.
    EXPECT_EQ(Streak::Saved.GlobalStreak, 10);

    WaitHours(48);
    Streak::OnPlinthTapped();
    Run(0.6f);
    Press("StartAnew");
    Run(0.6f);
    Press("Step/Claim");
    Run(1);
    // The row of days begins again with today, but the total falls only from 10 to the 7 of the
    // finished week. Today's claim makes it 8.
    EXPECT_EQ(Streak::Saved.GlobalStreak, 1);
    EXPECT_EQ(Streak::Saved.TotalProgressionStreak, 8); // the first week stays
    EXPECT_EQ(Streak::GetActiveDay()->Id, "First_09");

    // Before the first gift of a milestone there is nothing to lose.
    for (int day = 0; day < 6; ++day) {
        WaitHours(24);
        ASSERT_TRUE(Claim()) << day;
    }
    WaitHours(24 * 9);
    EXPECT_EQ(Streak::CurrentState(), State::ReadyToCollect);

    // Fourteen more make 28, which ends the group. The next one starts with its own progress at 0.
    for (int day = 0; day < 14; ++day, WaitHours(24)) ASSERT_TRUE(Claim()) << day;
    EXPECT_EQ(Streak::Saved.ActiveGroupId, "Group_Flowers");
    EXPECT_EQ(Streak::Saved.ProgressionStreak, 0);
}

TEST_F(DailyStreakTest, TodaysGiftComesOnceWhereverTheGameIsKilled) {
    PlayEarlier([&] {
        OpenCamp();
        PopupManager::CloseAll();
        Run(1);
        CameraManager::Instance()->CenterAt({0.5f, 14.1f});
        Frames(2);
        Unlock();
        Run(1);
        Tap(CameraManager::Camera()->WorldToScreen({0.5f, 14.5f, 0}));
        Run(0.6f);
        Press("Help");
        Run(1);
        Picture("streak_calendar.png");
        // The session ends on the claim, so the bubble with the gift and the used day must both be
        // saved by then.
        Press("Step/Claim");
    });
    OpenCamp();
    EXPECT_EQ(Gifts(), 1);
    EXPECT_EQ(Streak::CurrentState(), State::Cooldown);
    EXPECT_FALSE(Claim());
}

TEST_F(DailyStreakTest, ANewCampTellsOfItOnTheNextArrival) {
    OpenCamp();
    // OpenCamp switches the tutorial off, so it can be switched on only afterwards.
    Game::TutorialOn = true;
    DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
    Frames(3);
    EXPECT_FALSE(Streak::Saved.HasSeenUnlockMoment);
    Streak::OnEnterCamp();
    EXPECT_TRUE(Streak::Saved.HasSeenUnlockMoment);
}

TEST_F(DailyStreakTest, WhoLooksElsewhereIsShownTodaysGift) {
    OpenCamp();
    Run(5);
    PopupManager::CloseAll(); // all that comes on arrival
    Unlock();
    CameraManager::Instance()->CenterAt({25, 30}); // only clouds
    Run(0.5f);
    ASSERT_TRUE(Claim());
    PopupManager::CloseAll();
    Run(2);
    for (const DrawnObject* object : DrawnObject::All()) {
        if (!object->Get<LootOrb>() || object->m_lootOrbSource != LootOrbSource::DailyLoginBonus) continue;
        const engine::Vec2 place = CameraManager::Camera()->WorldToScreen(object->DrawnCenter());
        // The rectangle is given as corner and size: x from 160 to 1120 and y from 100 to 620.
        EXPECT_TRUE(engine::Rect(160, 100, 960, 520).Contains(place)) // between the buttons
            << place.x << " " << place.y;
    }
}

TEST_F(DailyStreakTest, ATapOnTheTickOverTheGiftOpensIt) {
    OpenCamp();
    Run(5); // until nothing opens by itself
    PopupManager::CloseAll();
    Unlock();
    DailyStreakPlinth::ShowInView();
    Run(3);
    // Nothing may be open before the tap, or the dialog found at the end would prove nothing.
    ASSERT_EQ(PopupManager::CurrentDialog(), nullptr);
    const auto* plinth = engine::Scene::FindFirst<DailyStreakPlinth>();
    // Aims at the middle of the sign as it is drawn, not at the plinth below it.
    Tap(CameraManager::Camera()->WorldToScreen(engine::BoundsOf(*plinth->ClaimSign).Center()));
    Run(0.5f);
    EXPECT_NE(PopupManager::CurrentDialog(), nullptr);
}

// At noon the next gift is a morning away.
TEST_F(DailyStreakTest, RemindersSayWhatIsReady) {
    OpenCamp();
    PopupManager::CloseAll();
    Unlock();
    DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
    DailyQuestManager::OnEnterCamp();
    MatchObjectDefinition& chest = *MatchObjectDefinition::Find("VictoryChest_T2");
    // Changes the definition before the chest is added, so that it takes one hour to open.
    chest.TimedUnlockSeconds = 3600;
    VictoryChestManager::AddNewChestToInventory(chest);
    VictoryChestManager::StartUnlocking(0);
    ASSERT_TRUE(Claim());
    VGNotifications::SetLocalNotifications(true);
    // Reminders are written when the game is paused, so that moment is run by hand.
    Moments::Run(MomentID::Paused);
    std::map<std::string, std::int64_t> hours;
    // Adding 1800 before dividing by 3600 rounds to the nearest hour: 3590 seconds become 5390 /
    // 3600, which is 1 and not 0.
    for (const auto& one : engine::ReadJsonFile(DataFolder() / "reminders.json"))
        hours[one["category"].get<std::string>() + one["key"].get<std::string>()] =
            (one["time"].get<std::int64_t>() - engine::Clock::UnixSeconds() + 1800) / 3600;
    EXPECT_EQ(hours["VictoryChestready"], 1);
    EXPECT_EQ(hours["ZazoShopRefreshready"], 25); // an hour after another one
    // 20 hours after noon is eight in the morning. 33 hours is nine in the evening of the same
    // day, three hours before the gift is lost.
    EXPECT_EQ(hours["DailyStreakready"], 20);
    EXPECT_EQ(hours["DailyStreakexpiring"], 33);
    // Asked with contains, as the brackets used above would add the missing entry.
    EXPECT_FALSE(hours.contains("DailyChestready"));
}

// With all that the server brings: each day a gift, and at most two popups in a row. One day is missed.
TEST_F(ServedGameTest, TenDaysBringTenGifts) {
    // Presses the first of these answers that is on the screen and closes everything if none is.
    // StartAnew is for the day after the missed one.
    const auto closePopup = [&] {
        Run(0.5f); // what opens under the finger doesn't take its tap
        for (const char* answer : {"TextBox/Continue", "Buttons/Done", "StartAnew"})
            if (IsSeen(answer)) return Press(answer);
        PopupManager::CloseAll();
    };
    for (int day = 0; day < 10; ++day)
        PlayEarlier([&] {
            // Each session counts its days from the same start. Up to day 5 nothing is added and
            // from day 6 on one more, so the clock goes from 5 to 7 and a day is missed.
            Advance(TimeSpan::FromDays(day + (day > 5)));
            StartUp("Level_Home");
            ASSERT_TRUE(Comes([] { return Game::GameState() == GameStateID::InLevel; }));
            int popups = 0;
            std::string names;
            for (int second = 0; second < 12; ++second) {
                // Waiting for the answers after each frame keeps the server in step with the
                // game's time.
                for (int frame = 0; frame < 60; ++frame) {
                    Frames();
                    AwaitAnswers();
                }
                const auto popup = PopupManager::CurrentDefinition();
                if (!popup) continue;
                ++popups;
                names += popup->PrefabName + " ";
                closePopup();
            }
            EXPECT_LE(popups, 2) << names;
            if (day == 0) {
                DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
                // He will find some himself on a later day, which has a tip.
                DrawnObject::CreateInFreeCell("Life_Orb_1_Root", ItemSource::Untracked, {});
                Run(5);
                PopupManager::CloseAll();
                // On the first day the streak is unlocked only now, so the calendar is opened by
                // hand, and closing it claims the gift.
                Streak::OnPlinthTapped();
                Run(1);
                PopupManager::CloseAll();
            }
            EXPECT_EQ(Streak::CurrentState(), State::Cooldown) << names;
            // Day 5 gives 6. After the missed day it starts anew: day 6 gives 1 and day 9 gives 4.
            EXPECT_EQ(Streak::Saved.GlobalStreak, day > 5 ? day - 5 : day + 1);
            Game::SavePlace();
        });
}

} // namespace
} // namespace game
