// What the server hears of the player, to choose his experiments, offers and events.
#include "board/objects/DrawnObjectLists.h"
#include "config/IABTestService.h"
#include "config/experiments/PlayerAttributes.h"
#include "data/Globals.h"
#include "data/InnerMetrics.h"
#include "data/currencies/Currencies.h"
#include "engine/crypto/Encoding.h"
#include "features/shop/ShopSaveManager.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "framework/infra/VGUtils.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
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

static bool KnowsTest() {
    const IABTestService* tests = ServiceLocator::Instance().FindService<IABTestService>();
    return tests && !tests->IsABTestLoading();
}
static Json KeyOfTest(std::string ABTestInstanceData::* key) {
    const IABTestService* tests = ServiceLocator::Instance().FindService<IABTestService>();
    const ABTestInstanceData* test = tests ? tests->GetRegisteredTest() : nullptr;
    return test ? Json(test->*key) : Json();
}

static Json IdOfDen() {
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    return den ? Json(den->Id) : Json();
}
// From 0 to 99, so that an experiment can go to a part of the dens. Ids begin with eight digits; the last
// four of them count, as a number that may be negative.
static Json HashOfDen() {
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    if (!den || den->Id.size() < 8) return Json();
    const std::string bytes = engine::FromHex(den->Id.substr(4, 4));
    const int number = std::uint8_t(bytes[0]) << 8 | std::uint8_t(bytes[1]);
    return std::abs(std::int16_t(number) % 100);
}

static const PlayerAttributes s_playerFacts({
    {"dragon_power", OnceLoaded<[](Metrics) { return DrawnObjectLists::GetCampDragonPower(); }>},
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
    {"abtest.key", [] { return KeyOfTest(&ABTestInstanceData::testKey); }, KnowsTest},
    {"abtest.variant", [] { return KeyOfTest(&ABTestInstanceData::variantKey); }, KnowsTest},
    {"den.initialized", [] { return Json(VGNakamaGroupService::IsInitialized()); }},
    {"den.hash", HashOfDen, VGNakamaGroupService::IsInitialized},
    {"den.id", IdOfDen, VGNakamaGroupService::IsInitialized},
    {"ombrevia-id", [] { return Json(ServiceLocator::Instance().GetService<IUserService>().GetUserId()); }},
});

} // namespace game
