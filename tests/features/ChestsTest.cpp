/*
 * Plays whole sessions of the game to check the daily chests and the victory chests. A test drives
 * the managers directly or through the buttons of their popups, moves the clock by hand and then
 * counts what lies on the board. Where something has to outlive the game, PlayEarlier runs the
 * first sessions, and later ones look at what was left by them, so the order of these blocks
 * matters. Slot numbers of the victory chests carry over from one session to the next in the same
 * way.
 */
#include "features/chests/VictoryChestManager.h"
#include "features/chests/VictoryChestRoom.h"
#include "features/daily_streak/VGDailyChestsManager.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "game/Game.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/Restart.h"
#include "tests/features/CountThings.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

using DailyChests = VGDailyChestsManager;
using VictoryChests = VictoryChestManager;
using engine::TimeSpan;
using ChestState = VictoryChestState;

// Shared steps for both kinds of chests; starting, stopping and drawing frames come from
// RestartTest.
class ChestsTest : public RestartTest {
protected:
    // Moving the clock does nothing to the game by itself. The two frames after it let the game's
    // own updates meet the new time before a test asks for results. A negative span sets the clock
    // back.
    void Wait(TimeSpan time) {
        engine::Clock::Advance(time);
        Frames(2);
    }
    static int Count(const std::string& kind) { return CountThings(kind); }
    // Puts a chest into the inventory without a level being won. The kind has to exist, since the
    // result of Find is dereferenced unchecked.
    static void Win(const char* kind) {
        VictoryChests::AddNewChestToInventory(*MatchObjectDefinition::Find(kind));
    }
};

// Without the answer that switches the streak on.
TEST_F(ChestsTest, ADailyChestIsDueAfterTwentyThreeHours) {
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_FALSE(DailyChests::TryClaimChest());
        // Before these dragons the claim fails and after them it succeeds, so they are what makes
        // the first chest available.
        DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
        DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
        Run(1);
        EXPECT_TRUE(DailyChests::TryClaimChest());
    });
    OpenCamp();
    const int chests = Count("Chest_1");
    EXPECT_GE(chests, 1);
    EXPECT_FALSE(DailyChests::TryClaimChest());
    // 22.9 hours are still too few. The next 0.2 make 23.1, just past the limit of 23.
    Wait(TimeSpan::FromHours(22.9));
    EXPECT_FALSE(DailyChests::TryClaimChest());
    Wait(TimeSpan::FromHours(0.2));
    EXPECT_TRUE(DailyChests::TryClaimChest());
    EXPECT_EQ(Count("Chest_1"), chests + 1);
    EXPECT_EQ(DailyChests::GetIdOfNextDailyChest(), "Chest_2");
    Wait(TimeSpan::FromDays(-30)); // the clock was wrong
    // A clock set back by 30 days must not add those days to the wait, which stays within its
    // usual 23 hours.
    EXPECT_LE(DailyChests::GetTimeUntilDailyChestUnlocked(), TimeSpan::FromHours(23));
}

TEST_F(ChestsTest, ADailyChestWithoutRoomComesInABubbleThatSaysSo) {
    PlayEarlier([&] {
        OpenCamp();
        DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
        DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
        // Filled until the board itself says that a Chest_1 no longer fits, so the claim below has
        // to put its chest into a bubble.
        while (!Board::Instance()->BoardTooFullFor(*MatchObjectDefinition::Find("Chest_1")))
            DrawnObject::CreateInFreeCell("Dreamflower_5", ItemSource::Untracked, {});
        Run(1);
        EXPECT_TRUE(DailyChests::TryClaimChest());
    });
    OpenCamp();
    // The labels of all bubbles that hold a Chest_1 are joined, so the comparison fails if none
    // has a label and also if two have one.
    std::string said;
    for (const DrawnObject* object : DrawnObject::All())
        if (const auto* bubble = object->Get<LootOrb>();
            bubble && object->ObjectLabel() && std::ranges::count(bubble->Inside(), "Chest_1"))
            said += object->ObjectLabel()->Text();
    EXPECT_EQ(said, "Daily chest");
}

TEST_F(ChestsTest, DailyChestsBringEggsForTheBank) {
    // The change is made to the known answer before the camp opens. With a threshold of 0 the bank
    // needs no earlier progress.
    KnowAnswers(DataFolder(), {"royal_egg_bank"}, [](engine::Json& bank) { bank["threshold"] = 0; });
    OpenCamp();
    DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
    DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
    Run(1);
    // The wait is the loop's step, so the first claim comes at once and the other six follow a day
    // apart, each beyond the 23 hours.
    for (int day = 0; day < 7; ++day, Wait(TimeSpan::FromDays(1))) ASSERT_TRUE(DailyChests::TryClaimChest());
    EXPECT_GE(Count(VGEggBankManager::k_unopenedEgg), 1);
}

TEST_F(ChestsTest, TheTierFollowsTheHealedLand) {
    const struct {
        int land, tier;
    } cases[] = {{0, 0}, {199, 0}, {200, 1}, {374, 1}, {375, 2}};
    for (const auto& [land, tier] : cases) {
        LevelDataManager::HomeStats.m_healedLand = land;
        EXPECT_EQ(VictoryChests::GetCurrentTierIndex(), tier) << land;
    }
}

TEST_F(ChestsTest, TheTimeOfAVictoryChestIsSeenToRun) {
    const struct {
        int seconds;
        std::string text;
    } cases[] = {{93723, "26h 2m 3s"}, {3600, "1h 0m 0s"}, {123, "2m 3s"}, {42, "42s"}, {-5, "0s"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(VictoryChests::FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(seconds)), text);
}

TEST_F(ChestsTest, VictoryChestsOpenOneAfterTheOtherAndComeOnce) {
    PlayEarlier([&] {
        OpenCamp();
        Win("VictoryChest_T1");
        Component_UGUI_ModalVictoryChestRoom::Open();
        Run(0.6f);
        Press("Start");
        Win("VictoryChest_T2");
        VGSaveLoad::SavePlayerData();
        Run(0.6f);
        // Slot 0 is already unlocking, so slot 1 has to wait.
        EXPECT_FALSE(VictoryChests::StartUnlocking(1));
        Picture("chests_one_opens.png");
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_EQ(VictoryChests::GetState(0), ChestState::Unlocking);
        Wait(TimeSpan::FromHours(-48));
        // With the clock 48 hours back the time left must not grow to 49 hours. It stays within
        // one hour, which is why the 1.01 hours below are enough.
        EXPECT_LE(VictoryChests::GetTimeLeft(0), TimeSpan::FromHours(1));
        Wait(TimeSpan::FromHours(1.01));
        EXPECT_EQ(VictoryChests::GetState(0), ChestState::Ready);
        Component_UGUI_ModalVictoryChestRoom::Open();
        Run(0.6f);
        Press("Collect");
        const auto chests = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("VictoryChest_T1"));
        ASSERT_EQ(chests.size(), 1u); // it lies on the board, in no bubble
        EXPECT_FALSE(chests[0]->OnTapRequiresPayment());
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_EQ(Count("VictoryChest_T1"), 1);
        EXPECT_EQ(VictoryChests::GetState(0), ChestState::Empty);
        EXPECT_FALSE(VictoryChests::CollectChest(0));
        // The second tier chest still holds slot 1, so these two take the last free places.
        Win("VictoryChest_T3");
        Win("VictoryChest_T3");
        EXPECT_FALSE(VictoryChests::IsThereFreeSpace());
        // This keeps slot 0 busy, so the chest in slot 1 can be had at once only for gems.
        VictoryChests::StartUnlocking(0);
        Component_UGUI_ModalVictoryChestRoom::Open();
        Run(0.6f);
        PopupManager::Show(std::make_shared<PurchaseConfirmationDefinition>(1), PopupAdditionMode::STACK);
        // Three frames are too short for the new popup to take a press. After the 0.6 seconds
        // further down the same button works.
        Frames(3);
        Press("Buy"); // as a double tap on what opened it does
        EXPECT_EQ(VictoryChests::GetState(1), ChestState::Locked);
        Run(0.6f);
        Press("Buy");
    });
    OpenCamp();
    LevelDataManager::Find("Level_Grasslands_3")->TimesWon = 1;
    Run(2);
    EXPECT_EQ(Count("VictoryChest_T2"), 1);
    EXPECT_EQ(VictoryChests::GetState(1), ChestState::Empty);
    // The price is gone from the 200 gems exactly once, so the early press on Buy cost nothing.
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium),
              200 - MatchObjectDefinition::Find("VictoryChest_T2")->OnTapGemCost());
}

} // namespace
} // namespace game
