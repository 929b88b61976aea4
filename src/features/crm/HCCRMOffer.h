#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "features/shop/items/OfferItem.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// An offer as the server sends it: every object and list is a text that holds its JSON.
struct CRMOffer {
    std::string ExperimentId;
    std::string Id, OfferType, BundleId, Name, OfferedItems, Description, ImageLink, Currency, Data;
    bool IsOneTime = false;
    double Duration = 0; // seconds
    int Price = 0;
    float Savings = 0;

    FIELDS_NAMED(CRMOffer, (Id, "id"), (OfferType, "offer_type"), (BundleId, "bundle_id"), (Name, "name"),
                 (IsOneTime, "is_one_time"), (Duration, "duration"), (OfferedItems, "items"),
                 (Price, "price"), (Savings, "savings"), (Description, "description"),
                 (ImageLink, "image_link"), (Currency, "currency"), (Data, "data"))
};

// Something that this player can buy for a while. Kept in the key-value store as JSON.
struct HCCRMOffer {
    using Translations = std::optional<engine::OrderedMap<std::string, std::string>>;

    std::string ExperimentId, Id;
    std::string OfferType; // says where and when it may show; see CRMOfferConstants
    std::string BundleId;  // the store's pack
    std::string Name, Description;
    Translations NameTranslations, DescriptionTranslations;
    bool IsOneTime = false; // it has no clock, and goes when it was closed
    engine::TimeSpan Duration;
    int Price = 0; // in gems
    float Savings = 0;
    std::string ImageLink, Currency;
    std::vector<OfferItem> OfferedItems;
    engine::DateTime StartDate; // UTC
    bool IsShowed = false;
    int ShowCount = 0, PurchaseCount = 1;           // how often it may be seen and bought
    int CooldownAfterPrevious = 0;                  // seconds
    std::vector<std::string> CustomLootBundleItems; // what each of its things holds besides

    FIELDS(HCCRMOffer, ExperimentId, Id, OfferType, BundleId, Name, Description, NameTranslations,
           DescriptionTranslations, IsOneTime, Duration, Price, Savings, ImageLink, Currency, OfferedItems,
           StartDate, IsShowed, ShowCount, PurchaseCount, CooldownAfterPrevious, CustomLootBundleItems)

    HCCRMOffer() = default;
    explicit HCCRMOffer(const CRMOffer& received); // throws JsonError

    bool IsGemPurchase() const { return Currency == "gem"; }
    bool IsOnlyGems() const;
    bool HasImage() const;
    std::string GetLocalizedName() const;
    std::string GetLocalizedDescription() const;
    std::string PriceText() const; // of those for real money
    double RemainingTime() const;  // seconds
};

namespace CRMOfferConstants {

bool IsPremiumLand(const std::string& bundleId);
std::vector<int> LandsOf(const std::string& bundleId); // none for other packs

} // namespace CRMOfferConstants
} // namespace game
