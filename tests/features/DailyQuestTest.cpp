/*
 * Plays through the quests of the ship: its arrival, the wish, the trade and the bag that is the
 * reward. A short first session comes before nearly everything, because the quests are enabled
 * from the second visit on; the dragon power of a new dragon then unlocks them. From there a test
 * brings the wanted things, gives them through the popup or the manager, and counts goods and
 * bags. DailyQuestManager keeps the one current quest, and OnEnterCamp is where wishes are renewed
 * and what was earned is handed over.
 */
#include "features/daily_quest/DailyQuestManager.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "config/HCConsts.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/store/Files.h"
#include "engine/ui/widgets/Label.h"
#include "features/shop/ShopSaveManager.h"
#include "framework/services/Context.h"
#include "game/Game.h"
#include "levels/ends/Component_VictoryPopup.h"
#include "presentation/VGCinematicController.h"
#include "save/records/features/SaveData_DailyQuest.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using Quests = DailyQuestManager;

// Helpers for goods and for the ship. Those that touch the ship need it to exist, as GetShip is
// dereferenced unchecked.
class DailyQuestTest : public RestartTest {
protected:
    // Makes the things one by one, each in a free cell, and runs a second so that the game takes
    // notice of them.
    void Bring(const std::string& kind, int count) {
        for (int i = 0; i < count; ++i) DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Run(1);
    }
    // Counts objects by their own kind and doesn't look inside bubbles, so a bag has to stand in
    // the camp itself to be counted.
    static int Count(const std::string& kind) {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    }
    // Touches the point where the camera shows the ship now, so the view has to be on it.
    // LookAtShip goes first where it may have moved.
    void TapShip() {
        Tap(CameraManager::Camera()->WorldToScreen(Quests::GetShip()->DrawnCenter()));
        Run(0.5f);
    }
    void LookAtShip() {
        CameraManager::Instance()->CenterAt(Quests::GetShip()->DrawnCenter().XY());
        Run(1);
    }
};

TEST_F(DailyQuestTest, ZazoComesWithTheSecondVisitAndTradesOnceWhereverTheGameIsKilled) {
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_FALSE(Quests::IsEnabled());
        EXPECT_FALSE(Quests::GetShip());
        // Keeps this visit, so that the next session counts as the second one.
        Game::SavePlace();
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(Quests::IsEnabled());
        ASSERT_TRUE(Quests::GetShip());
        // Enabled and unlocked are two steps: the ship is there on the second visit, but its wish
        // waits for dragon power.
        EXPECT_FALSE(Quests::IsUnlockedByDP());
        Run(4);
        LookAtShip();
        TapShip();
        EXPECT_TRUE(IsSeen("ModalDailyQuest_Unlock")) << "who taps the swirl hears when he comes";
        Picture("ship_far.png");
        PopupManager::CloseAll();

        Bring("Dragon_Crimson_3", 1);
        EXPECT_TRUE(Quests::IsUnlockedByDP());
        Run(6);
        LookAtShip();
        const SaveData_DailyQuest& quest = Quests::Quest();
        // Brings one more than wanted, so that taking everything would show as a wrong count.
        Bring(quest.requestedItemId, quest.requestedItemCount + 1);
        // Written before the trade. For a wish of 3 with 4 in the camp the file says 4; the next
        // session should find 1, and 1 + 3 is 4 again.
        engine::Files::Write(DataFolder() / "had", std::to_string(Count(quest.requestedItemId)));
        TapShip();
        Picture("ship_wish.png");
        // The session ends right on this press. The goods taken and the finished quest have to be
        // saved together, or the next session would find one without the other.
        Press("Next/Give");
    });
    PlayEarlier([&] {
        OpenCamp();
        const SaveData_DailyQuest& quest = Quests::Quest();
        EXPECT_TRUE(Quests::IsCompleted());
        EXPECT_EQ(std::to_string(Count(quest.requestedItemId) + quest.requestedItemCount),
                  engine::Files::Read(DataFolder() / "had"));
        EXPECT_EQ(Count("Zazo_Ship"), 1);
        // The quest is complete, so the spare thing in the camp isn't taken as well.
        EXPECT_FALSE(Quests::CollectAvailableItemsFromCamp());
        LookAtShip();
        Press("NGUI_InWorld_DailyQuest_Progress"); // its sign
        Run(0.5f);
        // Again nothing runs after the press; the next session must find one bag and no quest.
        Press("Claim");
    });
    OpenCamp();
    EXPECT_EQ(Count("QuestGiver_Rucksack"), 1);
    EXPECT_FALSE(Quests::HasQuest());
    EXPECT_FALSE(Quests::CompleteQuest());
    Run(1);
    LookAtShip();
    TapShip();
    EXPECT_TRUE(IsSeen("ModalDialogGeneric1Button"));
    Picture("ship_away.png");
    PopupManager::CloseAll();
    DrawnObject* bag =
        DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("QuestGiver_Rucksack")).front();
    // Read before the tap, since the tap empties the bag.
    const auto inside = bag->CustomLootBundle().PeekAllPrefabIds();
    ASSERT_EQ(int(inside.size()), Quests::Quest().rewardItemCount);
    const int eggs = Count(inside.front());
    bag->Tapped();
    Run(1);
    // One count is enough because the bag holds a single kind: with none before and 3 inside, 3
    // stand there afterwards.
    EXPECT_EQ(Count(inside.front()), eggs + int(inside.size()));
}

TEST_F(DailyQuestTest, ANewWishComesAfterADayAlsoWhenTheClockWasSetBack) {
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    Bring("Dragon_Crimson_3", 1);
    // Says whether the wish changed. The id is copied first, as the record behind Quest is
    // replaced by the new wish.
    const auto wishAfter = [&](double hours) {
        const std::string before = Quests::Quest().questId;
        engine::Clock::Advance(engine::TimeSpan::FromHours(hours));
        Frames(2);
        Quests::OnEnterCamp();
        return Quests::Quest().questId != before;
    };
    // 23.9 hours are too few and 0.2 more make 24.1, which is past the day. An hour later the new
    // wish still stands, and a clock set back by two days brings another at once instead of
    // holding the old one for days.
    EXPECT_FALSE(wishAfter(23.9));
    EXPECT_TRUE(wishAfter(0.2));
    EXPECT_FALSE(wishAfter(1));
    EXPECT_TRUE(wishAfter(-48));

    // What was earned comes, though the player never claimed it.
    Bring(Quests::Quest().requestedItemId, Quests::Quest().requestedItemCount);
    LookAtShip();
    TapShip();
    // Closes the popup without giving, so that the trade goes through the bubble over the ship.
    Press("ClosePlace");
    Run(1);
    Press("Give"); // in the bubble over the ship
    ASSERT_TRUE(Quests::IsCompleted());
    EXPECT_TRUE(wishAfter(25));
    Run(1);
    EXPECT_EQ(Count("QuestGiver_Rucksack"), 1);
}

TEST_F(DailyQuestTest, AWishStaysForAnHourWhateverTheServerSays) {
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    // Taken at its word, a refresh time of 0 would make the wish stale at once. That
    // lastRefreshTime is the same a second later shows that it was not replaced.
    Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, HCConsts::AB_TEST_KEY__ZAZO_REFRESH_TIME,
                                   std::int32_t(0), true);
    const std::int64_t chosen = Quests::Quest().lastRefreshTime;
    Run(1);
    EXPECT_EQ(Quests::Quest().lastRefreshTime, chosen);
}

TEST_F(DailyQuestTest, WhatWasEarnedComesAlsoWhenTheShipWasLost) {
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    Bring("Dragon_Crimson_3", 1);
    Bring(Quests::Quest().requestedItemId, Quests::Quest().requestedItemCount);
    // The goods are given but the reward isn't claimed, and then the ship is destroyed. Entering
    // the camp has to bring back the ship and hand over the bag.
    ASSERT_TRUE(Quests::CollectAvailableItemsFromCamp());
    Quests::GetShip()->DestroyDrawnObject_Immediate(DeathReasonID::Error);
    Quests::OnEnterCamp();
    Run(1);
    EXPECT_TRUE(Quests::GetShip());
    EXPECT_EQ(Count("QuestGiver_Rucksack"), 1);
}

TEST_F(DailyQuestTest, WhoLeavesTheCampOpenOvernightFindsANewWishAndNewGoods) {
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    Bring("Dragon_Crimson_3", 1);
    Run(6);
    PopupManager::CloseAll();
    // Marked as seen here, so that the mark being gone after the night can come only from new
    // goods.
    ShopSaveManager::MarkTimedShopSeen(true);
    engine::Clock::Advance(engine::TimeSpan::FromHours(30));
    Run(1);
    // More than 23 hours left after 30 have passed means that a new wish has begun.
    EXPECT_GT(Quests::GetTimeRemaining().TotalSeconds(), 23 * 3600);
    EXPECT_FALSE(ShopSaveManager::WasTimedShopSeen());
}

// Without the streak there is a chest for every day, too.
TEST_F(DailyQuestTest, WhatOpensAtOnceIsCelebratedOneAfterTheOther) {
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    Bring("Dragon_Crimson_3", 2);
    // Begins with an empty text, so that back() is valid and the first banner is noticed as a
    // change. Only changes are noted, which is why an empty text between two banners proves that
    // one had ended before the other began.
    std::vector<std::string> banners{""};
    // Looks ten times a second for 8 seconds.
    for (int i = 0; i < 80; ++i) {
        Run(0.1f);
        if (PopupManager::CurrentDefinition()) PopupManager::CloseAll(); // Zazo says what he wants
        const Component_VictoryPopup& banner = *Component_VictoryPopup::Instance()->victoryPopup;
        // A hidden banner counts as empty, whatever its title still says.
        const std::string text = banner.Owner()->IsActive() ? banner.title->Text() : "";
        if (text != banners.back()) banners.push_back(text);
    }
    EXPECT_THAT(banners,
                testing::ElementsAre("", "Zazo is coming to your camp!", "", "A chest for every day!", ""));
}

// The view goes to the isle, whatever the banner speaks of.
TEST_F(DailyQuestTest, HisBannerWaitsForAnIsleThatDriftsInAtTheSameTime) {
    KnowAnswers(DataFolder(), {"hc_basic_camp", "hc_cloud_isle"});
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    Bring("Dragon_Crimson_2", 2);
    Bring("Dragon_Crimson_2", 1); // enough for both
    // One set holds the banners seen at all, the other those seen while a cinematic was running.
    // His must be in the first and not in the second.
    std::set<std::string> banners, overTheIsle;
    for (int i = 0; i < 150; ++i) {
        Run(0.1f);
        if (PopupManager::CurrentDefinition()) PopupManager::CloseAll(); // Zazo says what he wants
        const Component_VictoryPopup& banner = *Component_VictoryPopup::Instance()->victoryPopup;
        if (!banner.Owner()->IsActive()) continue;
        banners.insert(banner.title->Text());
        if (VGCinematicController::IsInCinematic()) overTheIsle.insert(banner.title->Text());
    }
    EXPECT_THAT(banners, testing::IsSupersetOf({"An isle has drifted in!", "Zazo is coming to your camp!"}));
    EXPECT_THAT(overTheIsle, testing::Not(testing::Contains("Zazo is coming to your camp!")));
}

TEST_F(DailyQuestTest, WhatWasGivenIsNotLostWithAKindThatIsNoMore) {
    PlayEarlier([&] { OpenCamp(), Game::SavePlace(); });
    OpenCamp();
    Bring("Dragon_Crimson_3", 1);
    // The manager hands out its own record as const; the cast lets the test change what the
    // manager itself works with.
    auto& quest = const_cast<SaveData_DailyQuest&>(Quests::Quest()); // as an earlier version saved it
    // With one thing brought of 1000 wanted, the quest takes it but stays unfinished.
    quest.requestedItemCount = 1000;
    Bring(quest.requestedItemId, 1);
    ASSERT_TRUE(Quests::CollectAvailableItemsFromCamp());
    // A reward that doesn't exist is exchanged for one that does, and what was given so far stays
    // counted.
    quest.rewardedItemId = "Gone_1";
    Quests::OnEnterCamp();
    EXPECT_GT(quest.collectedItemCount, 0);
    EXPECT_TRUE(MatchObjectDefinition::Find(quest.rewardedItemId));
    // Now the wish can't be fulfilled at all, so the bag comes although only part of it was given.
    quest.requestedItemId = "Gone_2";
    Quests::OnEnterCamp();
    Run(1);
    EXPECT_EQ(Count("QuestGiver_Rucksack"), 1);
}

} // namespace
} // namespace game
