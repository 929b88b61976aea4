// What tells the services behind the analytics how far a player has come.
#include "analytics/AppsFlyerEvents.h"
#include "analytics/ConversionEventTracker.h"
#include "analytics/VGAnalyticsHelper.h"
#include "game/Game.h"
#include "game/SystemEventManager.h"
#include "levels/Level.h"
#include "shop/gems/PremiumCurrencyPackDefinition.h"
#include "shop/gems/PurchaseEvents.h"

namespace game {

static void OnLevelLoaded(const SystemEvent&) {
    ConversionEventTracker::OnLevelStart();
    if (Game::InHomeCampArea()) AppsFlyerEvents::OnHomeUnlock();
}
static void OnLevelWon(const SystemEvent&) {
    if (const Level* level = Game::CurrentLevel()) AppsFlyerEvents::OnLevelComplete(level->ID);
}
static void OnPurchaseCompleted(const SystemEvent& event) {
    const auto* pack = event.DataAs<PremiumCurrencyPackDefinition>();
    if (!pack) return;
    AppsFlyerEvents::OnPurchase();
    ConversionEventTracker::OnRevenue(pack->Cost);
    PurchaseEvents::SendRevenueEvent(*pack);
}

static const bool s_milestones = [] {
    SystemEventManager& events = SystemEventManager::Instance();
    events.Subscribe(SystemEventType::LevelLoaded, &OnLevelLoaded);
    events.Subscribe(SystemEventType::LevelWin, &OnLevelWon);
    events.Subscribe(SystemEventType::PurchaseCompleted, &OnPurchaseCompleted);
    return true;
}();

} // namespace game
