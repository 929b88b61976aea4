// What tells the services behind the analytics how far a player has come.
#include "analytics/AppsFlyerEvents.h"
#include "analytics/ConversionEventTracker.h"
#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "data/InnerMetrics.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/VGCloudSaveLogging.h"

namespace game {

static void OnLevelLoaded(const SystemEvent&) {
    // Told of every place that is loaded as a level; the line below adds a report of its own for
    // the dragon house.
    ConversionEventTracker::OnLevelStart();
    if (Game::InADragonHouseArea()) AppsFlyerEvents::OnDragonHomeEntered();
}
static void OnLevelWon(const SystemEvent&) {
    // A win can be reported when no level stands any more. Then there is no ID to tell, and
    // nothing is sent.
    if (const Level* level = Game::CurrentLevel()) AppsFlyerEvents::OnLevelComplete(level->ID);
}
static void OnPurchaseCompleted(const SystemEvent& event) {
    const auto* pack = event.DataAs<PremiumCurrencyPackDefinition>();
    // Without a pack in the event there is nothing to tell: neither the purchase nor its revenue
    // is counted.
    if (!pack) return;
    if (pack->IsAnyPremiumLand()) VGCloudSaveLogging::AddBreadcrumb("RedeemPremiumLand");
    if (pack->IsTimedBundle() || pack->IsStarterPack())
        VGCloudSaveLogging::AddBreadcrumb("AwardPremiumBundleContents");
    VGCloudSaveLogging::AddBreadcrumb("tryCompletePurchase");
    AppsFlyerEvents::OnPurchase();
    // A pack without gems, such as one that only brings land, still counts as a purchase and as
    // revenue, but not as bought gems.
    if (pack->NumberOfGems > 0)
        Track::PurchaseGems(InnerMetrics::Data().NumPurchasesMade, pack->NumberOfGems);
    ConversionEventTracker::OnRevenue(pack->Cost);
}

// The value is never of interest: making it subscribes the functions above while the program
// starts, before any level can load.
static const bool s_milestones = [] {
    SystemEventManager& events = SystemEventManager::Instance();
    events.Subscribe(SystemEventType::LevelLoaded, &OnLevelLoaded);
    events.Subscribe(SystemEventType::LevelWin, &OnLevelWon);
    events.Subscribe(SystemEventType::PurchaseCompleted, &OnPurchaseCompleted);
    return true;
}();

} // namespace game
