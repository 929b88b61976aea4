#include "board/behaviours/LootBundle.h"
#include "data/Currencies.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class TapTest : public ObjectFixture {};

TEST_F(TapTest, AChestGivesItsLootAndGoesWithItsLastTap) {
    Load(8, 8);
    DrawnObject* chest = Put("Chest_1", 4, 4);
    const engine::Ref<DrawnObject> ref = chest;
    Frames(2);
    chest->m_tapsLeft = chest->m_startingTaps = 2;
    chest->TriggerTapBehavior();
    Run(1);
    EXPECT_EQ(DrawnObject::All().size(), 2u);
    EXPECT_TRUE(ref);
    chest->TriggerTapBehavior();
    Run(2);
    EXPECT_EQ(DrawnObject::All().size(), 2u);
    EXPECT_FALSE(ref);
}

TEST_F(TapTest, OnAFullBoardTheTapIsGivenBackAndTheLootWaits) {
    Load(2, 1);
    Put("Flower_1", 0, 0);
    DrawnObject* chest = Put("Chest_1", 1, 0);
    Frames(2);
    const int taps = chest->m_tapsLeft;
    chest->TriggerTapBehavior();
    EXPECT_EQ(chest->m_tapsLeft, taps);
    EXPECT_EQ(chest->LootLeftToDrop, 1);
}

TEST_F(TapTest, CoinsGoIntoThePurseOnce) {
    Load(4, 4);
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
    DrawnObject* coins = Put("Magic_Coin_1_Root", 1, 1);
    Frames(2);
    const int worth = int(coins->Strength());
    coins->TriggerTapBehavior();
    coins->TriggerTapBehavior(); // on their way
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), worth);
}

} // namespace
} // namespace game
