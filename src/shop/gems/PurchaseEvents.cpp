#include "shop/gems/PurchaseEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Text.h"
#include "game/Game.h"
#include "shop/gems/PremiumCurrencyPackDefinition.h"

namespace game {

void PurchaseEvents::SendStoreFunnelIAPEvent(const std::string& storeType, const std::string& step,
                                             const PremiumCurrencyPackDefinition* pack,
                                             const std::optional<std::string>& transactionId,
                                             const std::string& details) {
    const bool isForCamp = storeType.starts_with("premium_land") || storeType == "starter_pack";
    const char* screen = isForCamp ? "camp" : Game::InWorld() ? "map" : "in_game";
    VGAnalyticsHelper::EventFields fields{{"store_type", storeType}, {"type", step}, {"screen", screen}};
    if (!details.empty()) fields.Set("details", details);
    if (transactionId) fields.Set("transaction_id", *transactionId);
    fields.Set("item", pack ? engine::ReplaceAll(pack->DebugAnalyticsStoreItemName, " ", "") : "");
    fields.Set("item_level", pack ? "0" : "-1");
    fields.Set("item_fid", pack ? "PremiumCurrencyPack" : "");
    fields.Set("item_iid", "-1");
    VGAnalyticsHelper::SendEvent("store_funnel", fields);
}

} // namespace game
