/*
 * Plays through a gift, a purchase for gems, a redeemed code and a visit to a shop, then reads
 * what the local server received. Each row of a table names an event and the fields that matter.
 * Heard picks the records of that event, Fits compares them with the row, and the counts must
 * agree exactly, so a payment told twice fails just like one that wasn't told.
 */
#include "analytics/VGAnalyticsHelper.h"
#include "data/currencies/Currencies.h"
#include "features/crm/CRMGifts.h"
#include "features/crm/CRMRedeemCode.h"
#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "tests/ServedGame.h"

namespace game {
namespace {

using engine::Json;

// What the server heard of these events. Fields that no row names don't matter.
std::vector<Json> Heard(const std::vector<Json>& told, const std::string& event) {
    std::vector<Json> all;
    for (const Json& record : told)
        if (record["d"].value("ev", "") == event) all.push_back(record["p"]);
    return all;
}
// Looks at the wanted fields alone, so an empty object fits any record. A wanted null needs the
// key to be there with a null: a missing key doesn't fit.
bool Fits(const Json& fields, const Json& wanted) {
    return std::ranges::all_of(wanted.items(), [&](const auto& field) {
        return fields.contains(field.key()) && fields[field.key()] == field.value();
    });
}

// A gift, something for gems, and a look at a shop.
TEST_F(ServedGameTest, StatisticsHearOnceOfEachPaymentAndGiftWithItsOwnFields) {
    Serve("gifts", [](Json& file) { file = {{"pass", {{"product", "halcyra_goldpass_item"}}}}; });
    OpenCamp();
    ASSERT_TRUE(Comes(RoyalPassProgressManager::HasAnyProgress));
    if (!RoyalPassProgressManager::HasGoldPass()) CRMGifts::OnArrivedInCamp(); // it came before the season
    ASSERT_TRUE(Comes(RoyalPassProgressManager::HasGoldPass));
    PopupManager::CloseAll();

    Currencies::SetCurrencyAmount(CurrencyID::Premium, 1000, true);
    VGEggBankManager::CollectedEggs = {"Chest_2"};
    // Read before Buy, so that the row below compares with the price of this very purchase.
    const int price = VGEggBankManager::GetCost();
    ASSERT_TRUE(VGEggBankManager::Buy());
    ASSERT_TRUE(CRMRedeemCode::Complete({"TAKEBACK", "halcyra_gem_return", "a", "android", 5}));
    // Going on to the second tab has to end the visit to the first, which gives the storeClose
    // row. The inventory must not add a store event of its own.
    for (const auto tab :
         {DragonHouseMenu_Manager::TabType::Gacha, DragonHouseMenu_Manager::TabType::Inventory}) {
        DragonHouseMenu_Manager::OpenMenu(tab, false);
        Run(1);
    }
    // Sent last as a marker: once the server has it, the records told before are compared.
    VGAnalyticsHelper::SendEvent("all was told", {});
    ASSERT_TRUE(Comes([] { return !Heard(Told(), "all was told").empty(); }));

    const std::vector<Json> told = Told();
    const std::vector<std::pair<std::string, Json>> rows{
        {"season_pass", {{"season", RoyalPassProgressManager::Saved.m_seasonId}}},
        {"event_season_pass_purchased", Json::object()},
        {"econ_spend",
         {{"type", "buy_royal_egg"}, {"amount", std::to_string(price)}, {"item_id", nullptr}, {"level", ""}}},
        {"econ_spend", {{"type", "redeemed_code"}, {"redeemed_code", "TAKEBACK"}, {"amount", "5"}}},
        {"store_funnel",
         {{"store_type", "dh_gacha"}, {"type", "storeOpen"}, {"screen", "in_dh"}, {"item_iid", "-1"}}},
        {"store_funnel", {{"store_type", "dh_gacha"}, {"type", "storeClose"}}},
    };
    for (const auto& [event, fields] : rows) {
        const std::vector<Json> heard = Heard(told, event);
        const auto fits = [&](const Json& record) { return Fits(record, fields); };
        // Exactly one record may fit each row.
        EXPECT_EQ(std::ranges::count_if(heard, fits), 1) << event << Json(heard);
        // The total must match as well: econ_spend has two rows, so a third such record fails even
        // if it fits neither.
        EXPECT_EQ(std::ssize(heard), std::ranges::count(rows, event, &std::pair<std::string, Json>::first));
    }
}

} // namespace
} // namespace game
