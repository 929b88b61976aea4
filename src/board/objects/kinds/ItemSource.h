/*
 * Describes where an item came from as a type with an optional id, in a small value that can be
 * compared and used as a hash key. The static functions pair each type with the id it needs, so
 * callers don't fill the fields by hand. Equality and the hash at the end look at the same two
 * fields and have to be changed together. A plain pair of item id and count for bundles is
 * declared here as well.
 */
#pragma once

#include "engine/base/Enum.h"

#include <optional>
#include <string>

namespace game {

// The numbers are saved and the names are written into analytics events: never change either.
ENUM(SourceType, int, Untracked = 0, Custom, TimedBundle, DailyChest, RoyalPass, LiveEvent, Harvest, Redeem,
     Level, Goal, Shop, Zazo, Dupe, Loot, Crm, BunnyMayhem)

// Where an item came from.
struct ItemSource {
    SourceType Type = SourceType::Untracked;
    // No id and an empty id are different: two sources of one type don't compare equal if only one
    // of them has an id.
    std::optional<std::string> Id; // what exactly it came from, for kinds that need it
    // Left out of equality and of the hash, so as a map key a merged item's source finds the same
    // entry as an unmerged one.
    bool Merged = false;

    // Only declared here, since the struct is not complete yet inside its own body.
    static const ItemSource Untracked;

    // Ids of the type Custom.
    static constexpr const char* CustomSourceGacha = "gacha";
    static constexpr const char* CustomSourceEggBank = "egg_bank";
    static constexpr const char* CustomSourceWindLoot = "wind_loot";
    static constexpr const char* CustomSourceIapBonus = "iap_bonus";
    static constexpr const char* CustomSourceFriendGift = "friend_gift";
    static constexpr const char* CustomSourceChainBonus = "chain_bonus";
    static constexpr const char* CustomSourceChanceDrop = "chance_drop";
    static constexpr const char* CustomSourceBonusPoints = "bonus_points";
    static constexpr const char* CustomSourceMergeExcess = "merge_excess";
    static constexpr const char* CustomSourceCurrencyOverflow = "currency_overflow";
    static constexpr const char* CustomSourceBoonItem = "boon_item";
    static constexpr const char* CustomSourceBeaconMission = "beacon_mission";
    // The text differs from the constant's name. The text is what ends up in Id and is compared.
    static constexpr const char* CustomSourceDailyStreak = "daily_login_bonus";
    static constexpr const char* CustomSourceShopV2Basket = "shopv2_basket";
    static constexpr const char* CustomSourceFlyByShopSetOffer = "fly_by_shop_set_offer";
    static constexpr const char* CustomSourceFlyByShopItemOffer = "fly_by_shop_item_offer";
    static constexpr const char* CustomSourceFlyByShopIAPOffer = "fly_by_shop_iap_offer";
    static constexpr const char* CustomSourceDragonMissionReward = "dragon_mission";
    static constexpr const char* CustomSourceDenChest = "den_chest";
    // The capitals matter, as ids are compared exactly.
    static constexpr const char* CustomSourceDragonShrine = "Dragon_Shrine";
    static constexpr const char* CustomSourceDHCampConnection = "dh_camp_connection";
    static constexpr const char* CustomSourceSeasonalOffer = "seasonal_offer";

    // Inside this struct the bare name Custom means this function, so the enum value has to be
    // written with SourceType in front.
    static ItemSource Custom(std::string customId) { return {SourceType::Custom, std::move(customId)}; }
    static ItemSource FromTimedBundle(std::string bundleId) {
        return {SourceType::TimedBundle, std::move(bundleId)};
    }
    // Types without an id leave Id unset and Merged false through their defaults.
    static ItemSource FromDailyChest() { return {SourceType::DailyChest}; }
    static ItemSource FromRoyalPass(std::string seasonId) {
        return {SourceType::RoyalPass, std::move(seasonId)};
    }
    static ItemSource FromLiveEvent(std::string eventId) {
        return {SourceType::LiveEvent, std::move(eventId)};
    }
    static ItemSource FromHarvest(std::string itemId) { return {SourceType::Harvest, std::move(itemId)}; }
    static ItemSource FromRedeem() { return {SourceType::Redeem}; }
    static ItemSource FromLevel(std::string levelId) { return {SourceType::Level, std::move(levelId)}; }
    static ItemSource FromGoal(std::string goalId) { return {SourceType::Goal, std::move(goalId)}; }
    static ItemSource FromShop() { return {SourceType::Shop}; }
    static ItemSource FromZazo() { return {SourceType::Zazo}; }
    static ItemSource FromDupe() { return {SourceType::Dupe}; }
    static ItemSource FromLoot(std::string containerId) { return {SourceType::Loot, std::move(containerId)}; }
    static ItemSource FromCrm(std::string offerId) { return {SourceType::Crm, std::move(offerId)}; }
    static ItemSource FromBunnyMayhem() { return {SourceType::BunnyMayhem}; }

    // Whether it was merged doesn't matter here.
    bool operator==(const ItemSource& other) const { return Type == other.Type && Id == other.Id; }
};

// Inline, so that all files which include this header share one object.
inline const ItemSource ItemSource::Untracked;

// An entry of a predefined bundle.
struct ItemAmountPair {
    std::string ItemID;
    int Count = 0;
};

} // namespace game

template <> struct std::hash<game::ItemSource> {
    std::size_t operator()(const game::ItemSource& source) const {
        // The factor spreads the small type numbers before the id's hash is mixed in. A source
        // from the shop, type 10 with no id, hashes to 3970.
        const std::size_t type = std::size_t(source.Type) * 397;
        return source.Id ? type ^ std::hash<std::string>()(*source.Id) : type;
    }
};
