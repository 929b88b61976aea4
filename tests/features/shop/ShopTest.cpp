/*
 * Plays the shop through its window, by presses, drags and the back key, and then checks money,
 * goods, the basket and what is on the screen. A purchase is paid at the press, or at Confirm
 * where gems are asked for; the thing waits in the basket and reaches the camp in a bubble once
 * the shop is closed. Zazo's tests need MeetZazo first, since it draws up the entries they press
 * or replace. Some tests end the program on purpose and look at what the next start finds.
 */
#include "board/objects/kinds/CategoryID.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/ShopV2ExperimentData.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/UberShop.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/window/Component_UGUI_ModalShopV2.h"
#include "features/shop/window/ShopWindow.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/features/shop/CampShopping.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

namespace game {
namespace {

struct ShopTest : CampShopping {
    // Hides the fixture's own OpenCamp and adds the settings that turn the newer shop on. The test
    // of the older shop calls the hidden one by its full name.
    void OpenCamp() {
        CampShopping::OpenCamp();
        ShopV2ExperimentData settings;
        settings.Active = true;
        settings.VariantName = "main";
        k_shopExperiment.Set(settings);
    }
    void OpenShop(ShopTabType tab) {
        UberShop::OpenTab(tab, "");
        Run(1);
    }
    static void GiveMoney() {
        VGSaveLoad::InOneStep([] {
            Currencies::Credit(CurrencyID::Premium, 500);
            Currencies::Credit(CurrencyID::Stone, 200);
            return true;
        });
    }
    // He comes to camps that have ten dragon power.
    void MeetZazo() {
        // The dragon has to be on the board before the goods are drawn up, because they depend on
        // the camp's power.
        DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
        Frames(3);
        TimedShopManager::GenerateItemsForSmartTimedShop();
    }
    static void SellAtZazos(const char* item, const char* kind) {
        VGSaveLoad::InOneStep([&] {
            // Overwrites the second entry with one that may be sold once and hasn't been sold. The
            // at call throws if MeetZazo hasn't filled the list.
            ShopSaveManager::SmartTimedShopEntries().at(1) = {item, kind, 1, 0};
            return true;
        });
    }
    // One text for all amounts, so that a failure shows at once whether the payment, the goods or
    // both are missing.
    static std::string Possessions(const std::string& kind) {
        return fmt::format("{} coins, {} stones, {} gems, {}",
                           Currencies::GetCurrencyAmount(CurrencyID::Emblems),
                           Currencies::GetCurrencyAmount(CurrencyID::Stone),
                           Currencies::GetCurrencyAmount(CurrencyID::Premium), CountAll(kind));
    }
};

// Pressed in frame 0, confirmed in frame 30, the shop closed in frame 90.
TEST_F(ShopTest, WhatIsBoughtIsPaidAndGivenOnceWhereverTheProgramWasKilled) {
    const struct {
        ShopTabType tab;
        std::string item, kind;
        std::string before, after;
        // The first frame after which a kill must leave the purchase done. The egg and the storage
        // are paid by the press itself. Zazo's orb asks first: killed after frame 0 the 700 gems
        // are untouched, killed after frame 30 there are 694 and the orb.
        int paidFrom; // frame
    } cases[] = {{ShopTabType::Egg, "egg_crimson", "Dragon_Crimson_0", "95 coins, 230 stones, 700 gems, 3",
                  "35 coins, 230 stones, 700 gems, 4", 0},
                 {ShopTabType::Build, "Gold_Storage", "Build_Site_1x1", "95 coins, 230 stones, 700 gems, 0",
                  "95 coins, 150 stones, 700 gems, 1", 0},
                 {ShopTabType::Zazo, "zazo_2_life_orb_4", "Life_Orb_4_Root",
                  "95 coins, 230 stones, 700 gems, 0", "95 coins, 230 stones, 694 gems, 1", 30}};
    for (const auto& bought : cases)
        for (const int lastFrame : {0, 30, 91, 110}) {
            // Each case needs a new player, or the purchases of the case before would be in its
            // amounts.
            std::filesystem::remove_all(DataFolder());
            PlayEarlier([&] {
                OpenCamp();
                GiveMoney();
                MeetZazo();
                SellAtZazos("zazo_2_life_orb_4", "Life_Orb_4_Root");
                OpenShop(bought.tab);
                Press(bought.item);
                // The three waits add up to lastFrame. For 91 they are 30, 60 and 1, with Confirm
                // and Close between them; for 30 they are 30, 0 and 0, so the run ends right at
                // Confirm.
                Frames(std::min(lastFrame, 30));
                if (lastFrame >= 30 && bought.paidFrom == 30) Press("Confirm");
                Frames(std::clamp(lastFrame - 30, 0, 60));
                if (lastFrame >= 90) Press("Close");
                Frames(std::max(lastFrame - 90, 0));
            });
            // The first start has to hand over what was paid for but not yet given. The second
            // shows that it isn't given again.
            for (int start = 0; start < 2; ++start)
                PlayEarlier([&] {
                    OpenCamp();
                    EXPECT_EQ(Possessions(bought.kind),
                              lastFrame < bought.paidFrom ? bought.before : bought.after)
                        << bought.item << ", killed after frame " << lastFrame << ", start " << start;
                });
        }
}

TEST_F(ShopTest, TheBackKeyClosesACardBeforeTheShop) {
    OpenCamp();
    OpenShop(ShopTabType::Egg);
    Press("egg_crimson/Info");
    Run(0.5f);
    // If the card weren't open, the first Escape would close the shop itself and the checks below
    // would mislead.
    ASSERT_TRUE(IsSeen("CloseInfo"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(IsSeen("CloseInfo"));
    EXPECT_TRUE(IsSeen("egg_crimson"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(IsSeen("egg_crimson"));
    EXPECT_TRUE(Game::InHomeCampArea());
}

// The question is gone from the screen, and the shop isn't back yet.
TEST_F(ShopTest, TheBackKeyDoesNotLeaveTheCampBetweenAQuestionAndTheShop) {
    OpenCamp();
    GiveMoney();
    MeetZazo();
    // Tries every gap from 1 to 29 frames between the answer and the back key. An orb costs 6
    // gems, so all rounds together take 174 of the 700.
    for (int frames = 1; frames < 30; ++frames) {
        // The entry may be sold only once, so it is set anew for each round.
        SellAtZazos("zazo_2_life_orb_4", "Life_Orb_4_Root");
        OpenShop(ShopTabType::Zazo);
        Press("zazo_2_life_orb_4");
        Run(0.5f);
        Press("Confirm");
        Frames(frames);
        PressKey(engine::Key::Escape);
        Run(1.5f);
        ASSERT_TRUE(Game::InHomeCampArea()) << "after frame " << frames;
    }
}

TEST_F(ShopTest, ItsButtonCountsWhatHasComeSinceTheFirstVisit) {
    OpenCamp();
    EXPECT_EQ(ShopV2Manager::GetTotalBadgeCount(), 1); // the shop itself
    EXPECT_TRUE(IsSeen("NewItemSash"));
    ShopV2Manager::MarkTabSeen(ShopV2Manager::ShopV2_Tab_Behavior::Gems); // as on the world map
    // Before the first visit the shop counts as one new thing, whatever has been seen of its tabs.
    EXPECT_EQ(ShopV2Manager::GetTotalBadgeCount(), 1);
    OpenShop(ShopTabType::Egg);
    Picture("shop_first_visit.png");
    Press("Close");
    Run(1);
    EXPECT_EQ(ShopV2Manager::GetTotalBadgeCount(), 0);
    EXPECT_FALSE(IsSeen("NewItemSash"));
    MeetZazo();
    // The count was 0, so all three come from Zazo's goods.
    EXPECT_EQ(ShopV2Manager::GetTotalBadgeCount(), 3);
}

TEST_F(ShopTest, OpensAtZazosElseWhereItWasLeftButNotOnGems) {
    using enum ShopTabType;
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;
    OpenCamp();
    const auto visit = [this](ShopTabType wanted) {
        OpenShop(wanted);
        // The cast is to a reference, so a dialog that isn't the shop ends the test with an
        // exception instead of giving a wrong tab.
        const int tab = dynamic_cast<const ShopWindow&>(*PopupManager::CurrentDialog()).OpenTab();
        Press("Close");
        Run(1);
        return Tab(tab);
    };
    EXPECT_EQ(visit(Gem), Tab::Gems);
    // Gems were open last but aren't remembered, so it is the eggs. After Build has been visited,
    // the same detour over the gems leads back to Build. Zazo's arrival goes before what is
    // remembered.
    EXPECT_EQ(visit(Undefined), Tab::Egg);
    EXPECT_EQ(visit(Build), Tab::Build);
    EXPECT_EQ(visit(Gem), Tab::Gems);
    EXPECT_EQ(visit(Undefined), Tab::Build);
    MeetZazo();
    EXPECT_EQ(visit(Undefined), Tab::Zazo);
}

TEST_F(ShopTest, AnUprightShelfStaysWhereItWasUnderAMessage) {
    engine::Screen::SetSize(720, 1280);
    OpenCamp();
    OpenShop(ShopTabType::Gem);
    Drag({360, 500}, {360, 900});
    // The place is read only after the shelf has come to rest; otherwise its own movement would
    // look like a jump caused by the message.
    Run(0.6f); // it glides on
    const float place = PlaceOf("gems_6").y;
    PopupFactory::ShowMessage("Script/Button_Okay", "");
    Run(1);
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_NEAR(PlaceOf("gems_6").y, place, 1);
}

TEST_F(ShopTest, AShelfIsNeverEmptyOnAScreenThatIsTurned) {
    OpenCamp();
    OpenShop(ShopTabType::Egg);
    const auto turnTo = [&](int width, int height) {
        engine::Screen::SetSize(width, height);
        Run(1);
    };
    // Where the egg stands on the wide screen before anything is turned or dragged. Each round has
    // to bring it back to this height.
    const Vec2 place = PlaceOf("egg_crimson");
    for (const bool isCovered : {false, true}) {
        turnTo(720, 1280);
        EXPECT_LT(PlaceOf("egg_crimson").y, 1000);
        // Moves the upright shelf, so that turning back starts from a scroll position that doesn't
        // fit the wide one.
        Drag({360, 500}, {360, 900});
        Run(1);
        // In the second round a message lies over the shop while the screen turns, so the shelf
        // has to adapt while it is covered.
        if (isCovered) PopupFactory::ShowMessage("Script/Button_Okay", "");
        turnTo(1280, 720);
        if (isCovered) PressKey(engine::Key::Escape);
        Run(1);
        EXPECT_NEAR(PlaceOf("egg_crimson").y, place.y, 1) << isCovered;
        EXPECT_GT(PlaceOf("egg_crimson").x, 0) << isCovered;
    }
}

TEST_F(ShopTest, ADoubleClickBuysOneThing) {
    OpenCamp();
    // An egg costs 60, from 95 coins to 35 in the table above. With 300 more, a second click can't
    // fail for want of money.
    Currencies::Credit(CurrencyID::Emblems, 300);
    OpenShop(ShopTabType::Egg);
    for (std::size_t bought = 1; bought <= 2; ++bought) {
        for (int click = 0; click < 2; ++click) Press("egg_crimson");
        Run(1);
        // The basket grows by one for each pair of clicks, and after a second's pause the next
        // pair buys again.
        EXPECT_EQ(ShopV2Manager::Basket("Level_Home").size(), bought);
    }
}

TEST_F(ShopTest, ASecondClickOnItsCrossDoesNotReachTheGemsBelow) {
    OpenCamp();
    OpenShop(ShopTabType::Egg);
    // Noted while the shop is open, since the cross is gone for the second tap.
    const Vec2 cross = PlaceOf("Close");
    for (int click = 0; click < 2; ++click) {
        Tap(cross);
        Run(0.2f);
    }
    EXPECT_FALSE(UberShop::IsAnyShopShowing());
    // By now the shop has been closed long enough for a tap in the same place to reach the camp's
    // gems.
    Tap(cross);
    Run(1);
    EXPECT_TRUE(UberShop::IsAnyShopShowing()) << "now he wants gems";
}

// Wherever the bought one is on its way, and after a restart; a site that is gone no longer counts.
TEST_F(ShopTest, ABuildingMakesTheNextDearerOnceItIsBought) {
    // Opens the shop anew for each reading, so the price is the one a visitor would see at that
    // moment.
    const auto price = [this] {
        OpenShop(ShopTabType::Build);
        const std::string text = TextOf("Dragon_Home/Line/Price");
        Press("Close");
        Run(1);
        return text;
    };
    PlayEarlier([&] {
        OpenCamp();
        GiveMoney();
        EXPECT_EQ(price(), "85");
        OpenShop(ShopTabType::Build);
        Press("Dragon_Home");
        Frames(1);
        EXPECT_EQ(TextOf("Dragon_Home/Line/Price"), "110") << "in the basket";
        // 230 stones less the 85 of the first price. The 110 shown by now is for the next one.
        EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Stone), 145);
        Press("Close");
        Run(1);
    });
    OpenCamp();
    EXPECT_EQ(price(), "110") << "in the bubble";
    // Goes through a copy, because a tapped bubble may leave the list during the loop.
    for (DrawnObject* bubble : std::vector(DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs)))
        bubble->Tapped();
    Run(1);
    DrawnObject* site = DrawnObject::Buildables().at(0);
    EXPECT_EQ(price(), "110") << "on its site";
    site->DestroyDrawnObject_Immediate(DeathReasonID::None);
    EXPECT_EQ(price(), "85");
}

TEST_F(ShopTest, NobodyNeedFearThatGemsCostRealMoney) {
    OpenCamp();
    OpenShop(ShopTabType::Gem);
    Pictures("shop_play_money");
    EXPECT_EQ(TextOf("Hint"), "Play money: nothing here ever costs real money.");
    Press("Close");
    Run(1);
    // Opened again within the same run: the hint is for the first visit only.
    OpenShop(ShopTabType::Gem);
    EXPECT_FALSE(IsSeen("Hint")) << "he knows it";
}

TEST_F(ShopTest, WhatMakesThingsDearerIsSaidLongEnoughEachTime) {
    OpenCamp();
    GiveMoney();
    OpenShop(ShopTabType::Build);
    Press("Dragon_Home");
    Run(3);
    Press("Gold_Storage");
    Run(3);
    // Three seconds after the second purchase and six after the first. The hint's time has to
    // start again with each purchase, and two seconds later it is over.
    EXPECT_TRUE(IsSeen("Hint"));
    Run(2);
    EXPECT_FALSE(IsSeen("Hint"));
}

TEST_F(ShopTest, AYesAfterZazoHasSoldSomethingElseIsAnswered) {
    OpenCamp();
    GiveMoney();
    MeetZazo();
    OpenShop(ShopTabType::Zazo);
    Press(ShopSaveManager::SmartTimedShopEntries().at(0).m_timedShopId);
    Run(0.5f);
    // Replaces the entry while the question about it is still open, so Confirm refers to an id
    // that is no longer for sale. The player gets a message and the basket stays empty.
    ShopSaveManager::SmartTimedShopEntries().at(0) = {"gone", "Chest_1", 1, 0}; // a new day
    Press("Confirm");
    Run(0.5f);
    EXPECT_EQ(TextOf("Header"), "Not for sale now");
    EXPECT_TRUE(ShopV2Manager::Basket("Level_Home").empty());
}

TEST_F(ShopTest, TheOlderShopLaysThingsOnTheBoard) {
    // The fixture's version, which leaves the newer shop off. The egg then goes straight to the
    // board, with no basket or bubble between.
    CampShopping::OpenCamp();
    const int before = CountAll("Dragon_Crimson_0");
    OpenShop(ShopTabType::Egg);
    Press("egg_crimson");
    Run(1);
    EXPECT_EQ(CountAll("Dragon_Crimson_0"), before + 1);
    EXPECT_TRUE(ThingsInBubbles(LootOrbSource::Shop).empty());
}

// Gems are asked for; the gift comes when the rest is sold.
TEST_F(ShopTest, ZazosThingsAreBoughtByTaps) {
    OpenCamp();
    Currencies::Credit(CurrencyID::Premium, 500);
    MeetZazo();
    OpenShop(ShopTabType::Zazo);
    Picture("shop_zazo.png");
    std::size_t bought = 0;
    // A copy, so that purchases can change the saved entries during the loop.
    for (const SaveData_TimedShopEntry& slot : std::vector(ShopSaveManager::SmartTimedShopEntries())) {
        const bool isGift = slot.m_timedShopId.starts_with("zazo_mystery");
        if (isGift) { // it is looked at first
            Press(slot.m_timedShopId);
            Run(0.5f);
        }
        for (int i = 0; i < slot.m_saleLimit; ++i) {
            Press(slot.m_timedShopId);
            Run(0.5f);
            if (!isGift) Press("Confirm");
            Run(1);
            // Counted after each purchase, so a press that buys nothing or two things fails at its
            // own step. The gift's first press, above, must not add to the basket.
            EXPECT_EQ(ShopV2Manager::Basket("Level_Home").size(), ++bought);
        }
    }
    Picture("shop_basket.png");
    EXPECT_TRUE(TimedShopManager::HasPurchasedAll());
    Press("Close");
    Run(1);
    EXPECT_TRUE(ShopV2Manager::Basket("Level_Home").empty());
    // A list with a single number: one bubble that holds everything bought.
    EXPECT_EQ(ThingsInBubbles(LootOrbSource::Shop), std::vector{bought}); // all in one
    OpenShop(ShopTabType::Undefined);
    const auto& shop = dynamic_cast<const ModalShopV2Definition&>(*PopupManager::CurrentDefinition());
    // Zazo would otherwise be where the shop opens, but not when all his things are sold.
    EXPECT_NE(shop.OpenTab, int(ShopV2Manager::ShopV2_Tab_Behavior::Zazo)) << "an empty shelf";
}

} // namespace
} // namespace game
