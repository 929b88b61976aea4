#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "config/HCConsts.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "features/shop/bundles/BundleService.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/Context.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "platform/store/LocalStore.h"
#include "tests/features/shop/CampShopping.h"

namespace game {
namespace {

struct TimedBundleTest : CampShopping {
    void OpenCamp() {
        CampShopping::OpenCamp();
        Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
        Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY,
                                       HCConsts::AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE, 1, true);
    }
    void EarnStars(int count) {
        for (const auto& goal : Game::CurrentLevel()->Data->AllStarGoals())
            if (count-- > 0) goal->Skip(false);
        Run(4);
    }
    void TapChest(const std::string& kind = "TimedBundleChest_1") {
        const DrawnObject* chest = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind)).at(0);
        CameraManager::Instance()->CenterAt(chest->Position2D());
        Frames(2);
        Tap(CameraManager::Camera()->WorldToScreen(engine::Vec3(chest->Position2D())));
        Run(1);
    }
};

TEST_F(TimedBundleTest, AChestComesWithTheTenthStarAndOpensOnceItIsPaid) {
    PlayEarlier([&] {
        OpenCamp();
        EarnStars(9);
        EXPECT_EQ(CountAll("TimedBundleChest_1"), 0);
        EarnStars(10);
        TapChest();
        Press("Buy");
    });
    OpenCamp();
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 100);
    EXPECT_EQ(CountAll("Dragon_Leaf_Nest"), 0);
    TapChest();
    Run(3);
    EXPECT_EQ(CountAll("TimedBundleChest_1"), 0);
    EXPECT_EQ(CountAll("Dragon_Leaf_Nest"), 4);
}

// The store answers when the player has left the camp, where the chest stands.
TEST_F(TimedBundleTest, WhatIsPaidWithMoneyComesOnceThoughThePlayerLeft) {
    const struct {
        std::string pack, bundle, chest, inside;
    } cases[] = {{"timedbundlechest_1", "timedbundlechest_1", "TimedBundleChest_1", "MonsterHouse_4"},
                 {"starter_pack", "starter_pack_bundle", "Gold_Vault_1", "GoldStorage_5"}};
    for (const auto& sold : cases)
        for (const bool isChestThere : {true, false}) {
            std::filesystem::remove_all(DataFolder());
            PlayEarlier([&] {
                OpenCamp();
                if (isChestThere) Goods{.objects = {sold.chest}}.Give([] { return true; });
                Run(2);
                BundleService::StartBundleTimer(*BundleService::GetBundle(sold.bundle));
                platform::LocalStore::Next({platform::LocalStore::Behaviour::Late, 4});
                Billing::TryMakePurchase(*PremiumCurrencyPackDefinition::GetDefinitionById(sold.pack));
                Frames(5);
                Game::Request_LoadWorldMap();
                Run(8);
                EXPECT_TRUE(Game::InWorld());
            });
            PlayEarlier([&] {
                OpenCamp();
                Run(8);
                EXPECT_EQ(CountAll(sold.inside), isChestThere ? 0 : 1) << sold.pack;
                if (!isChestThere) return;
                TapChest(sold.chest);
                Run(3);
                EXPECT_EQ(CountAll(sold.inside), 1) << sold.pack;
            });
        }
}

TEST_F(TimedBundleTest, APaidChestThatLiesInABubbleGivesItsThingsOnce) {
    OpenCamp();
    DrawnObject* bubble = LootOrb::Create(std::vector<std::string>{"Gold_Vault_1"}, ItemSource::Untracked);
    bubble->SwoopToFreeMetaCell();
    BundleService::StartBundleTimer(*BundleService::GetBundle("starter_pack_bundle"));
    Billing::TryMakePurchase(*PremiumCurrencyPackDefinition::GetDefinitionById("starter_pack"));
    Run(3);
    EXPECT_EQ(CountAll("GoldStorage_5"), 0);
    bubble->TriggerTapBehavior();
    Run(2);
    DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gold_Vault_1")).at(0)->TriggerTapBehavior();
    Run(3);
    EXPECT_EQ(CountAll("GoldStorage_5"), 1);
}

TEST_F(TimedBundleTest, SomeOnlyTheMakersBring) {
    const std::pair<const char*, const char*> chests[]{{"remotetimedbundle_test", "Dragon_Water_0"},
                                                       {"baby_dragons_3", "Dragon_Stone_1"}};
    for (const auto& [chest, inside] : chests) {
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            Goods{.objects = {chest}}.Give([] { return true; });
            Run(2);
            TapChest(chest);
            Press("Buy");
            Run(1);
            EXPECT_EQ(CountAll(inside), 0) << chest;
            TapChest(chest);
            Run(3);
            EXPECT_GT(CountAll(inside), 0) << chest;
        });
    }
}

TEST_F(TimedBundleTest, CampsThatAreOlderThanTheGoldChestGetItOnce) {
    OpenCamp();
    const auto arriveTwice = [&](int chests) {
        GivenOnce::InitFromSaveData({});
        for (int arrival = 0; arrival < 2; ++arrival) {
            SystemEventManager::Instance().RaiseEvent(SystemEventType::LevelLoaded);
            Run(3);
            EXPECT_EQ(CountAll("Gold_Chest_1"), chests);
        }
    };
    arriveTwice(0); // it comes from under the first clouds
    Board::Instance()->Fog()->GetFogArea(FogGroupID::H)->Unfog();
    Run(15);
    arriveTwice(1);
    for (DrawnObject* chest : DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gold_Chest_1")))
        chest->TrySetToSetToDying(DeathReasonID::Sold);
    Run(2);
    arriveTwice(1);
}

TEST_F(TimedBundleTest, LittleIsLeftInAChestWhoseTimeIsOver) {
    OpenCamp();
    EarnStars(10);
    const BundleData& bundle = *BundleService::GetBundle("timedbundlechest_1");
    engine::Clock::Advance(engine::TimeSpan::FromDays(30)); // by mistake
    Run(1);
    EXPECT_FALSE(BundleService::IsBundlePurchasable(bundle));
    engine::Clock::Advance(engine::TimeSpan::FromDays(-30));
    Run(1);
    EXPECT_TRUE(BundleService::IsBundlePurchasable(bundle));
    engine::Clock::Advance(engine::TimeSpan::FromHours(1));
    Run(1);
    TapChest();
    Run(2);
    EXPECT_EQ(CountAll("Living_Stone_1"), 4);
}

} // namespace
} // namespace game
