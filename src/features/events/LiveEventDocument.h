#pragma once

#include "board/GameActionHandler.h"
#include "data/VGEventType.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/JsonMapping.h"
#include "features/events/VGGameActionParams.h"
#include "features/events/well/WishingWellConfig.h"
#include "features/shop/catalogue/VGShopOrderOverrideManager.h"
#include "features/social/api/CompetitionConfig.h"
#include "presentation/Shouts.h"

#include <optional>
#include <string>
#include <vector>

// The document that describes a live event, as the server sends it. An entry that can't be read is left out,
// but never of a prize or of what an offer holds: then the last good document goes on.
namespace game {

struct LiveEventRewardTierRO {
    int Tier = 0; // the points with which it is reached
    std::string RewardObjectID;
    std::vector<engine::OrderedMap<std::string, int>> RewardObjectIDPerLevel; // by the beacon's level
    FIELDS(LiveEventRewardTierRO, Tier, RewardObjectID, RewardObjectIDPerLevel)
};
struct LiveEventRewardRO {
    std::string ID;
    std::vector<LiveEventRewardTierRO> Tiers;
    FIELDS(LiveEventRewardRO, ID, Tiers)
};

struct LiveEventGachaEntryRO {
    std::string RewardId;
    int Weight = 0, Quantity = 0;
    FIELDS(LiveEventGachaEntryRO, RewardId, Weight, Quantity)
};
struct LiveEventGachaTierRO {
    std::string PrefabName;               // the chest
    int Cost = 0;                         // gems
    int MinResource = 0, MaxResource = 0; // points that lie in it as objects
    int MinRewards = 0, MaxRewards = 0;   // draws from the items
    std::vector<LiveEventGachaEntryRO> Items;
    FIELDS(LiveEventGachaTierRO, PrefabName, Cost, MinResource, MaxResource, MinRewards, MaxRewards, Items)
};
struct LiveEventGachaRO {
    engine::OrderedMap<std::string, LiveEventGachaTierRO> GachaTierMap; // small, medium, large, extra_large
    FIELDS(LiveEventGachaRO, GachaTierMap)
};

// A kind of objects, or some currency by its word.
struct VGEventRewardItem {
    std::string PrefabName;
    int Amount = 1;
    bool ShowLevel = false, IsUnique = false;
    bool isInCamp = false, isInEventLevel = false; // where it is given
    FIELDS(VGEventRewardItem, PrefabName, Amount, ShowLevel, IsUnique, isInCamp, isInEventLevel)

    bool IsEventCurrency() const { return PrefabName == "EventCurrency"; }
    bool IsSoftCurrency() const { return PrefabName == "SoftCurrency"; }
    bool IsPremiumCurrency() const { return PrefabName == "PremiumCurrency"; }
};
struct VGEventOffer {
    std::string Key;               // the store's product
    int NotificationThreshold = 0; // healed cells with which it opens by itself
    std::vector<VGEventRewardItem> Items;
    std::string DiscountLabel; // what it saves: "45%"
    FIELDS(VGEventOffer, Key, NotificationThreshold, Items, DiscountLabel)
};

struct VGeventActionRewardMultiplier : VGGameActionParams {
    int CurrencyMultiplier = 0;
    FIELDS_WITH_BASE(VGeventActionRewardMultiplier, VGGameActionParams, CurrencyMultiplier)
};
struct VGEventActionReward {
    GameActionTypeID Action = GameActionTypeID::None;
    ReadableEntries<VGeventActionRewardMultiplier> Multipliers;
    FIELDS(VGEventActionReward, Action, Multipliers)
};
struct VGEventNarrativeTrigger : VGGameActionParams {
    std::string NarrativeId; // tips, of which the first that can shows
    FIELDS_WITH_BASE(VGEventNarrativeTrigger, VGGameActionParams, NarrativeId)
};
struct VGEventActionNarrative {
    GameActionTypeID Action = GameActionTypeID::None;
    ReadableEntries<VGEventNarrativeTrigger> Triggers;
    FIELDS(VGEventActionNarrative, Action, Triggers)
};

struct CategoryShout {
    ShoutCategoryID Category = ShoutCategoryID::EnemyAppear;
    std::vector<std::string> Shouts;
    FIELDS(CategoryShout, Category, Shouts)
};
struct CategoryShoutOverrides {
    std::string Owner;
    ReadableEntries<CategoryShout> CategoryShouts;
    FIELDS(CategoryShoutOverrides, Owner, CategoryShouts)
};

struct OverrideItem {
    std::string ItemFrom, ItemTo;
    FIELDS(OverrideItem, ItemFrom, ItemTo)
};
struct ItemOverrideData {
    ReadableEntries<OverrideItem> MergeOverrides, LootOverrides;
    FIELDS(ItemOverrideData, MergeOverrides, LootOverrides)
};

struct VGEventCustomData {
    std::string levelName;      // where it is played; none: only a newer game can
    std::string quickEventName; // a small event that stands in for players with less dragon power
    int shopUnlockThreshold = 70;
    int gachaUnlockThreshold = 0, gachaProgressUnlockThreshold = 0; // healed cells, or points
    int teaserDragonPowerThreshold = 7, dragonPowerThreshold = 25;  // to hear of it, to play it
    std::string eventResourceId;                                    // the object that its points come from
    std::string eventAtlasName; // may come in a bundle, with the pictures of its points and of its offers
    std::string eventResourceIconSpriteName, eventTimedOfferIconSpriteName;
    std::string eventBackdropSpriteName, eventBackdropShade; // the sky over its level
    std::string vfxConfig;                                   // a list of effects for its points
    std::vector<std::string> assetBundles;
    std::string offerKey;
    int offerNotificationThreshold = 2;
    std::vector<VGEventRewardItem> offerItems;
    std::optional<ReadableEntries<VGEventOffer>> eventOffers;
    ReadableEntries<VGEventActionReward> actionRewards;
    std::vector<VGEventRewardItem> finalMissionRewards;
    std::string finalMissionRewardIcon;
    ReadableEntries<VGEventActionNarrative> narrative;
    std::string productionServerUrl;
    VGEventType eventType = VGEventType::Grinding;
    ReadableEntries<CategoryShoutOverrides> shoutsOverride;
    std::optional<VGShopOrderOverrideResponse> shopOrderOverride;
    ItemOverrideData itemOverrides;
    std::optional<VGNakamaCompetitionApi::CompetitionConfig> competition; // for dens
    std::optional<VGEventWishingWell::Config> wishingWell;
    bool nerfSellValues = false; // in its level everything sells for 1
    bool hideMergePoints = false;
    std::vector<int> doubleSpinCosts; // gems
    FIELDS(VGEventCustomData, levelName, quickEventName, shopUnlockThreshold, gachaUnlockThreshold,
           gachaProgressUnlockThreshold, teaserDragonPowerThreshold, dragonPowerThreshold, eventResourceId,
           eventAtlasName, eventResourceIconSpriteName, eventTimedOfferIconSpriteName,
           eventBackdropSpriteName, eventBackdropShade, vfxConfig, assetBundles, offerKey,
           offerNotificationThreshold, offerItems, eventOffers, actionRewards, finalMissionRewards,
           finalMissionRewardIcon, narrative, productionServerUrl, eventType, shoutsOverride,
           shopOrderOverride, itemOverrides, competition, wishingWell, nerfSellValues, hideMergePoints,
           doubleSpinCosts)
};

struct VGEventRerunData {
    std::string levelNameBase; // whose map and goals its level has
    FIELDS(VGEventRerunData, levelNameBase)
};

struct VGLiveEventResponse {
    std::string ID, Name;
    std::int64_t TeaserStartDateTimestamp = 0, StartDateTimestamp = 0, EndDateTimestamp = 0; // Unix seconds
    std::optional<LiveEventRewardRO> RewardData;
    std::optional<LiveEventGachaRO> GachaData;
    // Objects by the points that they stand for.
    engine::OrderedMap<int, std::string> CurrencyToPrefabNameDict;
    engine::OrderedMap<std::string, std::string> ExternalResources; // pictures by their use
    // By key and language.
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::string>> Localizations;
    std::optional<VGEventRerunData> RerunParameters;
    std::optional<VGEventCustomData> CustomParameters;
    FIELDS(VGLiveEventResponse, ID, Name, TeaserStartDateTimestamp, StartDateTimestamp, EndDateTimestamp,
           RewardData, GachaData, CurrencyToPrefabNameDict, ExternalResources, Localizations, RerunParameters,
           CustomParameters)
};

} // namespace game
