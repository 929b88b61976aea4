/*
 * Drives offers, gifts and redeem codes from their arrival to the things on the board, with a
 * local store in place of a real one. An offer is made from JSON, passed to the management
 * service, shown as a popup and paid for with gems or through the store; its items then land in
 * the camp as chests or gems. The tests count those to prove that each payment is honoured once,
 * also when the store is late, the program dies or the clock moves. PlayEarlier plays a session
 * that ends before the next one starts, and what the two share is the saved data.
 */
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/json/JsonMapping.h"
#include "features/crm/CRMAttributeManagementService.h"
#include "features/crm/CRMGifts.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/crm/CRMRedeemCode.h"
#include "features/crm/Modal_CRMOffer.h"
#include "features/shop/gems/Billing.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/store/LocalStore.h"
#include "tests/Restart.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

namespace game {
namespace {

using platform::LocalStore;

class OfferTest : public RestartTest {
protected:
    // The price is a piece of JSON that is pasted in just before the closing brace, so it must not
    // end in a comma. The name, items and data are strings that hold JSON themselves, hence the
    // second layer of quotes. Both ids come from the one given, so offers with different ids don't
    // count as the same.
    static HCCRMOffer Offer(const std::string& id, const std::string& price) {
        auto received = engine::FromJson<CRMOffer>(engine::ParseJson(
            R"({"id":")" + id + R"(","offer_type":"camp_entry_offer","duration":"432000","savings":0.255,
            "name":"{\"en\":\"Basket for the camp\",\"de\":\"Korb\"}","description":"Two chests and gems.",
            "items":"[{\"ItemId\":\"Chest_2\",\"Amount\":2},{\"ItemId\":\"Premium_1_Root\",\"Type\":\"GEM\",\"Amount\":60}]",
            "data":"{\"showCount\":1}",)" +
            price + "}"));
        received.ExperimentId = "experiment_" + id;
        return HCCRMOffer(received);
    }
    static constexpr const char* k_forGems = R"("bundle_id":"crm_offer_small","currency":"gem","price":10)";
    static constexpr const char* k_forMoney = R"("bundle_id":"crm_offer_medium","currency":"")";

    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static int Chests() {
        return int(DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Chest_2")).size());
    }
    static CRMOfferManagementService& Offers() { return CRMOfferManagementService::Instance(); }
    // Fails the test if the service turns the offer down, so it can't serve for offers that are
    // expected to be refused.
    static void SeeNew(const HCCRMOffer& offer) {
        Offers().MakeNewOffer(offer);
        EXPECT_TRUE(Offers().ShowOffer());
    }
};

TEST_F(OfferTest, IsSeenBoughtAndGone) {
    OpenCamp();
    // A known sum makes the result exact: 15 gems, less the price of 10, plus the 60 in the
    // basket, are 65.
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 15, true);
    const int chests = Chests();
    SeeNew(Offer("basket", k_forGems));
    Run(1);
    Picture("offer.png");
    // A saving of 0.255 is shown as 25, not 26, and the sign in front is a real minus, not a
    // hyphen.
    EXPECT_EQ(TextOf("Saving"), "−25%");
    Press("Buy");
    Run(1);
    EXPECT_EQ(Gems(), 15 - 10 + 60);
    EXPECT_EQ(Chests(), chests + 2);
    EXPECT_TRUE(Offers().GetOffers().empty());
    // Four offers that must not come follow: one bought already, one with a negative amount, one
    // with a negative price and one without any time to run. Each has just one thing wrong with
    // it, and the single check at the end covers them all, since any that got through would be
    // shown.
    Offers().MakeNewOffer(Offer("basket", k_forGems));
    HCCRMOffer mistyped = Offer("mistyped", k_forGems);
    mistyped.OfferedItems = {{"Magic_Coin_1_Root", OfferItemType::COIN, -50}};
    Offers().MakeNewOffer(mistyped);
    HCCRMOffer unpriced = Offer("unpriced", k_forGems);
    unpriced.Price = -10;
    Offers().MakeNewOffer(unpriced);
    HCCRMOffer late = Offer("late", k_forGems);
    late.Duration = {};
    Offers().MakeNewOffer(late);
    EXPECT_FALSE(Offers().ShowOffer());
}

TEST_F(OfferTest, ComesWhenTheTipOnArrivalIsClosed) {
    StartUp("Level_Home");
    Run(1);
    Offers().MakeNewOffer(Offer("basket", k_forGems));
    Run(5);
    // Buy has to be missing here, or its appearance after the tip is closed would prove nothing.
    ASSERT_FALSE(IsSeen("Buy"));
    Press("Done");
    Run(5); // the camera shows the eggs first
    EXPECT_TRUE(IsSeen("Buy"));
}

TEST_F(OfferTest, StaysBehindItsButtonUntilItIsOver) {
    OpenCamp();
    SeeNew(Offer("one", k_forMoney));
    Run(1);
    Press("ClosePlace");
    Run(1);
    // The second offer is made after the first was closed, so the button has to stand for both and
    // lead to a menu of them.
    SeeNew(Offer("two", k_forGems));
    Run(1);
    Press("ClosePlace");
    Run(2);
    Picture("offer_button.png");
    Press("OfferOther");
    Run(1);
    Picture("offer_menu.png");
    Press("Frame/Body/Rows/NGUI_CRM_Shop_Menu_Scroll_Item");
    Run(1);
    EXPECT_TRUE(IsSeen("Buy"));
    PopupManager::CloseAll();
    Run(1);
    // Each offer runs 432000 seconds, which are 5 days. Set back by 30 days and then forward by 5,
    // the clock is still 25 days before the start, yet the offers must be over: going back may not
    // lengthen them beyond 5 days from the new time. The two seconds after each step let the
    // service notice it.
    for (const int days : {-30, 5}) { // the clock was ahead
        EXPECT_FALSE(Offers().GetOffers().empty());
        engine::Clock::Advance(engine::TimeSpan::FromDays(days));
        Run(2);
    }
    EXPECT_TRUE(Offers().GetOffers().empty());
}

TEST_F(OfferTest, TextsOfGiftsAndOfTheMenuFitInEveryLanguage) {
    OpenCamp();
    // Two offers are left behind so that the menu has rows whose texts can be measured.
    for (const char* id : {"one", "two"}) {
        SeeNew(Offer(id, k_forGems));
        Run(1);
        Press("ClosePlace");
        Run(1);
    }
    RedeemGiftData gift;
    gift.payloads = {{"Dragon_Sun_0", 1, ""}, {"Dragon_Mushroom_Nest", 2, ""}, {"Chest_2", 4, "Level_Home"}};
    const ModalDialogDefinitionPtr popups[]{std::make_shared<CRMRedeemModalDefintion>(gift),
                                            ModalDialogDefinition::Create("ModalCRMOfferMenu")};
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const ModalDialogDefinitionPtr& popup : popups) {
            // Each popup is closed and opened anew for every language and shape, and the frames in
            // between let it go and be laid out before it is measured.
            PopupManager::CloseAll();
            Frames(2);
            PopupManager::Show(popup);
            Frames(2);
            ExpectTextsFit(where + popup->PrefabName + " ");
        }
    });
}

TEST_F(OfferTest, IsGivenOnceWhenTheProgramIsKilledWhilePaying) {
    // The number of frames after the tap decides how far the payment gets before the program ends,
    // from not a single frame to twenty.
    for (const int framesToLive : {0, 1, 2, 3, 20}) {
        // Each round needs a new game, or the chests of the round before would be counted too.
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            SeeNew(Offer("basket", k_forMoney));
            Run(1);
            Press("Buy");
            Frames(framesToLive);
        });
        // The first start may have to hand over what was paid for; the second shows that it isn't
        // handed over again. Both must find exactly the two chests of one basket.
        for (int start = 0; start < 2; ++start)
            PlayEarlier([&] {
                OpenCamp();
                EXPECT_EQ(Chests(), 2) << framesToLive;
                EXPECT_TRUE(Offers().GetOffers().empty()) << framesToLive;
            });
    }
}

TEST_F(OfferTest, IsGivenHoweverLateTheStoreAnswers) {
    OpenCamp();
    // The answer to the first purchase takes 70 seconds, longer than the 62 the test waits, so it
    // comes while the second offer is being bought.
    LocalStore::Next({LocalStore::Behaviour::Late, 70});
    // The size completes the bundle id, so the two offers are different packs and a late payment
    // can be told from a new one. Two chests from each make the four at the end.
    for (const std::string size : {"small", "medium"}) {
        SeeNew(Offer(size, R"("bundle_id":"crm_offer_)" + size + R"(")"));
        Run(1);
        Press("Buy");
        Run(62); // the wait for the first is over
        PopupManager::CloseAll();
        Run(0.5f);
    }
    EXPECT_EQ(Chests(), 4);
}

TEST_F(OfferTest, WhatWasPaidForIsGivenAsSoonAsItCanBe) {
    OpenCamp();
    Billing::Store().Purchase("crm_offer_medium"); // and nobody knows for what
    Run(20);
    EXPECT_EQ(Chests(), 0);
    // The offer becomes known only after its payment. It has to be matched by its bundle, without
    // another purchase to set things going.
    Offers().SetPendingPurchaseOffer(Offer("basket", k_forMoney));
    Run(40);
    EXPECT_EQ(Chests(), 2);
    // Once given, the payment must be settled; a second wait of the same length brings nothing
    // more.
    Run(40);
    EXPECT_EQ(Chests(), 2);
}

TEST_F(OfferTest, WhatAnUpdateTookAwayWaitsForTheNext) {
    OpenCamp();
    HCCRMOffer paid = Offer("basket", k_forMoney);
    // An item that no table knows stands beside the chests and gems, which can still be given.
    paid.OfferedItems.push_back({.ItemId = "Gone", .Amount = 1});
    Offers().SetPendingPurchaseOffer(paid);
    Billing::Store().Purchase("crm_offer_medium");
    Run(5);
    EXPECT_EQ(Chests(), 2);
    // The unknown item isn't dropped: it stays inside a loot orb under its name, while the chests
    // are already on the board.
    EXPECT_TRUE(std::ranges::any_of(DrawnObject::All(), [](const DrawnObject* object) {
        const auto* bubble = object->Get<LootOrb>();
        return bubble && std::ranges::count(bubble->Inside(), "Gone") == 1;
    }));
}

TEST_F(OfferTest, ALatePaymentBringsWhatItWasFor) {
    OpenCamp();
    const int gems = Gems();
    // The answers are used up in order: 70 seconds for the first purchase, 20 for the second. The
    // second is made after about 64 seconds, so the first is answered during the final wait, with
    // both purchases already made.
    LocalStore::Next({LocalStore::Behaviour::Late, 70});
    LocalStore::Next({LocalStore::Behaviour::Late, 20}); // both are under way
    HCCRMOffer other = Offer("other", k_forMoney);       // the same pack, without gems
    other.OfferedItems.pop_back();
    for (const HCCRMOffer& offer : {Offer("basket", k_forMoney), other}) {
        SeeNew(offer);
        Run(1);
        Press("Buy");
        Run(offer.Id == "other" ? 1 : 62); // the wait for the first is over
        PopupManager::CloseAll();
        Run(0.5f);
    }
    Run(20);
    // The gems tell the two offers apart, as only the basket has them. Had the payment been
    // matched to the offer bought last, there would be chests but no 60 gems.
    EXPECT_EQ(Gems(), gems + 60);
    EXPECT_EQ(Chests(), 2);

    // As older versions kept it.
    const engine::Json old = engine::ToJson(Offer("old", k_forMoney));
    // Two forms have to be understood: a map from bundle to offer, and a single offer under a key
    // of its own, which has to be found by the bundle inside it.
    for (const auto& [key, stored] :
         {std::pair("pending_crm_purchase_offers", engine::Json{{"crm_offer_medium", old}}),
          std::pair("pending_crm_purchase_offer", old)}) {
        // Without this the map written in the first round would answer for the single offer in the
        // second.
        VGServices::GetDB()->Remove("pending_crm_purchase_offers");
        VGServices::GetDB()->SetString(key, engine::JsonText(stored), true);
        const auto pending = Offers().GetPendingPurchaseOffer("crm_offer_medium");
        EXPECT_TRUE(pending && pending->Id == "old") << key;
    }
}

TEST_F(OfferTest, ThatAnOlderVersionShowedDoesntComeAgain) {
    PlayEarlier([&] {
        OpenCamp();
        // The list holds the bare offer id and no experiment id, and that must be enough to
        // recognise the offer after the restart.
        VGServices::GetDB()->SetString("historic_crm_offers", R"(["basket"])", true);
    });
    OpenCamp();
    Offers().MakeNewOffer(Offer("basket", k_forGems));
    EXPECT_FALSE(Offers().ShowOffer());
}

TEST_F(OfferTest, ThatComesOnceAsksBeforeTheBackKeyTakesItAway) {
    OpenCamp();
    HCCRMOffer offer = Offer("once", k_forGems);
    offer.IsOneTime = true;
    SeeNew(offer);
    // The first press only brings the question, so one offer is left; the second confirms it, and
    // none is.
    for (const std::size_t left : {1, 0}) {
        Run(1);
        PressKey(engine::Key::Escape);
        Run(1);
        EXPECT_EQ(Offers().GetOffers().size(), left);
    }
    EXPECT_FALSE(PopupManager::CurrentDialog());

    // Both ids have to change, or the offer would be refused as one that was already shown.
    offer.Id = offer.ExperimentId = "elsewhere";
    SeeNew(offer);
    // Closing everything asks no question, but the offer has been seen all the same, so arriving
    // must not bring it back.
    PopupManager::CloseAll();
    Offers().OnArrived();
    EXPECT_TRUE(Offers().GetOffers().empty());
}

TEST_F(OfferTest, ThatComesOnceComesAgainWhenTheStoreSoldNothing) {
    OpenCamp();
    HCCRMOffer once = Offer("once", k_forMoney);
    once.IsOneTime = true;
    SeeNew(once);
    Run(1);
    // Queued before the tap, as it decides the answer to the next purchase. A cancelled purchase
    // must not use up the one showing that the offer has.
    LocalStore::Next({LocalStore::Behaviour::Fails, 0, platform::Store::PurchaseFailure::UserCancelled});
    Press("Buy");
    Run(2);
    Offers().OnArrived(); // from elsewhere
    EXPECT_TRUE(Offers().ShowOffer());
}

TEST_F(OfferTest, CodesAndGiftsComeOnceAlsoAfterARestart) {
    const RedeemedCodeData code{"MOONSEED", "halcyra_gem", "a", "android", 20};
    const RedeemGiftData gift{"g1", "halcyra_item",         "WAITING",
                              1,    RedeemNotifyType::Auto, {{"Chest_2", 4, ""}}};
    PlayEarlier([&] {
        OpenCamp();
        const int gems = Gems();
        EXPECT_TRUE(CRMRedeemCode::Complete(code));
        EXPECT_EQ(Gems(), gems + 20);
        // This code is new, but its kind is another one than that of the first, and so it is
        // refused.
        EXPECT_FALSE(CRMRedeemCode::Complete({"BACKAGAI", "halcyra_gem_return", "a", "android", 100000}));
        PopupManager::CloseAll();
        Run(0.5f);
        // True says that the gift is dealt with, not that something was given just now: both calls
        // return it, yet four chests come, not eight.
        for (int i = 0; i < 2; ++i) EXPECT_TRUE(CRMGifts::Complete({gift})); // told twice
        RedeemGiftData furniture = gift;                                     // that the camp has no room for
        furniture.id = "g2";
        furniture.payloads = {{"DH_Plant", 1, ""}};
        // What couldn't be placed must not count as given, so the answer is false.
        EXPECT_FALSE(CRMGifts::Complete({furniture}));
        Run(1);
        Picture("gift.png");
        PressKey(engine::Key::Escape);
        Run(1);
        EXPECT_EQ(Chests(), 4);
        EXPECT_FALSE(PopupManager::CurrentDialog());
    });
    OpenCamp();
    const int gems = Gems();
    // A used code is refused, while a gift that was received before is still confirmed. Neither
    // adds gems or chests.
    EXPECT_FALSE(CRMRedeemCode::Complete(code));
    EXPECT_TRUE(CRMGifts::Complete({gift}));
    Run(1);
    PopupManager::CloseAll();
    Run(0.5f);
    EXPECT_EQ(Gems(), gems);
    EXPECT_EQ(Chests(), 4);
}

TEST_F(OfferTest, AChestThatWasPaidForAsksForNoGems) {
    OpenCamp();
    HCCRMOffer offer = Offer("chests", k_forGems);
    offer.OfferedItems = {{"VictoryChest_T3", OfferItemType::IN_GAME_ITEM, 2}};
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 15, true);
    SeeNew(offer);
    Run(1);
    Press("Buy");
    Run(3);
    // Loops over a copy, because opening an orb changes the list of objects. The chests arrive
    // inside orbs and have to be tapped out first.
    for (DrawnObject* object : std::vector(DrawnObject::All()))
        if (object->Get<LootOrb>()) object->TriggerTapBehavior();
    Run(3);
    const auto& chests = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("VictoryChest_T3"));
    EXPECT_EQ(chests.size(), 2u);
    // The chests were paid for with the offer, so opening one may not cost anything again.
    for (const DrawnObject* chest : chests) EXPECT_FALSE(chest->OnTapRequiresPayment());
}

TEST_F(OfferTest, MarksThatFeaturesSetOnAPlayerAreKept) {
    const auto marks = []() -> ICRMAttributeManagementService& {
        return ServiceLocator::Instance().GetService<ICRMAttributeManagementService>();
    };
    PlayEarlier([&] {
        OpenCamp();
        marks().SetAttribute("hobby", "fish");
        // Set twice, so that the test also shows that the later value replaces the earlier one
        // before it is kept.
        marks().SetAttribute("hobby", "eggs");
    });
    OpenCamp();
    EXPECT_EQ(marks().Attributes().GetOr("hobby", ""), "eggs");
}

} // namespace
} // namespace game
