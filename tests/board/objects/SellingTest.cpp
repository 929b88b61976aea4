/*
 * Sells objects and follows what becomes of them: the coins in the purse, those that land on the
 * board, the question to the player and the reports to analytics. OpenCamp sets up a home level
 * with an empty purse, so a test can compare Coins directly with a price. The price is read before
 * the sale, while the object is still there.
 */
#include "board/behaviours/LootOrb.h"
#include "data/currencies/Currencies.h"
#include "levels/data/LevelData.h"
#include "tests/HeardEvents.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class SellingTest : public ObjectFixture {
protected:
    void OpenCamp() {
        UIPanelManager::CreateIfNotExists();
        Open(6, 6);
        // Whether a level is home is read from its data, so a changed copy turns the plain board
        // into the camp.
        auto camp = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
        camp->IsAHomeArea = true;
        Game::CurrentLevel()->Data = camp;
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
    }
    static int Coins() { return Currencies::GetCurrencyAmount(CurrencyID::Emblems); }
};

TEST_F(SellingTest, PaysOnceAndOnlyInTheCamp) {
    OpenCamp();
    DrawnObject* flower = Put("Dreamflower_3", 2, 2);
    Frames(2);
    const int price = flower->SellValue();
    EXPECT_GT(price, 0);
    flower->TrySell(false, false);
    // The first sale is still running here. The object must not be paid for twice, so the purse
    // holds one price and not two.
    flower->TrySell(false, false); // a second press
    Run(1);
    EXPECT_EQ(Coins(), price);
    EXPECT_EQ(Count("Dreamflower_3"), 0);

    auto level = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
    level->IsAHomeArea = false;
    Game::CurrentLevel()->Data = level;
    Put("Dreamflower_3", 2, 2)->TrySell(false, false);
    Run(1);
    // Outside the camp the flower goes as well, but the purse stays at the price of the first one.
    EXPECT_EQ(Coins(), price);
    EXPECT_EQ(Count("Dreamflower_3"), 0); // thrown away
}

TEST_F(SellingTest, CoinsThatThePurseCantHoldStayOnTheBoard) {
    OpenCamp();
    Currencies::Fill(CurrencyID::Emblems);
    DrawnObject* flower = Put("Dreamflower_3", 2, 2);
    Frames(2);
    const int price = flower->SellValue();
    flower->TrySell(true, false);
    Run(2);
    ASSERT_EQ(Count("Magic_Coin_Overflow"), 1);
    // The full purse takes nothing, so the whole price lies in one coin object, whose strength is
    // the amount. The flower is gone by then, which leaves the coin as the first object.
    EXPECT_EQ(DrawnObject::All().front()->Strength(), price);
}

TEST_F(SellingTest, EventsAndTheDragonHouseHaveTheirOwnPrices) {
    OpenCamp();
    const DrawnObject* flower = Put("Dreamflower_3", 2, 2);
    flower->Definition->m_eventBaseSellValue = 3;
    const auto priceIn = [&](EventTypeID place) {
        // Each call copies the data of the level as it is and sets the place on the copy, so the
        // same flower can be priced in several places without being put down again.
        auto data = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
        data->IsAHomeArea = false;
        data->EventType = place;
        Game::CurrentLevel()->Data = data;
        return flower->SellValue();
    };
    EXPECT_EQ(priceIn(EventTypeID::Type1_ResourceCollection), 3);
    EXPECT_EQ(priceIn(EventTypeID::DragonHouse), 0);
    flower->Definition->MoodPoints = 1; // furniture
    EXPECT_EQ(priceIn(EventTypeID::DragonHouse), flower->Definition->SellValue);
}

TEST_F(SellingTest, AsksFirstForWhatIsValuable) {
    OpenCamp();
    DrawnObject* rose = Put("Dreamflower_5", 2, 2);
    Frames(2);
    const int price = rose->SellValue();
    rose->TrySell(false, false);
    Run(0.5f);
    // Half a second later nothing is paid, as the sale waits for the answer. The green button then
    // completes it at the price read before.
    EXPECT_EQ(Coins(), 0);
    ASSERT_NE(PopupManager::CurrentDialog(), nullptr);
    Press("BT_GreenButtonPressed");
    Run(1);
    EXPECT_EQ(Coins(), price);
}

TEST_F(SellingTest, AnOrbIsWorthWhatLiesInIt) {
    OpenCamp();
    const int flower = MatchObjectDefinition::Find("Dreamflower_3")->GetSellValue();
    const auto coins = MatchObjectDefinition::Find("Magic_Coin_3_Root");
    const DrawnObject* orb = LootOrb::Create({"Dreamflower_3", coins->PrefabName}, ItemSource::Untracked);
    // The orb has no price of its own: a flower in it counts with its sell value, a coin with its
    // strength.
    EXPECT_EQ(orb->SellValue(), flower + int(coins->Strength));
    EXPECT_TRUE(orb->Definition->GetIsSellable());
}

TEST_F(SellingTest, TheLastOfItsKindStays) {
    OpenCamp();
    MatchObjectDefinition::Find("Dreamflower_1")->PreventSellIfLastInThisCategory = CategoryID::Flowers;
    DrawnObject *other = Put("Dreamflower_1", 3, 3), *last = Put("Dreamflower_1", 2, 2);
    Frames(2);
    other->TrySell(true, false);
    // Both flowers still exist at this point. The one being sold must no longer count as a
    // remaining one, or both would go and none would be left.
    last->TrySell(true, false); // while the other one still shrinks
    PopupManager::CloseAll();
    Run(1);
    EXPECT_TRUE(last->IsAlive());
    EXPECT_EQ(Count("Dreamflower_1"), 1);
}

TEST_F(SellingTest, AnalyticsHearWhatBecameOfAChest) {
    OpenCamp();
    const HeardEvents events;
    MatchObjectDefinition& chest = *MatchObjectDefinition::Find("Chest_1");
    chest.Categories.push_back(CategoryID::NestVaults);
    Put("Chest_1", 2, 2)->TrySell(true, false);
    // Without a value the same call reports that the chest was destroyed, and no earning is
    // reported with it. The first chest was sold, which gives a report of the sale and one of the
    // coins.
    chest.SellValue = 0;
    Put("Chest_1", 3, 3)->TrySell(true, false);
    EXPECT_EQ(events.With("type"), "chest:sell econ_earn:sell chest:destroy destroy ");
}

} // namespace
} // namespace game
