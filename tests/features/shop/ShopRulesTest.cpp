/*
 * Calls the shop's rules directly, without opening its window: prices, the order of a shelf, the
 * ends of offers, Zazo's slots and the daily pass. The fixture sets up a save database in the
 * test's data folder before a test body runs. Much of what is tested is kept in static managers,
 * the preferences and the clock, so the order of steps within a test matters: definitions are
 * loaded before they are used, and the clock is moved between visits.
 */
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/PermaCostIncManager.h"
#include "engine/base/Clock.h"
#include "engine/store/Preferences.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/catalogue/VGShopOrderOverrideManager.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/BaseShopItemData.h"
#include "features/shop/items/ShopOrder.h"
#include "features/shop/pass/DailyPass.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/PlayerSection.h"
#include "tests/board/objects/ObjectFixture.h"

#include <limits>

namespace game {
namespace {

using ItemState = BaseShopItemData::ItemState;

struct ShopRulesTest : ObjectFixture {
    ShopRulesTest() {
        VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(DataFolder() / "saves.db"));
    }
};

TEST_F(ShopRulesTest, ThingsGetDearerWithWhatStandsOnTheBoard) {
    Open(9, 9);
    Put("MonsterHouse_1", 1, 1);
    Put("MonsterHouse_1", 3, 1);
    Put("MonsterHouse_3", 5, 1); // made of nine
    Frames(2);
    ShopMenu_ItemDefinition home{
        .BaseCost = 500, .CategoryCostIncrement = 100, .CostIncrementCategory = CategoryID::MonsterHouse};
    // The two small houses count one each and the big one counts for the nine it is made of: 500 +
    // 100 * 11 = 1600.
    EXPECT_EQ(home.GetCurrentCost(), 500 + 100 * (1 + 1 + 9));
    home.CostCap = 800;
    EXPECT_EQ(home.GetCurrentCost(), 800);
    // A cap below the base cost of 500 is ignored, so the price is 1600 again and not 50.
    home.CostCap = 50; // can't be meant
    EXPECT_EQ(home.GetCurrentCost(), 1600);
    home.PermaCostIncrement = 5;
    home.PermaIncrementTag = "of a damaged save";
    // The most negative count a save could hold. The price must neither overflow nor fall below
    // zero; it goes back to the base cost.
    PermaCostIncManager::ItemPurchasedWithIncrementTag(home.PermaIncrementTag,
                                                       std::numeric_limits<int>::min());
    EXPECT_EQ(home.GetCurrentCost(), 500) << "nobody is paid for it";
}

// The least an item needs to stand on a shelf. IsNamed compares the SaveId, which is how the order
// overrides below find their items.
struct ShelfItem : BaseShopItemData {
    ShelfItem(std::string name, CurrencyID currency = CurrencyID::Emblems) {
        SaveId = std::move(name);
        CostCurrency = currency;
    }
    bool IsNamed(const std::string& id) const override { return SaveId == id; }
    void RefreshDynamicProperties() override {}
    std::string StoreType() const override { return ""; }
};
std::string Names(const ShopShelf& shelf) {
    std::string names;
    for (const auto& item : shelf) names += (names.empty() ? "" : " ") + item->SaveId;
    return names;
}

TEST_F(ShopRulesTest, TheShelfBeginsWithWhatCanBeBought) {
    ShopShelf shelf;
    // Returns the item that is already on the shelf, so a caller can still change it, as with
    // Remaining and Offer below.
    const auto put = [&](const char* name, int order, ItemState state = ItemState::Unlocked, int stars = 0) {
        auto item = std::make_shared<ShelfItem>(name);
        item->SortOrder = order;
        item->State = state;
        item->StarsToUnlock = stars;
        shelf.push_back(item);
        return item;
    };
    put("far", 1, ItemState::Locked, 40);
    put("near", 9, ItemState::Locked, 10);
    put("sold", 2)->Remaining = 0;
    put("second", 6);
    put("first", 5);
    put("ready", 7, ItemState::TapToUnlock, 5);
    put("season", 8)->Offer = SeasonalOffer{};
    ShopOrder::Sort(shelf);
    // The offer of the season leads in spite of its order 8. Then comes what can be bought, by
    // SortOrder 5, 6, 7, where TapToUnlock counts as buyable. Locked things follow by the stars
    // they need, 10 before 40, although their orders are 9 and 1. What is sold out comes last, in
    // spite of its order 2.
    EXPECT_EQ(Names(shelf), "season first second ready near far sold");

    VGShopOrderOverrideManager::Add({5, {"second", "near"}, {}});
    // The lower index goes first, so "ready" at 2 comes before "second" at 5, though it was added
    // later.
    VGShopOrderOverrideManager::Add({2, {"ready"}, {}});
    std::string kept = engine::Preferences::GetText("SHOP_OVERRIDE");
    // Position 1 is just inside the opening bracket, so the damaged entry is read before the two
    // good ones, and both of them must survive it.
    engine::Preferences::SetText("SHOP_OVERRIDE", kept.insert(1, "{\"priorityIndex\": \"first\"},"));
    VGShopOrderOverrideManager::Init(); // as after a restart, which finds a damaged one
    ShopOrder::Sort(shelf);
    EXPECT_EQ(Names(shelf), "season ready second first near far sold"); // what is locked isn't pushed
}

TEST_F(ShopRulesTest, ASeasonEndsAsItsLastSecondBegins) {
    const std::int64_t now = engine::Clock::UtcNow().UnixSeconds();
    const auto state = [&](int start, int end) {
        // Both ends are counted from one reading of the clock. At the very second of its start an
        // offer isn't active yet, and at the second of its end it is already expired, so it is
        // active only strictly between the two.
        const SeasonalOffer offer{"tree", now + start, now + end};
        return std::pair(offer.IsActive(), offer.IsExpired());
    };
    EXPECT_EQ(state(0, 5), std::pair(false, false));
    EXPECT_EQ(state(-1, 1), std::pair(true, false));
    EXPECT_EQ(state(-5, 0), std::pair(false, true));
}

TEST_F(ShopRulesTest, CoinsAndGemsHaveARowEach) {
    ShopShelf eggs;
    for (const char* name : {"C1", "C2", "C3"}) eggs.push_back(std::make_shared<ShelfItem>(name));
    eggs.push_back(std::make_shared<ShelfItem>("G1", CurrencyID::Premium));
    ShopOrder::ArrangeInTwoRows(eggs);
    // The rows are filled in turns, a coin item and then a gem item. When the gems run out after
    // G1, the remaining coin items follow without a gap between them.
    EXPECT_EQ(Names(eggs), "C1 G1 C2 C3");
}

// A tier from which nothing can come keeps its place and stands in nobody's way.
TEST_F(ShopRulesTest, ZazoBringsOneThingOfEachKind) {
    using Tier = TimedShopManager::PriceTier;
    engine::Files::SetContentFolder({}); // the shipped tables
    TimedShopManager::Init_LoadDefinitions();
    TimedShopManager::ReplaceDefinitions("home", Tier::Two, {});
    TimedShopManager::GenerateItemsForSmartTimedShop();
    const auto slots = TimedShopManager::Slots();
    ASSERT_EQ(slots.size(), 3u);
    // Nothing can come from tier Two, so the second slot is already one of tier Three. The third
    // costs nothing: it is the gift.
    EXPECT_EQ(slots[1].tier, Tier::Three);
    EXPECT_EQ(slots[2].GetCurrentCost(), 0);
    EXPECT_FALSE(TimedShopManager::IsMysteryItemUnlocked());
    for (SaveData_TimedShopEntry& slot : ShopSaveManager::SmartTimedShopEntries())
        if (&slot != slots[2].saved) slot.m_timesPurchased = slot.m_saleLimit;
    EXPECT_TRUE(TimedShopManager::IsMysteryItemUnlocked());
    EXPECT_FALSE(TimedShopManager::HasPurchasedAll());
}

TEST_F(ShopRulesTest, WhoComesWithoutPurchasesHasNoneOfTheLastPlayer) {
    ShopSaveManager::OwnStarterPack();
    // Restoring an empty section must put the defaults back, not leave the values that were there.
    PlayerSection::All().at("shop").Restore({});
    EXPECT_FALSE(ShopSaveManager::DidPurchaseStarterPack());
}

TEST_F(ShopRulesTest, DaysWithoutAVisitAreLostToTheDailyPass) {
    engine::Files::SetContentFolder({});
    PremiumCurrencyPackDefinition::LoadDefinitions();
    const auto& pack = *PremiumCurrencyPackDefinition::GetDefinitionById("daily_gems_30");
    const auto state = [] {
        const SaveData_DailyPass& pass = *DailyPass::Instance();
        return std::pair(pass.DaysCollected, pass.DaysLeftToCollect);
    };
    const int before = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    // An evening hour, so that twelve hours later it is 08:00 on the next date. A new day is what
    // counts, not a full 24 hours.
    engine::Clock::Set(engine::DateTime(2024, 6, 1, 20, 0, 0, engine::DateKind::Utc));
    DailyPass::AddDays(pack);
    EXPECT_TRUE(DailyPass::TryGiveTodaysGems());
    EXPECT_FALSE(DailyPass::TryGiveTodaysGems());
    engine::Clock::Advance(engine::TimeSpan::FromHours(12)); // the next morning
    EXPECT_TRUE(DailyPass::TryGiveTodaysGems());
    EXPECT_EQ(state(), std::pair(2, 28));
    engine::Clock::Advance(engine::TimeSpan::FromDays(3));
    engine::Clock::Advance(engine::TimeSpan::FromDays(70)); // it was wrong
    // Asked while the clock is 70 days ahead, when the pass seems to have run out. The question
    // alone must not end it, as the collection after the clock is set back shows.
    EXPECT_TRUE(DailyPass::CanBeBought());
    engine::Clock::Advance(engine::TimeSpan::FromDays(-70));
    EXPECT_TRUE(DailyPass::TryGiveTodaysGems());
    // Gems were taken on June 1, 2 and 5, and the 3rd and 4th are lost: 3 collected, and 30 - 5 =
    // 25 left.
    EXPECT_EQ(state(), std::pair(3, 25));
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), before + 3 * pack.NumberOfGems);
    DailyPass::AddDays(pack); // as a gift
    EXPECT_EQ(state(), std::pair(0, 60));
    // Longer than the 60 days that are left, so the pass has run out.
    engine::Clock::Advance(engine::TimeSpan::FromDays(70));
    EXPECT_TRUE(DailyPass::CanBeBought());
}

} // namespace
} // namespace game
