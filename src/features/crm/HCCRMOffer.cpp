/*
 * Turns an offer from the server's form, where lists and objects are JSON inside texts, into the
 * form that the game keeps and shows. The constructor does the parsing once; the other methods
 * then work out texts, prices, remaining time and the kind of pack from the stored values. Times
 * are measured against the server's clock.
 */
#include "features/crm/HCCRMOffer.h"

#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/json/JsonMapping.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/services/VGServices.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

using engine::DateTime;

// A text without braces is a plain name and gives no translations. One in braces must be valid
// JSON.
static HCCRMOffer::Translations ReadTranslations(const std::string& text) {
    const std::string_view trimmed = engine::Trim(text);
    if (!trimmed.starts_with('{') || !trimmed.ends_with('}')) return std::nullopt;
    return engine::FromJson<HCCRMOffer::Translations>(engine::ParseJson(trimmed));
}

// The rarer settings come in a document of their own.
struct CRMOfferData {
    int showCount = 0, cooldownAfterPrevious = 0, purchaseCount = 1;
    std::optional<std::int64_t> endTimestamp; // Unix seconds
    std::vector<std::string> customLootBundleItems;
    FIELDS(CRMOfferData, showCount, cooldownAfterPrevious, purchaseCount, endTimestamp, customLootBundleItems)
};

// The translations are read from the members Name and Description, so those two must stay declared
// before them in the class.
HCCRMOffer::HCCRMOffer(const CRMOffer& received)
    : ExperimentId(received.ExperimentId),
      Id(received.Id),
      OfferType(received.OfferType),
      BundleId(received.BundleId),
      Name(received.Name),
      Description(received.Description),
      NameTranslations(ReadTranslations(Name)),
      DescriptionTranslations(ReadTranslations(Description)),
      IsOneTime(received.IsOneTime),
      Duration(engine::TimeSpan::FromSeconds(received.Duration)),
      Price(received.Price),
      Savings(received.Savings),
      ImageLink(received.ImageLink),
      Currency(received.Currency) {
    if (!received.OfferedItems.empty())
        OfferedItems = engine::FromJson<std::vector<OfferItem>>(engine::ParseJson(received.OfferedItems));
    // Without this document the defaults stay, such as one purchase.
    if (received.Data.empty()) return;
    const auto data = engine::FromJson<CRMOfferData>(engine::ParseJson(received.Data));
    ShowCount = data.showCount;
    CooldownAfterPrevious = data.cooldownAfterPrevious;
    PurchaseCount = data.purchaseCount;
    CustomLootBundleItems = data.customLootBundleItems;
    // A fixed end replaces the received duration: with an end at 4600 and a server time of 1000,
    // 3600 seconds are left. An end in the past gives a negative duration.
    if (data.endTimestamp) Duration = DateTime::FromUnixSeconds(*data.endTimestamp) - VGDate::ServerUtcNow();
}

// An offer without items counts as only gems too, because all_of is true for an empty list.
bool HCCRMOffer::IsOnlyGems() const {
    return std::ranges::all_of(OfferedItems,
                               [](const OfferItem& item) { return item.Type == OfferItemType::GEM; });
}

bool HCCRMOffer::HasImage() const {
    return ImageLink.starts_with("http://") || ImageLink.starts_with("https://");
}

static std::string InPlayersLanguage(const std::string& text, const HCCRMOffer::Translations& translations) {
    if (!translations || translations->IsEmpty()) return text;
    // A language that is missing gets the first entry of the map, not an empty text.
    return translations->GetOr(Localization::CurrentLanguageCode(), translations->begin()->second);
}
std::string HCCRMOffer::GetLocalizedName() const {
    return InPlayersLanguage(Name, NameTranslations);
}
std::string HCCRMOffer::GetLocalizedDescription() const {
    return InPlayersLanguage(Description, DescriptionTranslations);
}

// Empty when the store has no pack with this id.
std::string HCCRMOffer::PriceText() const {
    const auto* pack = PremiumCurrencyPackDefinition::GetDefinitionById(BundleId);
    return pack ? pack->LocalizedCost : "";
}

// The clock starts with the first showing; before that the full duration is given. An offer of
// 3600 seconds with a start 600 seconds ago has 3000 left, and an ended one has 0.
double HCCRMOffer::RemainingTime() const {
    return IsShowed ? std::max(0.0, (StartDate + Duration - VGDate::ServerUtcNow()).TotalSeconds())
                    : Duration.TotalSeconds();
}

// For "crm_premium_land_offer_1and2_x" the rest is "1and2_x", the part before "_" is "1and2", and
// the digits give 1 and 2. Letters and digits outside 1 to 3 are skipped.
std::vector<int> CRMOfferConstants::LandsOf(const std::string& bundleId) {
    constexpr std::string_view k_start = "crm_premium_land_offer_";
    if (!bundleId.starts_with(k_start)) return {};
    const std::string lands = engine::Split(bundleId.substr(k_start.size()), "_")[0]; // "1" or "1and2"
    std::vector<int> all;
    for (const char letter : lands)
        if (letter >= '1' && letter <= '3') all.push_back(letter - '0');
    return all;
}
bool CRMOfferConstants::IsPremiumLand(const std::string& bundleId) {
    return !LandsOf(bundleId).empty();
}

} // namespace game
