#include "features/season_pass/RoyalPassManager.h"

#include "board/objects/DrawnObject.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/draw/Screen.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/views/Component_UGUI_SeasonPassHUD.h"
#include "features/season_pass/views/ModalRoyalPass.h"
#include "game/Game.h"
#include "game/VGServices.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

using Progress = RoyalPassProgressManager;
using enum FeatureBeaconType;

class SeasonPassTest : public RestartTest {
protected:
    using Change = std::function<void(engine::Json&)>; // of the season's answer

    void OpenCamp(const Change& change = {}) {
        KnowAnswers(DataFolder(), {"hc_basic_camp", "hc_royal_pass", "hc_royalpass_beacon"},
                    [&](engine::Json& variables) {
                        if (change && variables.contains("quests")) change(variables);
                    });
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(2);
        VGServices::GetTimerService()->MarkRemoteTimeClear();
        while (!DailyQuestManager::IsEnabled()) DailyQuestManager::OnEnterCamp();
        HatchDragons(200);
        FeatureBeacon::PlaceAll();
        Run(2);
        PopupManager::CloseAll();
        Run(0.5f);
    }
    void HatchDragons(int power) {
        constexpr int k_strength = 75;
        for (int missing = power - DrawnObject::TotalDragonPower(); missing > 0; missing -= k_strength)
            DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
        Frames(3);
    }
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
        engine::Files::Write(notes, std::to_string(Coins() + 60));
        Press("Quest1/Free");
    });
    OpenCamp();
    EXPECT_EQ(std::to_string(Coins()), engine::Files::Read(notes));
    EXPECT_TRUE(Progress::IsRewardClaimed(1, false));
    EXPECT_FALSE(Progress::ClaimReward(1, false));
    EXPECT_FALSE(Progress::ClaimReward(1, true)); // needs the gold pass
    EXPECT_FALSE(Progress::ClaimReward(2, false));
}

TEST_F(SeasonPassTest, AFullPurseLeavesTheRewardForLater) {
    engine::Screen::SetSize(720, 1280);
    OpenCamp();
    Merge(20);
    Currencies::Fill(CurrencyID::Emblems);
    OpenSeason();
    Picture("season_upright.png");
    Press("Quest1/Free");
    Run(0.5f);
    EXPECT_TRUE(dynamic_cast<ModalGeneric1ButtonDefinition*>(PopupManager::CurrentDefinition().get()));
    EXPECT_TRUE(Progress::CanClaim(1, false));
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
    OpenSeason();
    Press("Quest1/Free");
    Run(1);
    Picture("season_reward.png");
    EXPECT_EQ(Coins(), 60);
}

TEST_F(SeasonPassTest, TheGoldPassIsBoughtAndBoosts) {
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
    EXPECT_FLOAT_EQ(Boosts::Of(SeasonQuestRewardType::StorageBoost), 1.3f);
    EXPECT_TRUE(Progress::ClaimReward(1, false));
    EXPECT_FLOAT_EQ(Boosts::Of(SeasonQuestRewardType::StorageBoost), 1.5f);
    EXPECT_EQ(RoyalPassManager::GetBoost(SeasonQuestRewardType::Coin), 1);
    EXPECT_FALSE(RoyalPassManager::UpgradeToGold()); // a second one waits for the next season
    const struct {
        float done;
        int price;
    } cases[] = {{0, 100}, {0.3f, 70}, {0.8f, 50}};
    for (const auto& [done, price] : cases)
        EXPECT_EQ(RoyalPassManager::CalculateDiscount(done, 0.5f, 100), price);
}

TEST_F(SeasonPassTest, WhatWasEarnedOutlivesTheSeasonAndItsAnswers) {
    PlayEarlier([&] {
        OpenCamp();
        Merge(32);
        Merge(5); // doesn't count for the second quest
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] { // a changed answer in mid-season
        OpenCamp([](engine::Json& season) {
            season["quests"][1]["target"] = 0;
            season["quests"][0]["free_reward"]["amount"] = 70;
            season["quests"][0].erase("free_reward_per_level");
        });
        EXPECT_EQ(Progress::GetLastCompletedQuestId(), 2);
        VGSaveLoad::SavePlayerData();
    });
    engine::Clock::Advance(engine::TimeSpan::FromDays(40));
    OpenCamp([](engine::Json& season) { season["config"]["id"] = "the next one"; });
    EXPECT_EQ(Coins(), 70);
    EXPECT_EQ(Progress::Saved.m_seasonId, "the next one");
    EXPECT_EQ(Progress::GetLastCompletedQuestId(), 0);
    ASSERT_TRUE(Progress::GetActiveQuest());

    Merge(20); // and this one ends while the game runs
    engine::Clock::Advance(engine::TimeSpan::FromDays(28));
    VGServices::GetTimerService()->MarkRemoteTimeClear();
    Run(3);
    Picture("season_over.png");
    EXPECT_EQ(Coins(), 130);
    EXPECT_EQ(Component_UGUI_SeasonPassHUD::CurrentState(), SeasonPassHUDState::Disabled);
    EXPECT_FALSE(Progress::ClaimReward(1, false));
}

TEST_F(SeasonPassTest, ABrokenSeasonStaysOff) {
    OpenCamp([](engine::Json& season) { season["quests"][3]["free_reward"]["id"] = "No_Such_Thing"; });
    EXPECT_EQ(RoyalPassConfigManager::Status(), RoyalPassConfigStatus::Disabled);
    EXPECT_NE(LogText().find("a reward of quest 4 doesn't exist"), std::string::npos);
    Merge(20);
    EXPECT_FALSE(Progress::HasAnyProgress());
}

TEST_F(SeasonPassTest, ItsBeaconGrowsAndMakesRewardsBetter) {
    OpenCamp();
    const SeasonQuestData& quest = *RoyalPassConfigManager::FindQuest(1);
    Merge(20);
    EXPECT_EQ(quest.GetReward(false).Amount, 60);
    ASSERT_TRUE(quest.GetBetterReward(false));
    ASSERT_TRUE(FeatureBeacon::Of(Season)) << LogText();
    FeatureBeacon::Of(Season)->OnTap();
    Run(1);
    Press("Okay"); // the first time it is explained
    Run(1);
    Picture("season_beacon.png");
    Press("Upgrade");
    Run(1);
    Picture("season_beacon_needs.png");
    Press("Okay");
    EXPECT_EQ(SeasonBeaconManager::BeaconLevel(), 0);

    BeaconMissionManager::GetProgress(Season).MissionProgressInLevel = 4;
    HatchDragons(300);
    Run(1.5f);
    Press("Upgrade");
    Run(1);
    EXPECT_EQ(SeasonBeaconManager::BeaconLevel(), 1);
    EXPECT_EQ(quest.GetReward(false).Amount, 75);
    EXPECT_TRUE(Progress::ClaimReward(1, false));
    ++BeaconMissionManager::GetProgress(Season).Level;
    EXPECT_EQ(quest.GetReward(false).Amount, 75); // as it was claimed
}

} // namespace
} // namespace game
