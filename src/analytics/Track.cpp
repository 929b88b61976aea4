#include "analytics/Track.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/InnerMetrics.h"
#include "framework/services/ServiceLocator.h"

namespace game {

static void Send(const char* event, const AnalyticsParameters& parameters) {
    ServiceLocator& services = ServiceLocator::Instance();
    if (InnerMetrics::Data().MetricsOn && services.HasService<IAnalyticsService>())
        services.GetService<IAnalyticsService>().TrackEvent(event, parameters);
}

void Track::Enable() {
    InnerMetrics::Data().MetricsOn = true;
}
void Track::Disable() {
    InnerMetrics::Data().MetricsOn = false;
}

void Track::SpendGems_UnlockChest(int gems) {
    if (gems > 0) Send("Spend_Gems", {{"category", "Unlock Chest"}, {"gems", std::to_string(gems)}});
}

void Track::RatingPopUp_Okay() {
    Send("Rating_Response", {{"response", "Rate"}});
}
void Track::RatingPopUp_RemindMe() {
    Send("Rating_Response", {{"response", "Remind"}});
}
void Track::RatingPopUp_Never() {
    Send("Rating_Response", {{"response", "Never"}});
}

} // namespace game
