/*
 * Plays the camp against a local server and checks what the shop makes of its answers: the
 * season's offers, the boutique, gifts, passes, and the events that are told back. A test that
 * needs a special answer edits it with Serve before OpenCamp, or before a new fetch, since the
 * change counts only for what is asked afterwards. What depends on an answer is awaited with
 * Comes, while Run lets windows open and close between presses.
 */
#include "config/AXOManager.h"
#include "engine/input/Input.h"
#include "features/crm/CRMEvents.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/crm/Modal_CRMOffer.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/UberShop.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "features/shop/pass/DailyPass.h"
#include "features/shop/season/SeasonalOffersManager.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "levels/Goods.h"
#include "tests/ServedGame.h"

using namespace game;

namespace {

struct ServedShopTest : ServedGameTest {
    void OpenShop(ShopTabType tab) {
        UberShop::OpenTab(tab, "");
        Run(1);
    }
    // The event's name is under "d" and its fields are under "p". Asking contains first keeps a
    // field that holds null apart from one that is absent, which the check for a null offer_id
    // relies on.
    static bool IsTold(const std::string& event, const char* field, const engine::Json& value) {
        return std::ranges::any_of(Told(), [&](const engine::Json& record) {
            return record["d"].value("ev", "") == event && record["p"].contains(field) &&
                   record["p"][field] == value;
        });
    }
};

TEST_F(ServedShopTest, SellsWhatTheSeasonAndTheBoutiqueBring) {
    Serve("hc_boutique", [](engine::Json& file) {
        // One entry has text where its price should be a number. The checks below show that the
        // rest of the catalogue is still sold.
        file["variables"]["config"]["catalog"].push_back({{"save_id", "damaged"}, {"cost_base", "many"}});
    });
    OpenCamp();
    ShopSaveManager::CountLimitedPurchase("Temple_2"); // in the boutique before this one
    ASSERT_TRUE(Comes([] { return VGBoutiqueManager::IsActive(); }));
    ASSERT_TRUE(ShopV2Manager::IsEnabled());
    EXPECT_EQ(ShopV2Manager::GetTotalBadgeCount(), 1);
    // The purchase counted above belongs to no running boutique, so the first visit must find 0.
    // That visit counts one, and the second must find 1: closing and opening the shop within the
    // same boutique doesn't clear the count.
    for (const int bought : {0, 1}) {
        UberShop::CloseShop();
        Run(0.5f);
        OpenShop(ShopTabType::Boutique);
        EXPECT_EQ(ShopSaveManager::TimesPurchased("Temple_2"), bought);
        ShopSaveManager::CountLimitedPurchase("Temple_2");
    }
    Picture("shop_boutique.png");
    OpenShop(ShopTabType::Chest);
    Picture("shop_season.png");
    EXPECT_TRUE(IsSeen("season_elder_tree"));
    OpenShop(ShopTabType::Egg);
    EXPECT_TRUE(IsSeen("season_nest_water"));
    EXPECT_FALSE(IsSeen("nest_water")) << "the same at its usual price";
}

TEST_F(ServedShopTest, ANewBoutiqueSellsItsOwnThingsAtItsOwnPrices) {
    const auto open = [&](const char* id, const char* thing, int price) {
        // Captured by copy, because the edit may run after open has returned.
        Serve("hc_boutique", [=](engine::Json& file) {
            engine::Json& config = file["variables"]["config"];
            config["id"] = id;
            config["catalog"] = {{{"save_id", thing}, {"prefab", "Chest_2"}, {"cost_base", price}},
                                 {{"save_id", "temple"}, {"prefab", "Temple_2"}, {"cost_base", price}}};
        });
    };
    // Joins names and prices in shelf order, so one comparison also catches a wrong order or
    // something left over from the boutique before.
    const auto sells = [] {
        std::string goods;
        for (const auto* entry : ShopMenu_ItemDefinition::WithTag("boutique"))
            goods += entry->SaveID + " " + std::to_string(entry->BaseCost) + ", ";
        return goods;
    };
    open("first", "egg", 10);
    OpenCamp();
    EXPECT_TRUE(Comes([&] { return sells() == "egg 10, temple 10, "; })) << sells();
    open("second", "tree", 20);
    // "temple" is in both catalogues under the same save_id. Its price must go from 10 to 20, so a
    // known entry has to be replaced and not merely kept, while "egg" must go.
    AXOManager::ReFetchAssignments();
    EXPECT_TRUE(Comes([&] { return sells() == "tree 20, temple 20, "; })) << sells();
}

TEST_F(ServedShopTest, AnOffersGemsAreToldWithItAndAnEventWithoutOneHasNull) {
    OpenCamp();
    const Goods gems{.currencies = {{CurrencyID::Premium, 5}},
                     .source = ItemSource::FromCrm("basket"),
                     .earned = EnumEconEarnType::CRM_OFFER};
    EXPECT_TRUE(gems.Give([] { return true; }));
    // Without an offer the field is still sent, with null as its value.
    CRMEvents::SendCRMOfferEvent("expired", nullptr);
    EXPECT_TRUE(Comes([] { return IsTold("econ_earn", "item_id", "basket"); }));
    EXPECT_TRUE(Comes([] { return IsTold("crm_offer", "offer_id", nullptr); }));
}

TEST_F(ServedShopTest, WhatAPlayerDoesWithAnOfferIsTold) {
    OpenCamp();
    HCCRMOffer offer;
    offer.Id = offer.ExperimentId = "dear";
    offer.OfferType = "camp_entry_offer";
    offer.BundleId = "crm_offer_small";
    offer.Currency = "gem";
    // Far more gems than this camp has, so that Buy ends in the step "fail".
    offer.Price = 1'000'000;
    offer.Duration = engine::TimeSpan::FromDays(1);
    offer.OfferedItems = {{"Chest_1", OfferItemType::IN_GAME_ITEM, 1}};
    offer.ShowCount = 1;
    CRMOfferManagementService::Instance().MakeNewOffer(offer);
    ASSERT_TRUE(CRMOfferManagementService::Instance().ShowOffer());
    Run(1);
    Press("Buy");
    Run(1);
    EXPECT_TRUE(Comes([] { return IsTold("crm_offer", "step", "fail"); }));
    PopupManager::CloseAll();
    Run(1);
    // The failed purchase hasn't used up the offer: it can be opened again from its button, which
    // is what tells "item_click".
    Component_NGUI_CRMOfferMenu::TriggerMenu(); // its button may have to make room for others
    Run(1);
    PressKey(engine::Key::Escape);
    EXPECT_TRUE(Comes([] { return IsTold("crm_offer", "step", "item_click"); }));
    EXPECT_TRUE(Comes([] { return IsTold("ui", "screen", "CRMOfferPopup"); }));
}

TEST_F(ServedShopTest, ANewCampHearsNothingOfZazoNorOfTheBoutique) {
    OpenCamp();
    ASSERT_TRUE(Comes([] { return VGBoutiqueManager::PromoImage() != nullptr; }));
    // The boutique's picture has already come, so a window that stays away during this time isn't
    // merely waiting for the answer.
    Run(6);
    EXPECT_FALSE(PopupManager::CurrentDialog());
    EXPECT_FALSE(ShopV2Manager::CanOpen(ShopV2Manager::ShopV2_Tab_Behavior::Zazo));
}

TEST_F(ServedShopTest, TheSeasonBeginsWithAGift) {
    // With a minimum of 0 the camp's dragon power can't hold the window back.
    Serve("hc_seasonal_offers",
          [](engine::Json& file) { file["variables"]["intro_popup_data"]["minimum_dragon_power"] = 0; });
    OpenCamp();
    // Gives an empty text when no window comes, so the comparison fails with a readable
    // difference.
    const auto popup = [&] {
        return Comes([&] { return IsSeen("HeaderPlace"); }) ? TextOf("HeaderPlace") : "";
    };
    EXPECT_EQ(popup(), "A gift of the season");
    Run(0.5f);
    Press("Go");
    Run(0.5f);
    // Already settled by the first Go, before the second window is answered.
    EXPECT_FALSE(SeasonalOffersManager::Saved.ShouldShowIntroPopup);
    EXPECT_EQ(SeasonalOffersManager::Saved.KnownActiveOffers.size(), 4u); // to be told when they are over
    EXPECT_EQ(popup(), "New for this season");
    Run(0.5f);
    Press("Go");
    Run(1);
    EXPECT_TRUE(IsSeen("season_gems")); // the first tab with something of the season
    EXPECT_EQ(TextOf("season_gems/Recess/Left"), "Offer");
}

TEST_F(ServedShopTest, APassMayBeAGift) {
    Serve("gifts", [](engine::Json& file) { file["pass"] = {{"product", "halcyra_gempack30day"}}; });
    OpenCamp();
    // Today's gems are collected as the pass arrives, which leaves 29 of its 30 days.
    EXPECT_TRUE(
        Comes([] { return DailyPass::Instance() && DailyPass::Instance()->DaysLeftToCollect == 29; }));
}

// Its id is what keeps a gift from being given twice.
TEST_F(ServedShopTest, AGiftWithoutItsIdWaitsForABetterAnswer) {
    unsetenv("HALCYRA_REST_SECRET"); // the damaged answer would need a proof
    Serve("gifts", [](engine::Json& file) { file["pass"] = {{"product", "halcyra_gempack30day"}}; });
    const auto hasPass = [] { return DailyPass::Instance() && DailyPass::Instance()->DaysLeftToCollect > 0; };
    PlayEarlier([&] {
        // Answers one request with a gift that has no id. Later requests get the one served above,
        // so the second start can give the pass.
        platform::LocalServer::Next(
            "/crm/v1/redeem/gift",
            {.says = engine::HttpReply{200, R"({"gifts": [{"product": "halcyra_gempack30day"}]})"}});
        OpenCamp();
        // Only when no request is open does a missing pass mean that the gift was refused and not
        // that it is late.
        EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); }));
        Run(1);
        EXPECT_FALSE(hasPass());
    });
    OpenCamp();
    EXPECT_TRUE(Comes(hasPass));
}

} // namespace
