#pragma once

#include <optional>
#include <string>

// The game's remotely tunable settings. So far only those that are read, with their defaults.
namespace game::HalcyraAppConfig {

struct CrashlyticsConfig {
    bool EnableLogs = true;
    bool EnableCollection = true;
    bool EnableCustomKeys = true;
    bool EnableCustomReporting = true;
};

struct AssetBundlesConfig {
    float DrawnObjectBundleRetryCooldownInS = 180;
};

struct GameSettingsExperiment {
    HalcyraAppConfig::AssetBundlesConfig AssetBundlesConfig;
    HalcyraAppConfig::CrashlyticsConfig CrashlyticsConfig;
    bool ReportPlayerPrefsEntries = false;
    bool PLOSSDetectionEnabled = true; // the camp and the dragons are never saved empty
    bool EnableAndroidStorageMigration = false;
    bool EnableCloudLoggingEvent = false;
    bool CommonItemReportingEnabled = true; // analytics of what common items go through
    bool LocalNotificationEnabled = true;
};

inline GameSettingsExperiment Settings;
inline bool LOCAL_NOTIFICATIONS_ENABLED() {
    return Settings.LocalNotificationEnabled;
}

// The whole device belongs to a child: nothing can be bought. Read once.
bool CHILD_MODE_ON();

// What experiments set, from the settings context.
std::optional<std::string>
LOOT_DATA_OVERRIDE(); // JSON for VGABTestUtils::LoadOverrideData, like the next three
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
int NEST_DROP_TEST_VARIANT(); // 0: none

// How long duplicates are for sale, in seconds; from the key-value store.
int PROGRESSION_HOME_DUPE_DURATION();
int PROGRESSION_EVENT_DUPE_DURATION();

} // namespace game::HalcyraAppConfig
