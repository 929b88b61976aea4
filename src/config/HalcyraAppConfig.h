#pragma once

#include "config/HCConsts.h"
#include "engine/base/Fields.h"

#include <optional>
#include <string>

// The game's remotely tunable settings, with their defaults.
namespace game::HalcyraAppConfig {

struct FriendsConfig {
    bool Enabled = true;
    int NotificationPollingInterval = HCConsts::FRIENDS_NOTIFICATIONS_POLLING_INTERVAL_DEFAULT; // seconds
    FIELDS_NAMED(FriendsConfig, (Enabled, "enabled"),
                 (NotificationPollingInterval, "notification_polling_interval"))
};

struct RewardedVideosConfig {
    int ChaliceReward = 1, ChaliceCooldown = 1440, ChaliceDailyLimit = 2; // the cooldowns are minutes
    int DragonSleepCooldown = 1440, DragonSleepLimit = 2;
    FIELDS_NAMED(RewardedVideosConfig, (ChaliceReward, "chalice_reward"),
                 (ChaliceCooldown, "chalice_cooldown"), (ChaliceDailyLimit, "chalice_daily_limit"),
                 (DragonSleepCooldown, "dragon_sleep_cooldown"), (DragonSleepLimit, "dragon_sleep_limit"))
};

struct CrashlyticsConfig {
    bool EnableLogs = true, EnableCollection = true, EnableCustomKeys = true, EnableCustomReporting = true;
    FIELDS_NAMED(CrashlyticsConfig, (EnableLogs, "enable_logs"), (EnableCollection, "enable_collection"),
                 (EnableCustomKeys, "enable_custom_keys"), (EnableCustomReporting, "enable_custom_reporting"))
};

struct AssetBundlesConfig {
    bool UseBundleQueue = false;
    int MaxConcurrentQueueDownloads = 5, MaxBundleRetries = 3;
    float DrawnObjectBundleRetryCooldownInS = 180;
    FIELDS_NAMED(AssetBundlesConfig, (UseBundleQueue, "use_bundle_queue"),
                 (MaxConcurrentQueueDownloads, "max_concurrent_queue_downloads"),
                 (MaxBundleRetries, "max_bundle_retries"),
                 (DrawnObjectBundleRetryCooldownInS, "drawnobject_bundle_retry_cooldown_sec"))
};

// Members that crash reports know, with the names that the server uses.
#define REPORTED_GAME_SETTINGS                                                                               \
    (Version, "version"), (BlockingForceUpdateVersion, "blocking_force_update_version"),                     \
        (ForceUpdate, "force_update"), (AssetBundleEnabled, "asset_bundle_enabled"), (Friends, "friends"),   \
        (AutosaveInterval, "autosave_interval"), (PLOSSDetectionEnabled, "ploss_detection_enabled"),         \
        (ReportingEnabled, "reporting_enabled"),                                                             \
        (UploadCampToNakamaEnabled, "upload_camp_to_nakama_enabled"),                                        \
        (CRMServerAttributesEnabled, "crm_server_attributes_enabled"),                                       \
        (LootInfoEnabled, "loot_info_enabled"),                                                              \
        (EnableAndroidStorageMigration, "enable_android_storage_migration"),                                 \
        (RewardedVideos, "rewarded_videos"), (UseAsyncCompressCloudsave, "use_async_compress_cloudsave"),    \
        (EnableAppleSignIn, "enable_apple_signin"),                                                          \
        (GameSparksSocketReconnectTimeout, "gs_socket_reconnect_timeout"),                                   \
        (EnableEventLevelCloudSave, "enable_event_level_cloudsave"),                                         \
        (GSInitTimeout, "gs_socket_init_timeout"), (EnableShopOrderOverride, "enable_shop_order_override"),  \
        (SecondsOfFPSToRecord, "seconds_of_fps_to_record"), (AverageFPSEnabled, "average_fps_enabled"),      \
        (MemoryStatsEnabled, "memory_stats_enabled"),                                                        \
        (CommonItemReportingEnabled, "common_item_reporting_enabled"),                                       \
        (CloudSaveLevelStatsChunkSize, "cloud_save_level_stats_chunk_size"),                                 \
        (CloudSaveLevelDataChunkSize, "cloud_save_level_data_chunk_size"),                                   \
        (EnableLoadV1Events, "enable_load_v1_events"), (EnableLoadV3Events, "enable_load_v3_events"),        \
        (AdSDKInitOption, "ad_sdk_init_option"), (CrashlyticsConfig, "crashlytics_config"),                  \
        (EnableGoogleAdMob, "enable_google_admob"), (ImportFacebookFriends, "import_facebook_friends"),      \
        (AssetMapForceCacheFlush, "assetmap_force_cache_flush"),                                             \
        (AXORequestCooldown, "axo_request_cooldown"),                                                        \
        (LocalNotificationEnabled, "local_notification_enabled"),                                            \
        (ReportPlayerPrefsEntries, "report_playerprefs_entries"),                                            \
        (EnableCloudLoggingEvent, "enable_cloud_logging_event"),                                             \
        (ClearAssetMapCacheOnUpdate, "clear_assetmap_cache_on_update"),                                      \
        (UseLegacyEventsFilter, "use_legacy_events_filter"),                                                 \
        (SendAxoUserEventImmediate, "send_axo_user_event_immediate"),                                        \
        (PreventLevelSaveDuringSceneSwitch, "prevent_level_save_if_scene_switch"),                           \
        (AssetBundlesConfig, "assetbundles_config")

// What the server sets, as the experiment "hc_settings". A member that it doesn't name has its default.
struct GameSettingsExperiment {
    std::string Version = "0.0.0";
    std::string BlockingForceUpdateVersion = "0.0.0";
    bool ForceUpdate = false; // ask players of older versions to update; below the blocking one they must
    bool AssetBundleEnabled = true;
    HalcyraAppConfig::FriendsConfig Friends;
    int AutosaveInterval = 300;            // seconds
    bool PLOSSDetectionEnabled = true;     // the camp and the dragons are never saved empty
    bool ReportingEnabled = true;          // players can report others
    bool UploadCampToNakamaEnabled = true; // friends can visit the camp
    bool CRMServerAttributesEnabled = true;
    bool LootInfoEnabled = false; // the shop's odds can be looked up
    bool EnableAndroidStorageMigration = false;
    HalcyraAppConfig::RewardedVideosConfig RewardedVideos;
    bool UseAsyncCompressCloudsave = false;
    bool EnableAppleSignIn = false;
    float GameSparksSocketReconnectTimeout = 3; // seconds
    bool EnableEventLevelCloudSave = false;     // the live event's level goes into the cloud
    float GSInitTimeout = 8;                    // seconds
    bool ForceGamesparksConnection = false;
    bool DisableHoldoutReporting = false;
    bool EnableShopOrderOverride = true;
    int SecondsOfFPSToRecord = 20;
    bool AverageFPSEnabled = true;
    bool MemoryStatsEnabled = true;
    bool CommonItemReportingEnabled = true;        // analytics of what common items go through
    int CloudSaveLevelStatsChunkSize = 2147483647; // the most levels in one upload
    int CloudSaveLevelDataChunkSize = 2147483647;
    bool EnableLoadV1Events = true;
    bool EnableLoadV3Events = true;
    int AdSDKInitOption = 0; // 0: ads start with the game, 1: after loading, 2: never
    HalcyraAppConfig::CrashlyticsConfig CrashlyticsConfig;
    bool EnableGoogleAdMob = true;
    bool ImportFacebookFriends = false;
    int AssetMapForceCacheFlush = 0; // raised when all loaded bundles must be loaded anew
    int AXORequestCooldown = 1800;   // seconds between questions for experiments; 0: only at the start
    bool LocalNotificationEnabled = true;
    bool ReportPlayerPrefsEntries = false;
    bool EnableCloudLoggingEvent = false;
    bool ClearAssetMapCacheOnUpdate = true;
    bool UseLegacyEventsFilter = true; // old live events are cleared away in the old way
    bool SendAxoUserEventImmediate = false;
    bool PreventLevelSaveDuringSceneSwitch = false;
    HalcyraAppConfig::AssetBundlesConfig AssetBundlesConfig;

    FIELDS_NAMED(GameSettingsExperiment, REPORTED_GAME_SETTINGS,
                 (ForceGamesparksConnection, "force_gamesparks_connection"),
                 (DisableHoldoutReporting, "disable_holdout_reporting"))
};

// Those of the last session until the server has answered: what is read only while the game starts changes
// one start later.
inline GameSettingsExperiment Settings;
inline bool LOCAL_NOTIFICATIONS_ENABLED() {
    return Settings.LocalNotificationEnabled;
}
void InitApplicationSettings();        // those of the last session; before all else
void ReportAppInitExceptionIfExists(); // when they couldn't be read
void Subscribe();                      // to what the server says

// The whole device belongs to a child: nothing can be bought. Read once.
bool CHILD_MODE_ON();

// What experiments set, from the settings context.
// JSON for VGABTestUtils::LoadOverrideData, like the next three.
std::optional<std::string> LOOT_DATA_OVERRIDE();
std::optional<std::string> MATCH_OBJECT_DEFINITION_OVERRIDE();
std::optional<std::string> LEVEL_DATA_OVERRIDE();
std::optional<std::string> COMBO_DATA_OVERRIDE();
std::optional<std::string> LOOT_TABLE_OVERRIDE(); // JSON for LootTableTest
int INITIAL_GEM_AMOUNT();                         // of a new player
bool START_IN_FIRST_LEVEL();                      // a new player doesn't see the world map first
bool DRAGON_PAUSE_ENABLED();                      // players may send all their dragons to rest
bool MANUAL_WAKE_SLEEP_ENABLED(); // dragon homes have buttons to wake all and put all to sleep
bool CHALLENGE_LEVELS_OPTIONAL(); // the way goes on without them
float LOCKED_CHEST_FREQUENCY_MULTIPLIER();
float LOCKED_CHEST_TIER_CONST();
float LOCKED_CHEST_APPEARANCE_MULTIPLIER();
float CHEST_PRICE_MULTIPLIER();
int NEST_DROP_TEST_VARIANT();       // 0: none
int STARTER_PACK_EXPIRATION_TIME(); // seconds
int STARTER_PACK_GEM_AMOUNT();
bool ALARM_BONUSES_ENABLED(); // clocks that wake dragons
bool TIMED_BUNDLE_CHESTS_ENABLED();
int PREMIUM_TIMED_BUNDLE_CHESTS_STATE(); // 0: none
int PURPLE_STARS_AB_TEST();
bool IN_BUNDLE_TEST();
int ZAZO_REFRESH_TIME(); // hours
bool BEACONV5_FEATURE_ENABLED();
int EGG_BANK_DP_THRESHOLD();                 // dragon power
std::optional<std::string> EGG_BANK_DATA();  // JSON of the egg bank's own
std::optional<std::string> CAMP_SHOP_TAGS(); // which goods the shop of the camp sells
std::string LOCKED_LEVEL();                  // the level that isn't open yet; "" for none

// Which of the premium lands' packs is sold: 2, but for a week long past 3.
int PREMIUM_LAND_2_STATE();

// Dens: as the experiment says, else the settings context, else the key-value store.
bool DEN_FEATURE_ENABLED();
int DEN_UNLOCK_DRAGON_POWER_THRESHOLD();
int DEN_CREATION_COIN_COST();

std::string FRIENDS_INVITE_URL();

// How long duplicates are for sale, in seconds; from the key-value store.
int PROGRESSION_HOME_DUPE_DURATION();
int PROGRESSION_EVENT_DUPE_DURATION();

} // namespace game::HalcyraAppConfig
