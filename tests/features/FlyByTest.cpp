/*
 * Checks the offers that fly by: a parachute with one thing, a bubble with several, and a balloon
 * with a pack of gems. A typical test switches on one kind through OpenCampWith, lets game time
 * pass until the carrier is there, taps it on the screen and buys in its popup. Then it compares
 * gems, things owned and the saved state of the offer, in some tests after the game was started
 * again.
 */
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/object/Frame.h"
#include "features/events/VGEventManager.h"
#include "features/flyby/FlyByDialogs.h"
#include "features/flyby/FlyByShopIAPOffer.h"
#include "features/flyby/FlyByShopItemsOffer.h"
#include "features/flyby/FlyByShopSetOffer.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/services/VGServices.h"
#include "tests/FullDisk.h"
#include "tests/KillAtRandom.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/CampShopping.h"

namespace game {
namespace {

// Offers come at once to a player with enough dragons.
struct FlyByTest : CampShopping {
    using Manager = FlyByShopsManager;

    void OpenCampWith(bool parachutes, bool bubbles, bool balloons) {
        OpenCamp();
        Game::TutorialOn = false;
        auto& settings = Manager::SaveData.SetAndItemsOfferExperimentData;
        settings.SetOfferCampEnabled = parachutes;
        settings.ItemsOfferEnabled = bubbles;
        Manager::SaveData.IAPOfferExperimentData = {balloons, "", "fbs_main"};
        for (const char* kind :
             {"Dragon_Crimson_4", "Dragon_Crimson_4", "Dragon_Crimson_4", "Dragon_Crimson_4"})
            DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        for (const char* kind : {"Grass_2", "Mushroom_2", "Crystal_2"})
            MatchObjectDefinition::Find(kind)->SetDiscoveryState(DiscoveryItemStateID::Discovered);
        Run(1);
    }
    // Passes long times in few frames, ten seconds in each, so Wait(310) takes 31 frames. A number
    // that isn't a multiple of ten is rounded up to the next one.
    static void Wait(int seconds) {
        for (int i = 0; i < seconds; i += 10) engine::Frame::Step(10);
    }
    // Gives the first object of the kind, or null when there is none on the board. The kind itself
    // must exist, since its definition is dereferenced unchecked.
    static const DrawnObject* Find(const char* kind) {
        const auto& all = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind));
        return all.empty() ? nullptr : all.front();
    }
    // Brings the carrier to the middle of the view and closes popups first, so that the tap
    // reaches it and not a dialog. A missing carrier ends this helper but not the test that called
    // it.
    void TapCarrier(const char* kind) {
        const DrawnObject* carrier = Find(kind);
        ASSERT_TRUE(carrier) << kind;
        CameraManager::Instance()->CenterAt(carrier->Position2D());
        Frames(2);
        PopupManager::CloseAll();
        Run(0.5f);
        // Its upper part: below, others may stand in front.
        const engine::Bounds seen = carrier->DrawnBounds();
        // The point lies at four fifths of the drawn height: bounds from y 2 to y 7 give 2 + 0.8 *
        // 5 = 6.
        Tap(CameraManager::Camera()->WorldToScreen(
            {seen.Center().x, seen.min.y + 0.8f * (seen.max.y - seen.min.y), 0}));
        Run(1);
    }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
};

TEST_F(FlyByTest, TheFirstParachuteIsAGiftAndTheNextCostsGems) {
    auto& saved = Manager::SaveData.CampFlyBySetOffer;
    OpenCampWith(true, false, false);
    Run(200);
    for (const bool isGift : {true, false}) {
        Run(120); // it comes down
        const std::string offered = saved.ActiveOfferPrefab;
        ASSERT_NE(offered, "");
        const int gems = Gems(), owned = CountAll(offered);
        TapCarrier("FlyBy_Parachute");
        Press("Buy");
        Run(3);
        // In the first round the gems must stay the same, in the second they must change. One
        // comparison covers both.
        EXPECT_EQ(Gems() == gems, isGift);
        EXPECT_EQ(CountAll(offered), owned + 1);
        EXPECT_FALSE(Find("FlyBy_Parachute"));
        EXPECT_GT(saved.CooldownRemainingSeconds, 1000);
        // A purchase starts a wait of more than 1000 seconds. Without this line the second
        // parachute wouldn't come within the 120 seconds of the next round.
        saved.CooldownRemainingSeconds = 0;
    }
}

TEST_F(FlyByTest, AParachuteLeavesThoughTheClockWasSetBack) {
    OpenCampWith(true, false, false);
    Run(185);
    ASSERT_TRUE(Find("FlyBy_Parachute"));
    // After both jumps the clock still stands almost 300 days before the moment the parachute
    // came. It must leave all the same once 1000 seconds have been played.
    engine::Clock::Advance(engine::TimeSpan::FromDays(-300));
    Run(1);
    engine::Clock::Advance(engine::TimeSpan::FromMinutes(16));
    Wait(1000);
    EXPECT_FALSE(Find("FlyBy_Parachute"));
}

TEST_F(FlyByTest, AKillLeavesTheGemsOrWhatTheyBought) {
    constexpr const char* k_thing = "Grass_2";
    const auto buy = [&] {
        // The static makes the first call open the camp and later calls in the same process skip
        // that. The comma expression yields true, which also marks the free gift as used below, so
        // that each purchase costs gems.
        static const bool isOpen = (OpenCampWith(true, false, false), true);
        auto& saved = Manager::SaveData.CampFlyBySetOffer;
        saved.ActiveOfferPrefab = k_thing;
        saved.State = int(FlyByShopOfferState::Active);
        saved.HasUsedFirstFree = isOpen;
        FlyByShopSetOffer::InCamp().Purchase();
    };
    KillAtRandom(6, std::chrono::milliseconds(100), buy, [&] {
        PlayEarlier([&] {
            OpenCamp();
            const int bought = CountAll(k_thing);
            EXPECT_GT(bought, 0);
            // Gems and the worth of what was bought must add up to the 200 at the start. At a
            // price of 10, say, three purchases leave 170 + 3 * 10. A kill that saved one side
            // without the other would break the sum.
            EXPECT_EQ(Gems() + bought * MatchObjectDefinition::Find(k_thing)->FlyBy_SetOffer_CampGemCost(),
                      200);
        });
    });
}

TEST_F(FlyByTest, InAnEventItMayComeFromTheSide) {
    // The answers must be on disk before the camp is opened, or there would be no event to enter.
    KnowAnswers(DataFolder(), {"hc_event_3_lanterns"});
    OpenCampWith(false, false, false);
    VGServices::GetTimerService()->MarkRemoteTimeClear();
    VGEventManager::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    ASSERT_TRUE(Game::InAnEventArea());
    for (int i = 0; i < 2; ++i) DrawnObject::CreateInFreeCell("Grass_2", ItemSource::Untracked, {});
    auto& settings = Manager::SaveData.SetAndItemsOfferExperimentData;
    settings.SetOfferEventEnabled = settings.SetOfferMoveHorizontal = true;
    const SaveData_FlyByShop_SetOffer& saved = Manager::SaveData.EventFlyBySetOffer;
    Run(185);
    EXPECT_EQ(saved.ActiveOfferPrefab, ""); // the gift in the camp comes first
    // With the camp's gift marked as used, the offer in the event no longer has to wait for it,
    // and three seconds are enough.
    Manager::SaveData.CampFlyBySetOffer.HasUsedFirstFree = true;
    Run(3);
    ASSERT_EQ(saved.ActiveOfferPrefab, "Grass_2");
    // It starts more than one unit to the left of its target and, 100 seconds later, hovers within
    // 0.01 of it.
    EXPECT_LT(Find("FlyBy_Parachute")->X(), FlyByShopSetOffer::InEvent().Target().x - 1);
    Run(100);
    EXPECT_NEAR(Find("FlyBy_Parachute")->X(), FlyByShopSetOffer::InEvent().Target().x, 0.01f);
    const int gems = Gems(), owned = CountAll("Grass_2");
    TapCarrier("FlyBy_Parachute");
    Picture("flyby_event.png");
    Press("Buy");
    Run(3);
    EXPECT_LT(Gems(), gems);
    EXPECT_EQ(CountAll("Grass_2"), owned + 1);
}

TEST_F(FlyByTest, WhatWasBoughtFromTheBubbleComesDownAlsoAfterAKill) {
    const auto buy = [&] {
        OpenCampWith(false, true, false);
        Wait(310);
        TapCarrier("FlyBy_Bubble");
        Press("Items/One");
        Run(0.5f);
        Press("Frame/Bubble");
        Picture("flyby_bubble.png");
    };
    PlayEarlier([&] {
        buy();
        // What was paid for is noted here until it comes down. This session ends before that, so
        // the next start has to deliver it.
        EXPECT_EQ(FlyByShopItemsOffer::Bought().size(), 1u);
    });
    // The first start delivers the thing and clears the note. The second must still find one
    // bubble, neither lost nor doubled.
    for (int start = 0; start < 2; ++start)
        PlayEarlier([&] {
            OpenCamp();
            Run(3);
            EXPECT_EQ(ThingsInBubbles(LootOrbSource::FlyByShops).size(), 1u) << "start " << start;
            EXPECT_TRUE(FlyByShopItemsOffer::Bought().empty());
        });
}

TEST_F(FlyByTest, WhoBuysFromTheBubbleOnAFullDiskIsToldSo) {
    OpenCampWith(false, true, false);
    Wait(310);
    TapCarrier("FlyBy_Bubble");
    {
        // The disk is full just for this block, so the purchase meets it, while the message is
        // awaited after it has room again.
        const FullDisk full;
        Press("Items/One");
    }
    Run(2);
    EXPECT_EQ(TextOf("Header"), "Your game can't be saved");
}

TEST_F(FlyByTest, ABubbleGoesWhenAllOfItIsSold) {
    OpenCampWith(false, true, false);
    Wait(310);
    TapCarrier("FlyBy_Bubble");
    for (const char* thing : {"Items/One", "Items/Two", "Items/Three"}) {
        Press(thing);
        Run(0.1f);
    }
    Run(3);
    EXPECT_FALSE(PopupManager::CurrentDialog());
    EXPECT_FALSE(Find("FlyBy_Bubble"));
    // The list has one entry with the value 3: the three things share one bubble and don't come in
    // three.
    EXPECT_EQ(ThingsInBubbles(LootOrbSource::FlyByShops), std::vector<std::size_t>{3});
}

TEST_F(FlyByTest, ABalloonSellsAPackAndLeaves) {
    OpenCampWith(false, false, true);
    DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    Wait(610);
    const int gems = Gems();
    TapCarrier("FlyBy_Balloon");
    Picture("flyby_balloon.png");
    Press("Buy");
    Run(2);
    EXPECT_GT(Gems(), gems);
    EXPECT_FALSE(Find("FlyBy_Balloon"));
    PopupManager::CloseAll();
    // The balloon has gone, so its popup is shown directly. The limit is set after the purchase
    // and makes the pack that was just bought unavailable.
    for (auto& pack : PremiumCurrencyPackDefinition::Definitions) pack.LimitToOne = true;
    PopupManager::Show(std::make_shared<FlyByIAPOfferDefinition>(FlyByShopIAPOffer::Instance()));
    Run(0.5f);
    Picture("flyby_sold_out.png");
    EXPECT_EQ(TextOf("Buy"), "Sold out");
}

} // namespace
} // namespace game
