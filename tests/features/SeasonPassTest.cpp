/*
 * Plays the season pass through whole sessions: quests are finished by reporting matches, rewards
 * are claimed in the window or by direct calls, and the game is started again on the same data
 * folder to see what was kept. OpenCamp writes the prepared answers before StartUp, and a Change
 * given to it alters the season's quests, boosts or id. A new id, or a clock moved past the end,
 * closes a season. Sessions before the last one run inside PlayEarlier, so whatever a later one
 * should know has to be on disk.
 */
#include "features/season_pass/RoyalPassManager.h"

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/InnerMetrics.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Scene.h"
#include "features/beacons/AppsFlyerDeeplinkEvent.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/crm/CRMGifts.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/views/Component_UGUI_SeasonPassHUD.h"
#include "features/season_pass/views/HalfCircleProgressBar.h"
#include "features/season_pass/views/ModalRoyalPass.h"
#include "features/season_pass/views/SeasonBeaconPopups.h"
#include "features/season_pass/views/SeasonQuestPopup.h"
#include "features/season_pass/views/SeasonRewardPopups.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/store/LocalStore.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/ServedGame.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <limits>

namespace game {
namespace {

using Progress = RoyalPassProgressManager;
using enum FeatureBeaconType;

class SeasonPassTest : public RestartTest {
protected:
    using Change = std::function<void(engine::Json&)>; // of the season's answer

    // Starts the game in the camp with a running season, enough dragon power for its features and
    // no popup open. The change must be passed in here, since the answers are written before
    // StartUp.
    void OpenCamp(const Change& change = {}) {
        // This is called for each of the three answers. Only the season's is handed on, recognised
        // by its list of quests.
        KnowAnswers(DataFolder(), {"hc_basic_camp", "hc_royal_pass", "hc_royalpass_beacon"},
                    [&](engine::Json& variables) {
                        if (change && variables.contains("quests")) change(variables);
                    });
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(2);
        VGServices::GetTimerService()->MarkRemoteTimeClear();
        while (!DailyQuestManager::IsEnabled()) DailyQuestManager::OnEnterCamp();
        // The dragons come before the beacons are placed, because beacons ask for dragon power.
        // ALinkOpensItsBeacon shows what happens with too little.
        HatchDragons(200);
        FeatureBeacon::PlaceAll();
        Run(2);
        PopupManager::CloseAll();
        Run(0.5f);
    }
    // Adds dragons until the total power is reached, counting 75 for each. From nothing, 200 takes
    // three of them (200, 125 and 50 missing), which makes 225; a later call with 300 then adds
    // one. If there is enough already, none is added.
    void HatchDragons(int power) {
        constexpr int k_strength = 75;
        for (int missing = power - DrawnObject::TotalDragonPower(); missing > 0; missing -= k_strength)
            DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
        Frames(3);
    }
    // Cuts quests off the end until count are left, and leaves a shorter list as it is. The count
    // is captured by value, because the function is called after this one has returned.
    static Change WithQuests(std::size_t count) {
        return [count](engine::Json& season) {
            while (season["quests"].size() > count) season["quests"].erase(season["quests"].size() - 1);
        };
    }
    // Nothing is merged on the board: the action is reported as if it had happened that many
    // times. It names the first object there, so the board mustn't be empty.
    static void Merge(int times) {
        GameActionHandler::RegisterAction(GameActionTypeID::Match, DrawnObject::All().front(), times);
    }
    void OpenSeason() {
        PopupManager::CloseAll();
        Run(0.5f);
        Component_UGUI_SeasonPassHUD::OnClick();
        Run(1);
    }
    static int Coins() { return Currencies::GetCurrencyAmount(CurrencyID::Emblems); }
};

TEST_F(SeasonPassTest, QuestsFollowEachOtherAndTheirRewardsComeOnceAlsoAfterAKill) {
    const auto notes = DataFolder() / "notes";
    PlayEarlier([&] {
        OpenCamp();
        Merge(12);
        EXPECT_EQ(Component_UGUI_SeasonPassHUD::CurrentState(), SeasonPassHUDState::Progress);
        // Together with the 12 before, this makes the 20 matches of the first quest. The button
        // then changes from progress to a waiting reward.
        Merge(8);
        ASSERT_EQ(Progress::GetLastCompletedQuestId(), 1);
        ASSERT_TRUE(Progress::GetActiveQuest());
        EXPECT_EQ(Progress::GetActiveQuest()->Id, 2);
        EXPECT_EQ(Component_UGUI_SeasonPassHUD::CurrentState(), SeasonPassHUDState::Claimable);
        OpenSeason();
        Picture("season.png");
        const auto& window = dynamic_cast<const ModalRoyalPass&>(*PopupManager::CurrentDialog());
        const std::size_t quests = RoyalPassConfigManager::Data()->Quests.size();
        EXPECT_EQ(std::size_t(window.Quests->Count()), quests);
        EXPECT_EQ(window.Markers->Children().size(), quests + 1);
        // The expected total, with the 60 coins of the first quest, is noted before the tap. The
        // session ends right after it, so the next one shows whether the claim and the coins were
        // saved together.
        engine::Files::Write(notes, std::to_string(Coins() + 60));
        Press("Quest1/Free");
    });
    OpenCamp();
    EXPECT_EQ(std::to_string(Coins()), engine::Files::Read(notes));
    EXPECT_TRUE(Progress::IsRewardClaimed(1, false));
    // Three claims must be refused: one that was already made, one without the gold pass, and one
    // for a quest that isn't done.
    EXPECT_FALSE(Progress::ClaimReward(1, false));
    EXPECT_FALSE(Progress::ClaimReward(1, true)); // needs the gold pass
    EXPECT_FALSE(Progress::ClaimReward(2, false));
}

TEST_F(SeasonPassTest, ItOpensAtTheFirstRewardThatWaits) {
    OpenCamp();
    // Twelve quests are done and the first four rewards taken, so the fifth is the first that
    // waits and the track must open there.
    for (int quest = 1; quest <= 12; ++quest) Progress::Saved.m_completedQuests.push_back(quest);
    for (int quest = 1; quest <= 4; ++quest) Progress::ClaimReward(quest, false);
    OpenSeason();
    EXPECT_NEAR(PlaceOf("Quest5").x, 590, 60); // the middle of the track
}

TEST_F(SeasonPassTest, TheTrackStaysWhereThePlayerMovedIt) {
    OpenCamp();
    OpenSeason();
    Drag({900, 300}, {500, 300});
    Run(0.3f); // it glides on
    // The place is read after the glide has ended, otherwise the movement left over would look
    // like a jump when the window comes back.
    const float place = PlaceOf("Quest10").x;
    Press("GoldPass/Buy");
    Run(1);
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_NEAR(PlaceOf("Quest10").x, place, 1);
}

TEST_F(SeasonPassTest, ItsGemsComeHoweverManyThereAre) {
    OpenCamp();
    const auto gems = [] { return Currencies::GetCurrencyAmount(CurrencyID::Premium); };
    const auto& quests = RoyalPassConfigManager::Data()->Quests;
    // The quest is looked up by its reward and not by a fixed number, so the test still holds if
    // the shipped season orders its quests differently.
    const auto quest = std::ranges::find_if(quests, [](const SeasonQuestData& one) {
        return one.GetReward(false).Type == SeasonQuestRewardType::Gem;
    });
    ASSERT_NE(quest, quests.end());
    // This is credited before the count is taken. The claim must then add its full amount on top,
    // without being cut off.
    Currencies::Credit(CurrencyID::Premium, 500);
    const int before = gems();
    Progress::Saved.m_completedQuests.push_back(quest->Id);
    EXPECT_TRUE(Progress::ClaimReward(quest->Id, false));
    EXPECT_EQ(gems(), before + quest->GetReward(false).Amount);
}

TEST_F(SeasonPassTest, ThingsComeOnceWheneverTheGameIsKilled) {
    // Turns all quests into the same one: 20 matches for two chests. The rewards per level are
    // erased too, so that free_reward alone decides what is given.
    const Change onlyChests = [](engine::Json& season) {
        for (engine::Json& quest : season["quests"]) {
            quest["type"] = "Match";
            quest["category"] = "NONE";
            quest["target"] = 20;
            quest.erase("free_reward_per_level");
            quest["free_reward"] = {{"id", "Chest_2"}, {"type", "CampObject"}, {"amount", 2}};
        }
    };
    // Chests on the board and chests still inside bubbles are added up, since a reward may be in
    // either state when the game is killed.
    const auto chests = [] { // in bubbles, too
        int count = DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Chest_2"));
        for (const DrawnObject* object : DrawnObject::All())
            if (const auto* orb = object->Get<LootOrb>())
                count += int(std::ranges::count(orb->Inside(), "Chest_2"));
        return count;
    };
    int quest = 0;
    // Each round claims the next quest and then lives on for this many frames. The following
    // session must find two chests for each earlier claim, so the third round starts with 4, and
    // after the last one there are 8.
    for (const int framesToLive : {0, 1, 10, 90}) {
        ++quest;
        PlayEarlier([&] {
            OpenCamp(onlyChests);
            EXPECT_EQ(chests(), 2 * (quest - 1));
            Merge(20);
            OpenSeason();
            Press("Quest" + std::to_string(quest) + "/Free");
            Frames(framesToLive);
        });
    }
    OpenCamp(onlyChests);
    EXPECT_EQ(chests(), 2 * quest);
    EXPECT_EQ(int(Progress::Saved.m_claimedFreeRewards.size()), quest);
}

TEST_F(SeasonPassTest, AFullPurseLeavesTheRewardForLater) {
    engine::Screen::SetSize(720, 1280);
    OpenCamp();
    Merge(20);
    // With a full purse the claim must give a message and not the coins, and the reward must stay
    // claimable.
    Currencies::Fill(CurrencyID::Emblems);
    OpenSeason();
    Picture("season_upright.png");
    Press("Quest1/Free");
    Run(0.5f);
    EXPECT_TRUE(dynamic_cast<ModalGeneric1ButtonDefinition*>(PopupManager::CurrentDefinition().get()));
    EXPECT_TRUE(Progress::CanClaim(1, false));
    // Emptying the purse makes room and also lets the final amount be checked exactly: 0 + 60.
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
    OpenSeason();
    Press("Quest1/Free");
    Run(1);
    Picture("season_reward.png");
    EXPECT_EQ(Coins(), 60);
}

TEST_F(SeasonPassTest, TheGoldPassIsBoughtAndBoosts) {
    // Sets up two storage boosts that add up: 30 percent from the gold pass itself and 20 from the
    // first quest's reward.
    const Change boosts = [](engine::Json& season) {
        season["config"]["purchase_info"]["base_storage_boost"] = 30;
        for (const char* reward : {"free_reward", "free_reward_per_level"}) season["quests"][0].erase(reward);
        season["quests"][0]["free_reward"] = {
            {"id", "Season_Boost_Storage"}, {"type", "StorageBoost"}, {"amount", 20}};
    };
    PlayEarlier([&] {
        OpenCamp(boosts);
        Merge(20);
        OpenSeason();
        for (const char* boost : {"Boosts/Speed", "Boosts/Energy"}) {
            Press(boost);
            EXPECT_TRUE(IsSeen("TooltipBoostInfo")) << boost;
        }
        // A tap on another boost moves the tooltip there, while a second tap on the same one
        // closes it.
        Press("Boosts/Energy");
        EXPECT_FALSE(IsSeen("TooltipBoostInfo"));
        Press("GoldPass/Buy");
        Run(1);
        Picture("season_offer.png");
        Press("Ways/Buy");
        Run(3);
        EXPECT_TRUE(Progress::HasGoldPass());
        Picture("season_gold.png");
    });
    OpenCamp(boosts);
    EXPECT_TRUE(Progress::HasGoldPass());
    // The gold pass alone gives 1 + 0.30. After the claim below, the 20 percent are added to that
    // and not multiplied, which makes 1.5 and not 1.56.
    EXPECT_FLOAT_EQ(Boosts::Of(SeasonQuestRewardType::StorageBoost), 1.3f);
    EXPECT_TRUE(Progress::ClaimReward(1, false));
    Frames();
    EXPECT_FLOAT_EQ(Boosts::Of(SeasonQuestRewardType::StorageBoost), 1.5f);
    // A storage boost mustn't leak into other kinds, so the factor for coins stays 1.
    EXPECT_EQ(RoyalPassManager::GetBoost(SeasonQuestRewardType::Coin), 1);
    EXPECT_FALSE(RoyalPassManager::UpgradeToGold()); // a second one waits for the next season
    // The share of the season's work that is done comes off the price, but no more than the given
    // limit of one half: 0.3 takes 100 down to 70, and 0.8 stops at 50.
    const struct {
        float done;
        int price;
    } cases[] = {{0, 100}, {0.3f, 70}, {0.8f, 50}};
    for (const auto& [done, price] : cases)
        EXPECT_EQ(RoyalPassManager::CalculateDiscount(done, 0.5f, 100), price);

    Run(1);
    EXPECT_EQ(TextOf("Coins/Boost"), "x1.5");

    Game::Request_LoadWorldMap();
    Run(4);
    PopupManager::CloseAll();
    engine::Scene::FindFirst<Component_NGUI_LevelInfoPanel>()->ShowForLevel("Level_Grasslands_1");
    Run(1);
    Picture("level_with_gold_pass.png");
    EXPECT_EQ(TextOf("Play/Boost"), "+10%");

    // One and a half times the largest int doesn't fit into an int. The boosted cap must stay at
    // the maximum and not wrap round to a negative number.
    constexpr int k_most = std::numeric_limits<int>::max();
    Currencies::ForceSetCurrencyCap(CurrencyID::Emblems, k_most);
    EXPECT_EQ(Currencies::GetCurrencyCapWithBoost(CurrencyID::Emblems), k_most);
}

TEST_F(SeasonPassTest, WhatWasEarnedOutlivesTheSeasonAndItsAnswers) {
    PlayEarlier([&] {
        OpenCamp();
        Merge(32);
        Merge(5); // doesn't count for the second quest
        // Starting from zero, the totals further down show nothing but what the ended seasons paid
        // out.
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] { // a changed answer in mid-season
        // A target of 0 finishes the second quest as soon as the answer is read. The first one is
        // done but unclaimed, so its changed reward of 70 is what must be paid later.
        OpenCamp([](engine::Json& season) {
            season["quests"][1]["target"] = 0;
            season["quests"][0]["free_reward"]["amount"] = 70;
            season["quests"][0].erase("free_reward_per_level");
        });
        EXPECT_EQ(Progress::GetLastCompletedQuestId(), 2);
        VGSaveLoad::SavePlayerData();
    });
    engine::Clock::Advance(engine::TimeSpan::FromDays(40));
    // The new id replaces the old season. Its unclaimed reward is paid at the start, 70 coins, and
    // the quests begin again from none.
    OpenCamp([](engine::Json& season) { season["config"]["id"] = "the next one"; });
    EXPECT_EQ(Coins(), 70);
    EXPECT_EQ(Progress::Saved.m_seasonId, "the next one");
    EXPECT_EQ(Progress::GetLastCompletedQuestId(), 0);
    ASSERT_TRUE(Progress::GetActiveQuest());

    // This finishes the first quest of the new season, again left unclaimed. When the season ends
    // in the running game, its 60 coins join the 70 and make 130.
    Merge(20); // and this one ends while the game runs
    engine::Clock::Advance(engine::TimeSpan::FromDays(28));
    VGServices::GetTimerService()->MarkRemoteTimeClear();
    Run(3);
    Picture("season_over.png");
    EXPECT_EQ(Coins(), 130);
    EXPECT_EQ(Component_UGUI_SeasonPassHUD::CurrentState(), SeasonPassHUDState::Disabled);
    EXPECT_FALSE(Progress::ClaimReward(1, false));
}

TEST_F(SeasonPassTest, AGoldPassThatWasPaidForComesOnceWhereverTheGameWasKilled) {
    const Change nextSeason = [](engine::Json& season) { season["config"]["id"] = "the next one"; };
    const struct {
        const char* name;
        int framesToLive;
        bool hearsConfirmations, isSeasonOver;
    } ends[] = {{"right after the tap", 0, true, false},
                {"as the answer comes", 1, true, false},
                {"as it is given", 2, true, false},
                {"soon after", 3, true, false},
                {"before it could confirm", 30, false, false},
                {"as the season ends", 0, true, true}};
    for (const auto& end : ends) {
        // Each case begins with an empty folder, so that the count of purchases starts at none.
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            // In the case where this is false, the purchase is still unconfirmed when the session
            // ends and may be reported again at the next start. It must be counted once all the
            // same.
            platform::LocalStore::HearsConfirmations = end.hearsConfirmations;
            OpenSeason();
            Press("GoldPass/Buy");
            Run(1);
            Press("Ways/Buy");
            Frames(end.framesToLive);
        });
        // The first start may have to complete the purchase. The second shows that it isn't given
        // again: the pass is still there and the count is still 1.
        for (int start = 0; start < 2; ++start)
            PlayEarlier([&] {
                if (end.isSeasonOver) engine::Clock::Advance(engine::TimeSpan::FromDays(30));
                // When the season has ended in between, the pass that was paid for must hold for
                // the next one.
                OpenCamp(end.isSeasonOver ? nextSeason : Change());
                Run(25);
                EXPECT_TRUE(Progress::HasGoldPass()) << end.name << ", start " << start;
                EXPECT_EQ(InnerMetrics::Data().NumPurchasesMade, 1) << end.name << ", start " << start;
                VGSaveLoad::SavePlayerData();
            });
    }
}

TEST_F(SeasonPassTest, AGoldPassHoldsForTheNextSeasonWhenItsOwnIsCutShort) {
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(RoyalPassManager::UpgradeToGold());
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] {
        // The new id comes while the first season still has time left, so the player keeps the
        // gold pass.
        OpenCamp([](engine::Json& season) { season["config"]["id"] = "an early one"; });
        EXPECT_TRUE(Progress::HasGoldPass());
        VGSaveLoad::SavePlayerData();
    });
    engine::Clock::Advance(engine::TimeSpan::FromDays(40));
    // This season replaces one that had run out, so the pass doesn't carry over any more.
    OpenCamp([](engine::Json& season) { season["config"]["id"] = "one in time"; });
    EXPECT_EQ(Progress::Saved.m_seasonId, "one in time");
    EXPECT_FALSE(Progress::HasGoldPass());
}

TEST_F(SeasonPassTest, AGiftThatAnOlderVersionLeftWaitingComesOnce) {
    constexpr const char* k_waiting = "GOLD_PASS_REDEEM_WAITING";
    PlayEarlier([&] {
        OpenCamp();
        // The saved flag alone stands for the gift. No purchase is made, yet the next start must
        // give the gold pass.
        VGServices::GetDB()->SetBool(k_waiting, true, true);
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] {
        OpenCamp();
        Run(10);
        EXPECT_TRUE(Progress::HasGoldPass());
        // The pass has been given and the flag is set once more. In the season after, the flag
        // must be cleared without giving a second pass.
        VGServices::GetDB()->SetBool(k_waiting, true, true); // as if it had been killed before that
    });
    engine::Clock::Advance(engine::TimeSpan::FromDays(40));
    OpenCamp([](engine::Json& season) { season["config"]["id"] = "the next one"; });
    Run(10);
    EXPECT_FALSE(Progress::HasGoldPass());
    EXPECT_FALSE(VGServices::GetDB()->GetBool(k_waiting));
}

TEST_F(SeasonPassTest, CoinsBeyondThePurseOutliveItsEndAndMoreTimeOpensItAgain) {
    // Counts the overflow coins that lie in bubbles on the board, whichever bubble they are in.
    const auto overflow = [] {
        int count = 0;
        for (const DrawnObject* object : DrawnObject::All())
            if (const auto* orb = object->Get<LootOrb>())
                count += int(std::ranges::count(orb->Inside(), "Magic_Coin_Overflow"));
        return count;
    };
    const engine::TimeSpan aMonth = engine::TimeSpan::FromDays(28);
    PlayEarlier([&] {
        // The gold pass raises the cap by half here, which leaves room for the 100 coins above the
        // plain cap set below.
        OpenCamp([](engine::Json& season) { season["config"]["purchase_info"]["base_storage_boost"] = 50; });
        Merge(20);
        RoyalPassManager::UpgradeToGold();
        Frames();
        const int most = Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems);
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, most + 100, false);
        EXPECT_EQ(Coins(), most + 100);
        // The window is left open on purpose, as the end of the season has to close it.
        OpenSeason();
        engine::Clock::Advance(aMonth);
        VGServices::GetTimerService()->MarkRemoteTimeClear();
        Run(3);
        EXPECT_FALSE(dynamic_cast<ModalRoyalPass*>(PopupManager::CurrentDialog()));
        EXPECT_FALSE(RoyalPassManager::IsSeasonRunning());
        // Without the boost the cap falls back, and the purse keeps exactly that much. The 100
        // coins beyond it go into one bubble thing, and the unclaimed first reward, which finds no
        // room, into another.
        EXPECT_EQ(Coins(), most);
        EXPECT_EQ(overflow(), 2); // and the coins of the first quest
    });
    engine::Clock::Advance(aMonth);
    // The answers are written with fresh dates but the same id, so the season continues with its
    // gold pass. The first reward was paid at the end and can't be claimed again.
    OpenCamp(); // the same one runs on
    EXPECT_EQ(overflow(), 2);
    EXPECT_TRUE(RoyalPassManager::IsGoldPassActive());
    EXPECT_FALSE(Progress::CanClaim(1, false));
    ASSERT_TRUE(Progress::GetActiveQuest());
    EXPECT_EQ(Progress::GetActiveQuest()->Id, 2);
}

TEST_F(SeasonPassTest, WhoHasDoneAllQuestsGoesOnWithThoseThatAreAdded) {
    PlayEarlier([&] {
        // With a single quest, 20 matches finish the whole season, and that is saved as a flag.
        // The flag mustn't keep a quest that is added later from becoming active.
        OpenCamp(WithQuests(1));
        Merge(20);
        EXPECT_EQ(Component_UGUI_SeasonPassHUD::CurrentState(), SeasonPassHUDState::Claimable);
        EXPECT_TRUE(Progress::Saved.m_didCompleteAllQuests);
        EXPECT_FALSE(Progress::GetActiveQuest());
        VGSaveLoad::SavePlayerData();
    });
    OpenCamp(WithQuests(2));
    ASSERT_TRUE(Progress::GetActiveQuest());
    EXPECT_EQ(Progress::GetActiveQuest()->Id, 2);
}

TEST_F(SeasonPassTest, OpensThoughAQuestThatWasDoneIsNoMore) {
    PlayEarlier([&] {
        OpenCamp();
        // Two quests are finished, but the next answer has one. The save then names a quest that
        // can't be found, and the window has to open in spite of it.
        for (int quest = 0; quest < 2; ++quest) ASSERT_TRUE(Progress::FinishActiveQuestFor(0));
        VGSaveLoad::SavePlayerData();
    });
    OpenCamp(WithQuests(1));
    OpenSeason();
    EXPECT_TRUE(PopupManager::CurrentDialog());
}

// One that this game can't read is passed over until it can.
TEST_F(SeasonPassTest, StaysOpenWithoutAQuestOrARewardThatIsDamaged) {
    // Damages two things: the first quest gets a reward that doesn't exist, and the second a type
    // that isn't known. The first quest stays playable, while the second is left out.
    const Change breakSecond = [](engine::Json& season) {
        season["quests"][0]["free_reward"] = {{"id", "No_Such_Thing"}, {"type", 1}, {"amount", 2}};
        season["quests"][0].erase("free_reward_per_level");
        season["quests"][1]["type"] = "FlyToTheMoon";
    };
    // Sets the progress one short of the target and reports a single match, so it works whatever
    // the target is.
    const auto finishQuest = [] {
        Progress::Saved.m_activeQuestProgress = Progress::Saved.m_activeQuestTarget - 1;
        Merge(1);
    };
    PlayEarlier([&] {
        OpenCamp(breakSecond);
        EXPECT_NE(LogText().find("A reward of quest 1 doesn't exist: No_Such_Thing"), std::string::npos);
        EXPECT_NE(LogText().find("without quest 2"), std::string::npos);
        ASSERT_TRUE(Progress::GetActiveQuest());
        finishQuest();
        // The third quest follows the first directly, because the second couldn't be read.
        EXPECT_EQ(Progress::GetActiveQuest()->Id, 3);
        OpenSeason();
        Picture("season_with_gap.png");
        // Claiming succeeds although the reward doesn't exist, and it is recorded. The next
        // session sees it as claimed even after the answer has been mended.
        EXPECT_TRUE(Progress::ClaimReward(1, false));
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] { // it has been mended
        OpenCamp([](engine::Json& season) {
            season["quests"][1]["free_reward"] = season["quests"][0]["free_reward"]; // coins
            season["quests"][1].erase("free_reward_per_level");
        });
        EXPECT_TRUE(Progress::IsRewardClaimed(1, false));
        EXPECT_EQ(Progress::GetActiveQuest()->Id, 3);
        // Marks the mended second quest as done by hand, since the third is active by now and
        // matches would count for that one.
        Progress::Saved.m_completedQuests.push_back(2);
        EXPECT_TRUE(Progress::CanClaim(2, false));
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] {
        OpenCamp(breakSecond);
        // The quest is unreadable again, so its reward can't be claimed now. The claim must fail
        // without using it up, as it is still to be paid when the season is over.
        EXPECT_FALSE(Progress::ClaimReward(2, false));
        VGSaveLoad::SavePlayerData();
    });
    engine::Clock::Advance(engine::TimeSpan::FromDays(40));
    const int coins = Coins();
    OpenCamp([](engine::Json& season) { season["config"]["id"] = "the next one"; });
    EXPECT_GT(Coins(), coins) << "what was earned with it outlives the season";
}

TEST_F(SeasonPassTest, AQuestThatCantBeReadForAWhileGoesOnWhereItWas) {
    PlayEarlier([&] {
        OpenCamp();
        Merge(5);
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] {
        // The first quest has 5 of its 20 matches when it becomes unreadable, and the second takes
        // its place.
        OpenCamp([](engine::Json& season) { season["quests"][0]["type"] = "FlyToTheMoon"; });
        EXPECT_EQ(Progress::GetActiveQuest()->Id, 2);
        VGSaveLoad::SavePlayerData();
    });
    OpenCamp();
    // The second quest stays active when the first can be read again. Once it is finished, the
    // game returns to the first, which still has its 5 matches.
    ASSERT_TRUE(Progress::FinishActiveQuestFor(0));
    EXPECT_EQ(Progress::GetActiveQuest()->Id, 1);
    EXPECT_EQ(Progress::Saved.m_activeQuestProgress, 5);
}

TEST_F(SeasonPassTest, ItsBeaconGrowsAndMakesRewardsBetter) {
    OpenCamp();
    const SeasonQuestData& quest = *RoyalPassConfigManager::FindQuest(1);
    Merge(20);
    EXPECT_EQ(quest.GetReward(false).Amount, 60);
    ASSERT_TRUE(quest.GetBetterReward(false));
    ASSERT_TRUE(FeatureBeacon::Of(Season));
    // This first attempt has too few missions done and too few dragons. It must lead to the popup
    // that lists the needs and leave the level at 0.
    FeatureBeacon::Of(Season)->OnTap();
    Run(1);
    PressKey(engine::Key::Escape); // the first time it is explained
    Run(1);
    Picture("season_beacon.png");
    Press("Upgrade");
    Run(1);
    Picture("season_beacon_needs.png");
    Press("Okay");
    EXPECT_EQ(SeasonBeaconManager::BeaconLevel(), 0);

    // Fills in the missions directly, and the dragons follow, so that the same button now raises
    // the level.
    BeaconMissionManager::GetProgress(Season).MissionProgressInLevel = 4;
    HatchDragons(300);
    Run(1.5f);
    Press("Upgrade");
    Run(1);
    EXPECT_EQ(SeasonBeaconManager::BeaconLevel(), 1);
    // At level 1 the same quest gives 75 coins and not 60, though it was finished before the
    // upgrade. The level counts when the reward is claimed.
    EXPECT_EQ(quest.GetReward(false).Amount, 75);
    EXPECT_TRUE(Progress::ClaimReward(1, false));
    // Another level after the claim mustn't change the amount shown, because a claimed reward
    // keeps the level it was claimed at.
    ++BeaconMissionManager::GetProgress(Season).Level;
    EXPECT_EQ(quest.GetReward(false).Amount, 75); // as it was claimed
}

TEST_F(SeasonPassTest, ItsTextsFitInEveryLanguage) {
    OpenCamp();
    const auto& quests = RoyalPassConfigManager::Data()->Quests;
    // The first quest is left half done, so the popups are measured with progress in them, and the
    // gold pass is active as well.
    Merge(10);
    RoyalPassManager::UpgradeToGold();
    const ModalDialogDefinitionPtr popups[]{
        std::make_shared<ModalRoyalPassDefinition>(),
        std::make_shared<SeasonQuestDefinition>(true),
        std::make_shared<SeasonRewardClaimedDefinition>(quests[0].GetReward(true)),
        std::make_shared<SeasonBeaconRewardUpgradeDefinition>(quests[0].GetReward(false),
                                                              quests[1].GetReward(false)),
        std::make_shared<BeaconUpgradeDefinition>(Season),
        std::make_shared<BeaconUpgradeDefinition>(GrindingEvent),
        ModalDialogDefinition::Create("ModalSeasonPurchase"),
        ModalDialogDefinition::Create("ModalGoldPassActivated"),
        ModalDialogDefinition::Create("ModalSeasonIntro"),
        ModalDialogDefinition::Create("Modal_SeasonInfo"),
        ModalDialogDefinition::Create("Modal_SeasonUpgradeError")};
    // The definitions are reused for all languages and shapes. The frames after closing and after
    // showing let the old dialog go and the new one lay out its texts before they are measured.
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const ModalDialogDefinitionPtr& popup : popups) {
            PopupManager::CloseAll();
            Frames(2);
            PopupManager::Show(popup);
            Frames(3);
            ExpectTextsFit(where + popup->PrefabName + " ");
        }
    });
}

TEST_F(SeasonPassTest, ALinkOpensItsBeacon) {
    // A link that names a level doesn't change which level is loaded: the one passed in comes
    // back.
    AppsFlyerDeeplinkEvent::OnPayloadReceived("Level_Home");
    EXPECT_EQ(AppsFlyerDeeplinkEvent::Load("Level_Start_1"), "Level_Start_1");
    AppsFlyerDeeplinkEvent::OnPayloadReceived("RoyalPass_Beacon");
    // The start is written out here, because OpenCamp would hatch 200 power and close popups,
    // including the one that the link is to open.
    KnowAnswers(DataFolder(), {"hc_basic_camp", "hc_royal_pass", "hc_royalpass_beacon"});
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    // One dragon of 75 and two lesser ones are too few for the beacon, so its popup must ask for
    // more.
    HatchDragons(75);
    for (int i = 0; i < 2; ++i) DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
    Frames(3);
    FeatureBeacon::PlaceAll();
    Run(1);
    EXPECT_TRUE(IsSeen("GetDragons")); // it needs more of them
}

TEST_F(SeasonPassTest, AnArcIsDividedIntoZones) {
    engine::Object* canvas = engine::Object::Create("Gauge");
    auto* gauge = canvas->Add<Component_UGUI_HalfCircleProgressBar>();
    const auto at = [&](engine::Vec2 place) {
        auto* point = engine::Object::Create("Point", canvas)->Add<engine::RectTransform>();
        point->SetAnchoredPosition(place);
        return point;
    };
    gauge->CenterPoint = at({0, 0});
    gauge->StartPoint = at({-100, 0});
    gauge->EndPoint = at({0, 100});
    // Two zones need three points. The arc has a radius of 100 and runs from 180 to 90 degrees, so
    // the middle point lies at 135 degrees, which is -70.7 and 70.7.
    gauge->Initialize(2);
    ASSERT_EQ(gauge->Points().size(), 3u);
    EXPECT_NEAR(gauge->Points()[1].x, -70.7f, 0.1f);
    EXPECT_NEAR(gauge->Points()[1].y, 70.7f, 0.1f);
    EXPECT_NEAR(gauge->Points()[2].y, 100, 0.1f);
}

TEST_F(ServedGameTest, ASeasonAlwaysRunsAndItsPassMayBeAGift) {
    // Changes the served gifts so that they contain the gold pass, which then arrives without a
    // purchase.
    Serve("gifts", [](engine::Json& file) { file["thanks"] = {{"product", "halcyra_goldpass_item"}}; });
    OpenCamp();
    EXPECT_TRUE(Comes([] { return Progress::HasAnyProgress(); }));
    EXPECT_TRUE(RoyalPassManager::IsSeasonRunning());
    // A gift that arrived when no season was there yet couldn't be given. Arriving in the camp
    // once more lets it be tried again.
    if (!Progress::HasGoldPass()) CRMGifts::OnArrivedInCamp(); // it came before the season
    EXPECT_TRUE(Comes(Progress::HasGoldPass));
}

} // namespace
} // namespace game
