/*
 * Gives one spelling to the texts and numbers that separate parts of the game must agree on: store
 * types, funnel events, settings and experiment keys, bundle ids and product keys. Nothing here
 * keeps state. The constants are fixed at compile time, while the few functions ask the deployment
 * whenever they are called. HalcyraAppConfig takes its lookup keys and some of its defaults from
 * here. A constant can be renamed freely, but its text can't: what was stored or sent under the
 * old text is no longer found under a new one. Names and texts often differ, so search data by the
 * text.
 */
#pragma once

#include "platform/Deployment.h"

#include <array>

// Names and numbers that the whole game shares. The texts stand in stored data and in messages to services.
namespace game::HCConsts {

// Values of the deployment. Without them the services that need them stay off.
inline std::string OVRIN_APPID() {
    // Asked for at each call and returned as a string of its own, because a deployment's value is
    // known only at run time and so can't be a constexpr like the numbers and keys below.
    return platform::DeploymentSetting("OVRIN_APPID");
}
inline std::string OVRIN_SECRET() {
    return platform::DeploymentSetting("OVRIN_SECRET");
}
inline std::string OVRIN_SEED() {
    return platform::DeploymentSetting("OVRIN_SEED");
}
inline std::string GOOGLE_PLAY_LINK() {
    return platform::DeploymentSetting("GOOGLE_PLAY_LINK");
}

// Gems for each further double-items spin of a live event; the last price stays.
inline constexpr std::array EVENT_DOUBLE_SPIN_COSTS{170, 20, 40, 80, 160, 320};
// The starting value of FriendsConfig::NotificationPollingInterval. It holds until the settings
// from the server name "notification_polling_interval"; 30 means two polls a minute.
inline constexpr int FRIENDS_NOTIFICATIONS_POLLING_INTERVAL_DEFAULT = 30; // seconds

// Identifiers, links and numbers
inline constexpr float GEM_COST_PER_EVENT_CURRENCY_EVENT_OVER_OFFER = 0.15f;
inline constexpr int NUMBER_OF_REWARDS_TO_UNLOCK_EVENT_OVER_OFFER = 3;
inline constexpr int NUMBER_OF_REWARDS_TO_UNLOCK_QUICK_EVENT_OVER_OFFER = 1;
// 64 * 1024. The limit is in bytes, not characters: in UTF-8 an accented letter already takes two,
// so such text reaches it sooner than its length suggests.
inline constexpr int MAX_BYTES_PER_ANALYTICS_EVENT = 65536;
// A key and not an address: HalcyraAppConfig::FRIENDS_INVITE_URL() looks up the page under it in
// the key-value store. That function has the same name, so code in its namespace must write
// HCConsts:: to get the key.
inline constexpr char FRIENDS_INVITE_URL[] = "friends_invite_url";
inline constexpr int FRIENDS_REPORT_MIN_CHARACTER = 1;
inline constexpr int SYNC_DATA_VERSION_KEY = -1;
// In seconds, so one hour. PROGRESSION_HOME_DUPE_DURATION() returns it when there is no key-value
// store, and hands it to the store as the fallback for the field below.
inline constexpr int PROGRESSION_DUPE_DURATION_HOME_DEFAULT = 3600;
inline constexpr char PROGRESSION_DUPE_DURATION_HOME_FIELD[] = "progressionDupeDurationHome";
// In seconds, so ten minutes: a sixth of the time at home. It goes with the event field below in
// the same way.
inline constexpr int PROGRESSION_DUPE_DURATION_EVENT_DEFAULT = 600;
inline constexpr char PROGRESSION_DUPE_DURATION_EVENT_FIELD[] = "progressionDupeDurationEvent";

// Store types
inline constexpr char STORE_TYPE__IAP[] = "iap";
// Like the other texts here this is a char array. Compare it by content, through std::string or
// std::string_view, since == with another array or a const char* compares addresses. sizeof counts
// the closing zero as well: for "shop" it is 5.
inline constexpr char STORE_TYPE__BUILD[] = "build_shop";
// Match the whole text. "shop" is also the end of "build_shop", "zazo_shop" and "dh_shop", so a
// search for a part would mix these stores up.
inline constexpr char STORE_TYPE__SHOP[] = "shop";
inline constexpr char STORE_TYPE__ZAZO[] = "zazo_shop";
inline constexpr char STORE_TYPE__BOUTIQUE[] = "boutique_shop";
inline constexpr char STORE_TYPE__BOON[] = "boon_shop";
// The prefix "dh_" keeps the stores of this group apart from the general ones: "dh_shop", "dh_iap"
// and "dh_gacha" stand beside "shop", "iap" and "gacha".
inline constexpr char STORE_TYPE__DRAGONHOUSE_INVENTORY[] = "dh_inventory";
inline constexpr char STORE_TYPE__DRAGONHOUSE_GACHA[] = "dh_gacha";
inline constexpr char STORE_TYPE__DRAGONHOUSE_DAILYDEALS[] = "dh_dailydeals";
inline constexpr char STORE_TYPE__DRAGONHOUSE_SHOP[] = "dh_shop";
inline constexpr char STORE_TYPE__DRAGONHOUSE_IAP[] = "dh_iap";
inline constexpr char STORE_TYPE__PREMIUM_LAND[] = "premium_land";
inline constexpr char STORE_TYPE__PREMIUM_LAND_2[] = "premium_land_2";
// The variants 2a, 2b and 2c are store types of their own, beside plain 2. "premium_land_2" is the
// beginning of all three, so a test for the beginning of the text would count four types as one.
inline constexpr char STORE_TYPE__PREMIUM_LAND_2a[] = "premium_land_2a";
inline constexpr char STORE_TYPE__PREMIUM_LAND_2b[] = "premium_land_2b";
inline constexpr char STORE_TYPE__PREMIUM_LAND_2c[] = "premium_land_2c";
inline constexpr char STORE_TYPE__PREMIUM_LAND_3[] = "premium_land_3";
inline constexpr char STORE_TYPE__CRM_PREMIUM_LAND_BUNDLE[] = "crm_premium_land_bundle";
// BUNDLE__STARTER_PACK__PREMIUM_PACK_ID has the same text but names a pack, not a store type. The
// two constants aren't tied together: a change to one leaves the other as it was.
inline constexpr char STORE_TYPE__STARTER_PACK[] = "starter_pack";
inline constexpr char STORE_TYPE__GACHA[] = "gacha";
inline constexpr char STORE_TYPE__EVENT_TIMED_OFFER[] = "event_offer";
inline constexpr char STORE_TYPE__CRM[] = "crm";
inline constexpr char STORE_TYPE__ROYAL_PASS[] = "royal_pass";
// All in lower case, unlike the bundle ids that begin with "TimedBundleChest_". A comparison that
// heeds case finds no common beginning.
inline constexpr char STORE_TYPE__TIMEDBUNDLECHEST[] = "timedbundlechest";

// Store funnel event types
inline constexpr char STORE_FUNNEL_EVENT_TYPE__STORE_OPEN[] = "storeOpen";
// The texts of this funnel are in camel case, those of the cloud-save funnel below in lower case
// with underscores. A new step should follow its own group.
inline constexpr char STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED[] = "itemClicked";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__CANCEL[] = "cancel";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__FAIL[] = "fail";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__SUCCESS[] = "success";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__PENDING[] = "pending";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__RESTORE[] = "restore";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__ACHIEVE[] = "achieve";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__STARTER_PACK_CLICKED[] = "starterPackClicked";
// Has its own text beside "pending", so whoever counts purchases that haven't ended yet must look
// at both.
inline constexpr char STORE_FUNNEL_EVENT_TYPE__DEFERRED[] = "deferred";
inline constexpr char STORE_FUNNEL_EVENT_TYPE__STORE_CLOSE[] = "storeClose";

// Cloud-save funnel event types and screens
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__OPEN_SETTINGS[] = "open";
// The text has no "fb_" in front, although the steps after it do, and although Apple's counterpart
// is "apple_connect". A filter for "fb_" therefore misses this step.
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__FB_CONNECT[] = "connect";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__FB_LINK[] = "fb_link";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__FB_SUCCESS[] = "fb_success";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__FB_FAIL[] = "fb_fail";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__CLOUD_SUCCESS[] = "cloud_success";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__CLOUD_FAIL[] = "cloud_fail";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__GIFT_REWARDED[] = "claim_gift";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__CLOUD_LOGOUT[] = "cloud_logout";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__CLOUD_DEACTIVATE[] = "deactivate";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__REMOTE_SAVE_FOUND[] = "save_found";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE[] = "retrieve_save";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CONFIRM[] = "retrieve_save_confirm";
// The 2 gives the second confirmation a text of its own, so that the data shows which of the two
// was reached. The cancel events below come as a pair for the same reason.
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CONFIRM2[] = "retrieve_save_confirm2";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CANCEL[] = "retrieve_save_cancel";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CANCEL2[] = "retrieve_save_cancel2";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SUCCESS[] = "retrieve_success";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_FAIL[] = "retrieve_fail";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__KEEP_LOCAL_SAVE[] = "keep_current";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE[] = "upload_save";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE_CONFIRM[] = "upload_save_confirm";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE_CANCEL[] = "upload_save_cancel";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__DONT_UPLOAD_LOCAL_TO_REMOTE[] = "dont_upload";
// Not the same as "apple_fail" further down: these are two events, and a count of one leaves out
// the other.
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__APPLE_ERROR[] = "apple_error";
// The four screens stand in the midst of the event types but are values of another kind: they say
// where something happened, not what.
inline constexpr char CLOUD_FUNNEL_SCREEN__MAP[] = "map";
inline constexpr char CLOUD_FUNNEL_SCREEN__SETTINGS[] = "cloud_settings";
inline constexpr char CLOUD_FUNNEL_SCREEN__SAVE_FOUND[] = "cloud_save_found";
inline constexpr char CLOUD_FUNNEL_SCREEN__UPLOAD_CHOICE[] = "cloud_upload_choice";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__APPLE_CONNECT[] = "apple_connect";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__APPLE_SUCCESS[] = "apple_success";
inline constexpr char CLOUD_FUNNEL_EVENT_TYPE__APPLE_FAIL[] = "apple_fail";

// Settings context and its keys
inline constexpr char SETTINGS__CONTEXT_KEY[] = "hcsettingsctx";
// The keys with "sttg/" are a set apart from the AB_TEST keys below. The getters of
// HalcyraAppConfig look into the settings context with the AB_TEST and DEN texts, so a change here
// doesn't alter what they read.
inline constexpr char SETTINGS__KEY__IAP_VERIFICATION_POLICY[] = "sttg/iapvpolicy";
inline constexpr char SETTINGS__KEY__IAP_ACTIVE_ITEMS_FILTER_ENABLED[] = "sttg/iapitemfilterenabled";
inline constexpr char SETTINGS__KEY__STARTER_PACK_ENABLED[] = "sttg/starterpackenabled";
inline constexpr char SETTINGS__KEY__PREMIUM_LAND_ENABLED[] = "sttg/premiumlandenabled";
inline constexpr char SETTINGS__KEY__LOCAL_NOTIF_ENABLED[] = "sttg/localnotifenabled";
inline constexpr char SETTINGS__KEY__REWARDED_VIDEO_ENABLED[] = "sttg/rewardedenabled";
inline constexpr char SETTINGS__KEY__CHALICE_DATA[] = "sttg/chalicedata";
inline constexpr char SETTINGS__KEY__ALARM_BONUSES_ENABLED[] = "sttg/alarmbonusenabled";
inline constexpr char SETTINGS__KEY__RETENTION_CHESTS_ENABLED[] = "sttg/retentionchestsenabled";
inline constexpr char SETTINGS__KEY__QUEST_ENABLED[] = "sttg/questenabled";
inline constexpr char SETTINGS__KEY__TIMED_BUNDLES_ENABLED[] = "sttg/timedchestbundlesenabled";
inline constexpr char SETTINGS__KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE[] =
    "sttg/premiumtimedbundlecheststate";
inline constexpr char SETTINGS__KEY__CHALLENGE_LEVELS_ENABLED[] = "sttg/challengelevelsenabled";
inline constexpr char SETTINGS__KEY__PREMIUM_LAND_2_STATE[] = "sttg/premiumland2state";
inline constexpr char SETTINGS__KEY__PREMIUM_SHOP_2_STATE[] = "sttg/premiumshop2state";
inline constexpr char SETTINGS__KEY__CHALLENGE_LEVEL_2_VARIANT[] = "sttg/challengeversion2";
inline constexpr char SETTINGS__KEY__LOCKED_CHEST_MERGE_VARIANT[] = "sttg/lockedchestmerge";
inline constexpr char SETTINGS__KEY__PURPLE_STAR_DROP_RATE[] = "sttg/purplestardroprate";
inline constexpr char SETTINGS__KEY__DOWNLOAD_ASSET_BUNDLES[] = "sttg/downloadassetbundles";
inline constexpr char SETTINGS__KEY__PEPPE_ENABLED[] = "sttg/peppeenabled";
inline constexpr char SETTINGS__KEY__MANUAL_WAKE_SLEEP_ENABLED[] = "sttg/manualwakesleepenabled";
inline constexpr char SETTINGS__KEY__INITIAL_GEM_AMOUNT[] = "sttg/initialgemamount";
// From here to the end of the group the names have three underscores after KEY, those above have
// two. The texts keep to one pattern throughout.
inline constexpr char SETTINGS__KEY___LOCKED_CHEST_APPEARANCE[] = "sttg/lockedchestappearance";
inline constexpr char SETTINGS__KEY___LOCKED_CHEST_FREQUENCY[] = "sttg/lockedchestfrequency";
inline constexpr char SETTINGS__KEY___LOCKED_CHEST_TIER[] = "sttg/lockedchesttier";
inline constexpr char SETTINGS__KEY___LOCKED_CHEST_COST[] = "sttg/lockedchestcost";
inline constexpr char SETTINGS__KEY___ZAZO_REFRESH_TIME[] = "sttg/zazorefreshtime";
inline constexpr char SETTINGS__KEY___EGG_BANK_DATA[] = "sttg/eggbankenabled";
inline constexpr char SETTINGS__KEY___NEST_DROP_VARIANT[] = "sttg/nestdropvariant";

// Persisted keys and bundle ids
inline constexpr char PERSISTENCY_KEY__BUNDLE_STATUS_KEY_PREFIX[] = "bundlestatus/";
inline constexpr char BUNDLE__STARTER_PACK__ID[] = "starter_pack_bundle";
inline constexpr char BUNDLE__STARTER_PACK__PREMIUM_PACK_ID[] = "starter_pack";
inline constexpr char BUNDLE__STARTER_PACK_EXPIRED__ID[] = "starter_pack_expired_bundle";
inline constexpr char BUNDLE__STARTER_PACK_GOLDCHEST__ID[] = "starter_pack_goldchest_bundle";
// The number is part of the id and there is no zero in front of it. Case counts too, as these are
// compared as plain text.
inline constexpr char BUNDLE__TIMED_BUNDLE_1__ID[] = "TimedBundleChest_1";
inline constexpr char BUNDLE__TIMED_BUNDLE_2__ID[] = "TimedBundleChest_2";
inline constexpr char BUNDLE__TIMED_BUNDLE_3__ID[] = "TimedBundleChest_3";
inline constexpr char BUNDLE__TIMED_BUNDLE_4__ID[] = "TimedBundleChest_4";
inline constexpr char BUNDLE__TIMED_BUNDLE_5__ID[] = "TimedBundleChest_5";
inline constexpr char BUNDLE__TIMED_BUNDLE_6__ID[] = "TimedBundleChest_6";
inline constexpr char BUNDLE__TIMED_BUNDLE_7__ID[] = "TimedBundleChest_7";
inline constexpr char BUNDLE__TIMED_BUNDLE_8__ID[] = "TimedBundleChest_8";
inline constexpr char BUNDLE__TIMED_BUNDLE_9__ID[] = "TimedBundleChest_9";
inline constexpr char BUNDLE__TIMED_REMOTE_TEST_ID[] = "remotetimedbundle_test";
inline constexpr char BUNDLE__BABY_DRAGON_PACK[] = "baby_dragons_1";
inline constexpr char BUNDLE__BABY_DRAGON_PACK_2[] = "baby_dragons_2";
inline constexpr char BUNDLE__BABY_DRAGON_PACK_3[] = "baby_dragons_3";
inline constexpr char PERSISTENCY_KEY__TIMER_MANAGER_DATA[] = "hc__timermanager";

// A/B test keys
inline constexpr char AB_TEST_KEY__STARTER_PACK_ENABLED[] = "sp_enabled";
inline constexpr char AB_TEST_KEY__STARTER_PACK_GEM_AMOUNT[] = "sp_gem_amount";
// The value is in seconds and must be a whole number; STARTER_PACK_EXPIRATION_TIME() takes 600,
// ten minutes, when there is none.
inline constexpr char AB_TEST_KEY__STARTER_EXPIRATION_TIME[] = "sp_time";
inline constexpr char AB_TEST_KEY__PREMIUM_LAND_ENABLED[] = "pl_enabled";
inline constexpr char AB_TEST_KEY__LOCAL_NOTIF_ENABLED[] = "ln_enabled";
inline constexpr char AB_TEST_KEY__REWARDED_VIDEO_ENABLED[] = "rv_enabled";
inline constexpr char AB_TEST_KEY__CHALICE_DATA[] = "chalice_data";
inline constexpr char AB_TEST_KEY__ALARM_BONUSES_ENABLED[] = "abonus_enabled";
inline constexpr char AB_TEST_KEY__RETENTION_CHESTS_ENABLED[] = "retention_chests_enabled";
inline constexpr char AB_TEST_KEY__QUEST_ENABLED[] = "dq_enabled";
inline constexpr char AB_TEST_KEY__TIMED_BUNDLES_ENABLED[] = "timed_bundle_chests_enabled";
inline constexpr char AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE[] = "premium_timed_bundle_chests_state";
inline constexpr char AB_TEST_KEY__CHALLENGE_LEVELS_ENABLED[] = "challenge_levels_enabled";
inline constexpr char AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL[] = "challenge_levels_optional";
inline constexpr char AB_TEST_KEY__PREMIUM_LAND_2_STATE[] = "premium_land_2_state";
inline constexpr char AB_TEST_KEY__PREMIUM_SHOP_2_STATE[] = "premium_shop_2_state";
inline constexpr char AB_TEST_KEY__CHALLENGE_VERSION_2[] = "challenge_version_2";
inline constexpr char AB_TEST_KEY__LOCKED_CHEST_MERGE_VARIANT[] = "local_chest_merge_variant";
// Read as a 32-bit integer by PURPLE_STARS_AB_TEST(), in spite of the word rate. A value of
// another kind, such as a fraction, makes that getter throw.
inline constexpr char AB_TEST_KEY__PURPLE_STAR_DROP_RATE[] = "purple_star_drop_rate";
inline constexpr char AB_TEST_KEY__PEPPE_ENABLED[] = "peppe_enabled";
inline constexpr char AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED[] =
    "dragon_sleep_manual_control_enabled";
inline constexpr char AB_TEST_KEY__REMOTE_TIMED_BUNDLES_ENABLED[] = "remote_bundles_enabled";
inline constexpr char AB_TEST_KEY__DOWNLOAD_ASSET_BUNDLES[] = "download_asset_bundles";
// The getters read this key and the three below as float. For appearance, frequency and cost a
// missing value becomes 1, which changes nothing in a multiplication; for the tier it becomes 2.
inline constexpr char AB_TEST_KEY__LOCKED_CHEST_APPEARANCE[] = "locked_chest_appearance";
inline constexpr char AB_TEST_KEY__LOCKED_CHEST_FREQUENCY[] = "locked_chest_frequency";
inline constexpr char AB_TEST_KEY__LOCKED_CHEST_TIER[] = "locked_chest_tier";
inline constexpr char AB_TEST_KEY__LOCKED_CHEST_COST[] = "locked_chest_cost";
inline constexpr char AB_TEST_KEY__NEST_DROP_VARIANT[] = "nest_drop_variant";
// The first three DEN texts are each used in two places: as a key in the settings context and,
// when nothing is there, as a key in the key-value store. A new text must therefore be brought to
// both.
inline constexpr char DEN_FEATURE_ENABLED[] = "den_feature_enabled";
inline constexpr char DEN_UNLOCK_DRAGON_POWER_THRESHOLD[] = "den_unlock_dragon_power_threshold";
inline constexpr char DEN_CREATION_COIN_COST[] = "den_creation_coin_cost";
inline constexpr char DEN_CHEST_SETUP_DATA[] = "den_chest_setup_data";
// The value is in hours. ZAZO_REFRESH_TIME() holds it between 1 and 8760, a year of 365 days.
inline constexpr char AB_TEST_KEY__ZAZO_REFRESH_TIME[] = "zazo_refresh_time";
// A negative value stands for the game's own amount, while 0 is a real amount and gives no gems.
inline constexpr char AB_TEST_KEY__INITIAL_GEM_AMOUNT[] = "initial_gem_amount";
inline constexpr char AB_TEST_KEY__EGG_BANK[] = "egg_bank";
// Easily confused with "loot_data_override" below. Each has its own getter, LOOT_TABLE_OVERRIDE()
// and LOOT_DATA_OVERRIDE(), and their JSON goes to different readers.
inline constexpr char AB_TEST_LOOT_TABLE_OVERRIDE[] = "loot_table_override";
inline constexpr char AB_TEST_KEY__DRAGON_PAUSE[] = "dragon_pause";
inline constexpr char AB_TEST_KEY__START_IN_FIRST_LEVEL[] = "start_in_first_level";
inline constexpr char AB_TEST_KEY__EGG_BANK_DP_THRESHOLD[] = "egg_bank_dp_threshold";
// The value is text with a JSON list of LevelUnlockSchedule entries, and LOCKED_LEVEL() goes
// through them in the order of that list.
inline constexpr char AB_TEST_KEY__LOCK_LEVEL[] = "lock_level";
inline constexpr char TAG_FIELD_DEFAULT[] = "default";
inline constexpr char IAP_AB_TEST_DATA_KEY[] = "iap_tags";
inline constexpr char AB_TEST_CAMP_SHOP_TAGS[] = "camp_shop_tags";
inline constexpr char AB_TEST_OBJECT_DATA_OVERRIDE[] = "object_data_override";
inline constexpr char AB_TEST_LEVEL_DATA_OVERRIDE[] = "level_data_override";
inline constexpr char AB_TEST_LOOT_DATA_OVERRIDE[] = "loot_data_override";
inline constexpr char AB_TEST_COMBO_DATA_OVERRIDE[] = "combo_data_override";
// The value is text that is then parsed as a bool, unlike the other switches here that
// HalcyraAppConfig reads. A real bool under this key would make the getter throw.
inline constexpr char AB_TEST_BEACON_V5[] = "beaconV5_enabled";

namespace CRMModuleRedeeemProductKeys {
inline constexpr char GEM[] = "halcyra_gem";
// The text says coin where the name says emblem. The text is what counts outside the code, here
// and in the return key below.
inline constexpr char EMBLEM[] = "halcyra_coin";
inline constexpr char STONE[] = "halcyra_stone";
inline constexpr char DUST[] = "halcyra_dust";
inline constexpr char GEM_PACK_30_DAY[] = "halcyra_gempack30day";
inline constexpr char ITEM[] = "halcyra_item";
inline constexpr char GOLD_PASS[] = "halcyra_goldpass_item";
inline constexpr char PREMIUM_LAND[] = "halcyra_premiumland_item";
} // namespace CRMModuleRedeeemProductKeys

namespace CRMModuleRedeemItems {
// These name single lands, whereas PREMIUM_LAND above, with "_item" at its end, is the product key
// for the kind.
inline constexpr char PREMIUM_LAND_1[] = "halcyra_premiumland_1";
inline constexpr char PREMIUM_LAND_2[] = "halcyra_premiumland_2";
inline constexpr char PREMIUM_LAND_3[] = "halcyra_premiumland_3";
} // namespace CRMModuleRedeemItems

namespace CRMModuleReturnProductKeys {
// Each return key is the redeem key of the same name with "_return" after it: "halcyra_gem"
// becomes "halcyra_gem_return". Change them in pairs.
inline constexpr char GEM[] = "halcyra_gem_return";
inline constexpr char EMBLEM[] = "halcyra_coin_return";
inline constexpr char STONE[] = "halcyra_stone_return";
inline constexpr char DUST[] = "halcyra_dust_return";
} // namespace CRMModuleReturnProductKeys

} // namespace game::HCConsts
