// What the server hears of the player, to choose his experiments, offers and events.
#include "board/objects/DrawnObject.h"
#include "config/experiments/PlayerAttributes.h"
#include "data/Globals.h"
#include "data/InnerMetrics.h"
#include "data/currencies/Currencies.h"
#include "features/shop/ShopSaveManager.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "game/VGUtils.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"

using engine::Json;

namespace game {

// While the game starts, the player's files aren't read yet.
template <auto read> static Json OnceLoaded() {
    return LevelDataManager::Find(Globals::k_homeLevelID) ? Json(read(InnerMetrics::Data())) : Json();
}
using Metrics = const SaveData_InnerMetrics&;

static int DaysSince(const SaveData_TimeStamp& moment) {
    return int(TimeStamp(moment).GetElapsedSecondsSince() / TimeStamp::k_SECONDS_IN_DAY);
}
static int DaysSinceLastSpend(Metrics metrics) {
    return metrics.TimeStamp_MostRecentSpend ? DaysSince(*metrics.TimeStamp_MostRecentSpend) : -1;
}
static std::int64_t LastSpend(Metrics metrics) {
    return metrics.TimeStamp_MostRecentSpend ? TimeStamp(*metrics.TimeStamp_MostRecentSpend).UnixSeconds()
                                             : 0;
}
static std::string DayOfLastSpend(Metrics metrics) {
    return engine::DateTime::FromUnixSeconds(LastSpend(metrics)).Format("yyyy-MM-dd");
}
static int CampScore(Metrics) {
    return Game::InAHomeArea() ? Game::CurrentLevel()->Points : LevelDataManager::HomeStats.m_runningScore;
}
template <int land> static bool OwnsLand(Metrics) {
    return ShopSaveManager::OwnsPremiumLand(land);
}
static bool IsPayer(Metrics metrics) {
    return metrics.GemsPurchased > 0 || metrics.NumPurchasesMade > 0;
}

static const PlayerAttributes s_playerFacts({
    {"dragon_power", OnceLoaded<[](Metrics) { return DrawnObject::GetCampDragonPower(); }>},
    {"days_last_quit", OnceLoaded<[](Metrics) { return Game::DaysSinceLastSession; }>},
    {"did_purchase_pl1", OnceLoaded<OwnsLand<1>>},
    {"did_purchase_pl2", OnceLoaded<OwnsLand<2>>},
    {"did_purchase_pl3", OnceLoaded<OwnsLand<3>>},
    {"gem_count", OnceLoaded<[](Metrics) { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }>},
    {"camp_score", OnceLoaded<CampScore>},
    {"last_paid_timestamp", OnceLoaded<LastSpend>},
    {"last_paid", OnceLoaded<DayOfLastSpend>},
    {"total_purchases", OnceLoaded<[](Metrics metrics) { return metrics.NumPurchasesMade; }>},
    {"total_gems_purchased", OnceLoaded<[](Metrics metrics) { return metrics.GemsPurchased; }>},
    {"total_gems_spent", OnceLoaded<[](Metrics metrics) { return metrics.GemsSpent; }>},
    {"platform", [] { return Json(VGUtils::GetPlatform()); }},
    {"osversion", [] { return Json(VGUtils::GetOSVersion()); }},
    {"user_age", OnceLoaded<[](Metrics metrics) { return DaysSince(metrics.TimeStamp_FirstSession); }>},
    {"is_payer_user", OnceLoaded<IsPayer>},
    {"most_recent_spend", OnceLoaded<DaysSinceLastSpend>},
    {"dollars_spent", OnceLoaded<[](Metrics metrics) { return metrics.DollarsSpent; }>},
    {"ombrevia-id", [] { return Json(ServiceLocator::Instance().GetService<IUserService>().GetUserId()); }},
});

} // namespace game
