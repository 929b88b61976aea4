/*
 * Takes the name of a beacon from an AppsFlyer link and keeps its type until the camp can open it.
 * Load subscribes to the provider and picks the first level, OnEnterCamp decides whether the link
 * still counts, and the listener on placed beacons taps the match and forgets it. The type and the
 * visit flag are shared by all these steps.
 */
#include "features/beacons/AppsFlyerDeeplinkEvent.h"

#include "analytics/LoadFunnel.h"
#include "analytics/adapters/ImplementationEvents.h"
#include "data/Globals.h"
#include "features/beacons/FeatureBeacon.h"
#include "framework/logging/Logger.h"
#include "framework/services/ServiceLocator.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"

#include <algorithm>

namespace game {

using enum FeatureBeaconType;

static Logger& s_linkLog = Logger::Factory::Create<AppsFlyerDeeplinkEvent>();
static FeatureBeaconType s_linkedBeacon = None;
static bool s_isLinkFollowed = false; // for one visit of the camp

void AppsFlyerDeeplinkEvent::OnPayloadReceived(const std::string& deepLinkValue) {
    s_linkLog.Debug("AppsFlyer.OnPayloadReceived: Deep Link Value: {0}", deepLinkValue);
    // An unknown name gives None and so also wipes out an earlier link that hadn't been followed
    // yet.
    s_linkedBeacon = FeatureBeaconTypeFromPrefab(deepLinkValue);
    s_isLinkFollowed = false;
    if (s_linkedBeacon == None) VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::deeplink_failed);
}

static void ReadPayload(const engine::ValueMap& payload) {
    const engine::Value* value = payload.Find("deep_link_value");
    if (!value)
        s_linkLog.Error("Payload does not contain key: 'deep_link_value'");
    else if (!*value)
        s_linkLog.Error("In payload, key['deep_link_value'] has 'null' value.");
    else
        AppsFlyerDeeplinkEvent::OnPayloadReceived(value->ToText());
}
static void HearProviders(const AnalyticsImplementationEvent& event) {
    if (const auto* opened = dynamic_cast<const TrackingProviderAppOpenAttributionEvent*>(&event))
        ReadPayload(opened->Payload);
}
// A payload that came before this call is read directly; later ones arrive through the delegate.
static void ListenToProviders() {
    if (!ServiceLocator::Instance().HasService<IAnalyticsService>()) return;
    auto& analytics = ServiceLocator::Instance().GetService<IAnalyticsService>();
    if (const engine::ValueMap* payload = analytics.GetTrackingProviderAppOpenAttributionPayload("AppsFlyer"))
        ReadPayload(*payload);
    analytics.ImplementationEventDelegate += HearProviders;
}

std::string AppsFlyerDeeplinkEvent::Load(std::string levelID) {
    ListenToProviders();
    if (s_linkedBeacon == None) return levelID;
    VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::deeplink_into_game);
    const LevelData* camp = LevelDataManager::Find(Globals::k_homeLevelID);
    // The camp must have a parent level that was completed at some time. Otherwise the link is
    // dropped, so that it doesn't open a beacon when the player reaches the camp much later.
    if (camp && std::ranges::any_of(camp->Parents, &LevelData::EverCompleted)) return camp->LevelID;
    s_linkedBeacon = None;
    return levelID;
}

void AppsFlyerDeeplinkEvent::OnEnterCamp() {
    // The first visit finds false and keeps the link; the second finds true and drops it, even if
    // its beacon was never placed. A new payload starts the count again.
    if (std::exchange(s_isLinkFollowed, true)) s_linkedBeacon = None;
}
static const bool s_linksOpenBeacons = (
    FeatureBeacon::Placed() +=
    [](FeatureBeacon& beacon) {
        if (s_isLinkFollowed && beacon.Type() == s_linkedBeacon) {
            // Forgotten before the tap, so that a beacon placed again, even because of the tap,
            // isn't opened twice.
            s_linkedBeacon = None;
            beacon.OnTap();
        }
    },
    true);

} // namespace game
