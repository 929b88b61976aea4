#include "features/shop/gems/PurchaseEvents.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"

#include <algorithm>
#include <limits>

namespace game {

static void AddPackFields(VGAnalyticsHelper::EventFields& fields, const PremiumCurrencyPackDefinition* pack) {
    fields.Set("item", pack ? engine::ReplaceAll(pack->DebugAnalyticsStoreItemName, " ", "") : "");
    fields.Set("item_level", pack ? "0" : "-1");
    fields.Set("item_fid", pack ? "PremiumCurrencyPack" : "");
    fields.Set("item_iid", "-1");
}

// Half a hundredth goes to the even neighbour.
static int HundredthsOf(std::int64_t millionths) {
    constexpr std::int64_t k_each = 10'000, k_most = std::numeric_limits<int>::max();
    const std::int64_t whole = millionths / k_each, rest = 2 * (millionths % k_each);
    const bool isMore = rest > k_each || (rest == k_each && whole % 2 == 1);
    return int(std::min(whole + isMore, k_most));
}

void PurchaseEvents::SendRevenueEvent(const PremiumCurrencyPackDefinition& pack,
                                      const platform::StoreProduct& product,
                                      const platform::Store::Receipt& receipt) {
    ServiceLocator& services = ServiceLocator::Instance();
    if (!services.HasService<IAnalyticsService>()) return;
    VGAnalyticsHelper::EventFields fields{{"transactionID", receipt.transactionId},
                                          {"isoCurrencyCode", product.IsoCurrencyCode},
                                          {"productId", product.Definition.ProductId},
                                          {"productStoreId", product.Definition.CurrentStoreProductId()},
                                          {"productType", engine::EnumName(product.Definition.Type)},
                                          {"receipt", ""}, // this store writes no token of its own
                                          {"signature", receipt.signature}};
    AddPackFields(fields, &pack);
    AnalyticsParameters parameters;
    for (const auto& [key, value] : fields) parameters.Set(key, value);
    services.GetService<IAnalyticsService>().TrackRevenue(HundredthsOf(product.PriceInMillionths),
                                                          parameters);
}

// Lands, bundles and clocks are sold in the camp, whatever their windows lie over.
static std::string ScreenOf(const std::string& storeType, const std::string& step,
                            const PremiumCurrencyPackDefinition* pack) {
    const bool isForCamp = storeType.starts_with("premium_land") || storeType == "starter_pack" ||
                           storeType == "timedbundlechest" ||
                           (step == "success" && pack && pack->IsAlarmBonus());
    if (isForCamp) return "camp";
    if (storeType != "event_offer") return Game::InWorld() ? "map" : "in_game";
    if (step == "pending") return engine::EnumName(Game::GameState());
    return Game::InAHomeArea() ? "camp" : "event";
}

void PurchaseEvents::SendStoreFunnelIAPEvent(const std::string& storeType, const std::string& step,
                                             const PremiumCurrencyPackDefinition* pack,
                                             const std::optional<std::string>& transactionId,
                                             const std::string& details, const std::string& location,
                                             const std::string& screen) {
    VGAnalyticsHelper::EventFields fields{
        {"store_type", storeType},
        {"type", step},
        {"screen", screen.empty() ? ScreenOf(storeType, step, pack) : screen}};
    if (!location.empty()) fields.Set("location", location);
    if (!details.empty()) fields.Set("details", details);
    if (transactionId) fields.Set("transaction_id", *transactionId);
    AddPackFields(fields, pack);
    VGAnalyticsHelper::SendEvent("store_funnel", fields);
}

void PurchaseEvents::SendClaimIAPEvent(const PremiumCurrencyPackDefinition& pack,
                                       const std::string& transactionId) {
    const engine::Json payload{{"rewards", pack.DebugAnalyticsStoreItemName}};
    VGAnalyticsHelper::SendEvent(
        "claim_iap",
        {{"sku", pack.PackID}, {"payload", engine::JsonText(payload)}, {"transaction_id", transactionId}});
}

} // namespace game
