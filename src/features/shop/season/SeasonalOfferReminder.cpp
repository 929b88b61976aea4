// Reminds of a season whose greeting the player hasn't seen yet.
#include "features/notifications/VGNotifications.h"
#include "features/shop/season/SeasonalOffersManager.h"

namespace game {

static const NotificationRule s_seasonalOfferReminder(110, [](auto& all) {
    if (SeasonalOffersManager::AreSeasonalOffersEnabled() &&
        SeasonalOffersManager::Saved.ShouldShowIntroPopup)
        all.push_back({eVGNotificationCategory::SeasonalOffer, "seasonal_offer_active",
                       "Dialogs/Spring_Offers_Notification", VGNotifications::TomorrowAt(18)});
});

} // namespace game
