#pragma once

#include "config/ExperimentData.h"
#include "features/shop/ShopV2Manager.h"
#include "save/records/shop/SaveData_SeasonalOffers.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SeasonalOffer {
    std::string OfferId;                     // a tag of what is offered, or a building's SaveID
    std::int64_t StartTime = 0, EndTime = 0; // Unix seconds
    int DiscountPercent = 0;

    bool IsActive() const;
    bool IsExpired() const;
    std::int64_t SecondsLeft() const; // below 0: it is over
};

// The season's pictures and texts.
struct SeasonalOfferAssetData {
    std::string assetBundleName, promoImagePrefab, promoHeaderTextLocKey, promoBodyTextLocKey,
        cardHeaderImagePrefab, introPopupImagePrefab, IntroHeaderTextLocKey, IntroBodyTextLocKey;
    FIELDS_NAMED(SeasonalOfferAssetData, (assetBundleName, "asset_bundle_name"),
                 (promoImagePrefab, "promo_image_prefab"), (promoHeaderTextLocKey, "promo_header_text_loc"),
                 (promoBodyTextLocKey, "promo_body_text_loc"), (cardHeaderImagePrefab, "header_image_prefab"),
                 (introPopupImagePrefab, "intro_popup_image_prefab"),
                 (IntroHeaderTextLocKey, "intro_header_text_loc"),
                 (IntroBodyTextLocKey, "intro_body_text_loc"))
};

// Says hello to the season with a gift.
struct SeasonalOfferIntroPopupData {
    bool shouldShowPopup = false;
    std::string rewardItemName;
    std::string startTime, endTime;
    int minDragonPower = 0;
    FIELDS_NAMED(SeasonalOfferIntroPopupData, (shouldShowPopup, "enable_popup"),
                 (rewardItemName, "reward_prefab"), (startTime, "start_time"), (endTime, "end_time"),
                 (minDragonPower, "minimum_dragon_power"))
};

struct SeasonalOffersExperimentData {
    bool SeasonalOffersEnabled = false;
    std::string SeasonId;
    // "tag;6/1/2030 00:00-7/1/2030 00:00,..." and "tag:20,..."
    std::string activeSeasonalOffers_Raw, activeSeasonalOffersSaveIds_Raw, activeDiscounts_Raw;
    std::int64_t PopupCooldownSeconds = -1, StoreBadgeRetriggerSeconds = 0;
    SeasonalOfferAssetData AssetData;
    SeasonalOfferIntroPopupData IntroPopupData;
    FIELDS_NAMED(SeasonalOffersExperimentData, (SeasonalOffersEnabled, "active"), (SeasonId, "season_id"),
                 (activeSeasonalOffers_Raw, "active_offers"),
                 (activeSeasonalOffersSaveIds_Raw, "active_offers_save_ids"),
                 (activeDiscounts_Raw, "discount_offers"), (PopupCooldownSeconds, "popup_cooldown_seconds"),
                 (StoreBadgeRetriggerSeconds, "store_badge_retrigger_duration"), (AssetData, "asset_data"),
                 (IntroPopupData, "intro_popup_data"))
};
inline ExperimentData<SeasonalOffersExperimentData> k_seasonalOffers("hc_seasonal_offers");

// What the shops sell for a time only.
class SeasonalOffersManager {
public:
    static bool AreSeasonalOffersEnabled();

    // Whether it is sold in a season at all; and the offer that runs now, or null.
    static bool IsSeasonalOffer(const std::vector<std::string>& tags);
    static bool IsSeasonalOffer(const std::string& saveId); // of a building
    static const SeasonalOffer* GetActiveSeasonalOffer(const std::vector<std::string>& tags);
    static const SeasonalOffer* GetActiveSeasonalOffer(const std::string& saveId);
    static std::vector<std::string> GetActiveOfferTags();
    static const SeasonalOffer* GetOfferForPromo(); // the one that ends first

    static bool HasSomethingOn(ShopV2Manager::ShopV2_Tab_Behavior tab);

    // Offers carry a badge again some time after their tab was seen.
    static bool ShouldBadge(ShopV2Manager::ShopV2_Tab_Behavior tab);
    static void MarkTabSeen(ShopV2Manager::ShopV2_Tab_Behavior tab);

    static void OnSeasonalOfferPurchased(const std::string& offerId);

    // Steps are "visible", "click_on_popup", "success" and "expired".
    static void TellOfSeason(const char* type, const char* step, std::int64_t secondsLeft);
    static void TellOfOffer(const char* step, const std::string& offerId, std::int64_t secondsLeft);

    static inline SaveData_SeasonalOffers Saved;
};

} // namespace game
