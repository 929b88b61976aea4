/*
 * Answers what the game's tunable values are at this moment, from several sources with a default
 * behind each. Most getters look up one key in the settings context at every call, so a change
 * there shows at once. The Settings record takes another path: InitApplicationSettings fills it
 * from the cache of the last session, and after Subscribe each AxoUpdated event replaces it and
 * writes the cache for the next start. A cache that can't be read is remembered until
 * ReportAppInitExceptionIfExists is called, which must therefore come after
 * InitApplicationSettings.
 */
#include "config/HalcyraAppConfig.h"

#include "config/AXOManager.h"
#include "config/ExperimentData.h"
#include "config/HCConsts.h"
#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/store/Preferences.h"
#include "framework/events/SystemEventManager.h"
#include "framework/infra/VGJson.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/Context.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game::HalcyraAppConfig {
namespace {

// Throws CastError when the value is of another kind.
template <class T> std::optional<T> FromContext(const std::string& key) {
    // An empty value becomes nullopt, so that each caller can choose its own default with
    // value_or. The error for a value of the wrong kind isn't caught here and reaches whoever
    // called the getter.
    const engine::Value value = Context::GetInstance().GetData(HCConsts::SETTINGS__CONTEXT_KEY, key);
    return value ? std::optional(value.As<T>()) : std::nullopt;
}

// The default serves twice: as the answer when there is no store yet, and as the store's own
// fallback for the key.
int FromStore(const char* key, int otherwise) {
    IPersistencyService* store = VGServices::GetDB();
    return store ? store->GetInt(key, otherwise) : otherwise;
}

} // namespace

bool CHILD_MODE_ON() {
    // The static is set at the first call, so preferences must be readable by then, and a later
    // change counts only from the next start. Only 1 means on; 0, 2 or any other number is off.
    static const bool isOn = engine::Preferences::GetInt("child_mode_on") == 1;
    return isOn;
}

std::optional<std::string> LOOT_DATA_OVERRIDE() {
    return FromContext<std::string>(HCConsts::AB_TEST_LOOT_DATA_OVERRIDE);
}
std::optional<std::string> MATCH_OBJECT_DEFINITION_OVERRIDE() {
    return FromContext<std::string>(HCConsts::AB_TEST_OBJECT_DATA_OVERRIDE);
}
std::optional<std::string> LEVEL_DATA_OVERRIDE() {
    return FromContext<std::string>(HCConsts::AB_TEST_LEVEL_DATA_OVERRIDE);
}
std::optional<std::string> COMBO_DATA_OVERRIDE() {
    return FromContext<std::string>(HCConsts::AB_TEST_COMBO_DATA_OVERRIDE);
}
std::optional<std::string> LOOT_TABLE_OVERRIDE() {
    return FromContext<std::string>(HCConsts::AB_TEST_LOOT_TABLE_OVERRIDE);
}
int INITIAL_GEM_AMOUNT() {
    // A missing value is turned into -1 as well, so both cases end in one test: none gives 200, -1
    // gives 200, 0 stays 0 and 50 stays 50.
    const int gems = FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__INITIAL_GEM_AMOUNT).value_or(-1);
    return gems < 0 ? 200 : gems; // a test that leaves it as it is says -1
}
bool START_IN_FIRST_LEVEL() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__START_IN_FIRST_LEVEL).value_or(true);
}
bool DRAGON_PAUSE_ENABLED() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__DRAGON_PAUSE).value_or(false);
}
bool MANUAL_WAKE_SLEEP_ENABLED() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED).value_or(false);
}
bool CHALLENGE_LEVELS_OPTIONAL() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL).value_or(false);
}
float LOCKED_CHEST_FREQUENCY_MULTIPLIER() {
    return FromContext<float>(HCConsts::AB_TEST_KEY__LOCKED_CHEST_FREQUENCY).value_or(1);
}
float LOCKED_CHEST_TIER_CONST() {
    return FromContext<float>(HCConsts::AB_TEST_KEY__LOCKED_CHEST_TIER).value_or(2);
}
int NEST_DROP_TEST_VARIANT() {
    return FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__NEST_DROP_VARIANT).value_or(0);
}
float LOCKED_CHEST_APPEARANCE_MULTIPLIER() {
    return FromContext<float>(HCConsts::AB_TEST_KEY__LOCKED_CHEST_APPEARANCE).value_or(1);
}

float CHEST_PRICE_MULTIPLIER() {
    return FromContext<float>(HCConsts::AB_TEST_KEY__LOCKED_CHEST_COST).value_or(1);
}
int STARTER_PACK_EXPIRATION_TIME() {
    return FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__STARTER_EXPIRATION_TIME).value_or(600);
}
int STARTER_PACK_GEM_AMOUNT() {
    return FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__STARTER_PACK_GEM_AMOUNT).value_or(250);
}
bool ALARM_BONUSES_ENABLED() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__ALARM_BONUSES_ENABLED).value_or(false);
}
bool TIMED_BUNDLE_CHESTS_ENABLED() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__TIMED_BUNDLES_ENABLED).value_or(false);
}
int PREMIUM_TIMED_BUNDLE_CHESTS_STATE() {
    return FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE).value_or(0);
}
int PURPLE_STARS_AB_TEST() {
    return FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__PURPLE_STAR_DROP_RATE).value_or(0);
}
bool IN_BUNDLE_TEST() {
    return FromContext<bool>(HCConsts::AB_TEST_KEY__DOWNLOAD_ASSET_BUNDLES).value_or(false);
}
int ZAZO_REFRESH_TIME() {
    constexpr int k_year = 365 * 24;
    // The limits hold whatever the experiment says: 0 or a negative number becomes 1, 10000
    // becomes 8760, and a missing value gives 24, one day.
    return std::clamp(FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__ZAZO_REFRESH_TIME).value_or(24), 1,
                      k_year);
}
bool BEACONV5_FEATURE_ENABLED() {
    // The outer value_or covers text that ParseBool can't make a bool of: the feature is then off.
    return engine::ParseBool(FromContext<std::string>(HCConsts::AB_TEST_BEACON_V5).value_or(""))
        .value_or(false);
}
int EGG_BANK_DP_THRESHOLD() {
    return FromContext<std::int32_t>(HCConsts::AB_TEST_KEY__EGG_BANK_DP_THRESHOLD).value_or(0);
}
std::optional<std::string> EGG_BANK_DATA() {
    return FromContext<std::string>(HCConsts::AB_TEST_KEY__EGG_BANK);
}
std::optional<std::string> CAMP_SHOP_TAGS() {
    return FromContext<std::string>(HCConsts::AB_TEST_CAMP_SHOP_TAGS);
}

// One entry of the "lock_level" list. A TimeStamp left at 0 lies in 1970, so such an entry locks
// nothing.
struct LevelUnlockSchedule {
    std::string LevelID;
    std::int64_t TimeStamp = 0; // Unix seconds
    FIELDS(LevelUnlockSchedule, LevelID, TimeStamp)
};

std::string LOCKED_LEVEL() {
    const auto text = FromContext<std::string>(HCConsts::AB_TEST_KEY__LOCK_LEVEL);
    if (!text) return "";
    // The first entry whose time is still ahead wins, not the one with the nearest time. With A at
    // 100, B at 400 and C at 300, the answer at 200 is B. At its exact second a level is already
    // open.
    for (const LevelUnlockSchedule& schedule : VGJson::DeserializeEach<LevelUnlockSchedule>(*text))
        if (engine::DateTime::FromUnixSeconds(schedule.TimeStamp) > VGDate::ServerUtcNow())
            return schedule.LevelID;
    return "";
}

int PREMIUM_LAND_2_STATE() {
    const ITimerService* timers = VGServices::GetTimerService();
    // Without a time confirmed from outside, the state stays at the usual 2, so the device's clock
    // alone can't open the special offer.
    if (!timers || timers->IsRemoteTimeDirty()) return 2;
    const engine::DateTime from(2018, 7, 31, 10), to(2018, 8, 9, 10), now = timers->UtcNow();
    // Nine days in UTC with both ends left out: at exactly from or to the answer is still 2.
    return from < now && now < to ? 3 : 2;
}

// The member pointer picks GetBool or GetInt, so one body serves both kinds. The argument of
// value_or is worked out first, so the store is asked even when the context has a value. With
// neither, the result is false or 0.
template <class T> static T DenSetting(const char* name, T (IDataStore::*read)(const std::string&, T)) {
    IPersistencyService* store = VGServices::GetDB();
    return FromContext<T>(name).value_or(store ? (store->*read)(name, T()) : T());
}
bool DEN_FEATURE_ENABLED() {
    // DenSetting runs before the experiment is asked, as it is an argument. A value of the wrong
    // kind in the context therefore throws even when "hc_dens" sets this itself.
    return AXOManager::GetBoolOrDefault("hc_dens", "enabled",
                                        DenSetting(HCConsts::DEN_FEATURE_ENABLED, &IDataStore::GetBool));
}
int DEN_UNLOCK_DRAGON_POWER_THRESHOLD() {
    return AXOManager::GetIntOrDefault(
        "hc_dens", "dp_threshold",
        DenSetting(HCConsts::DEN_UNLOCK_DRAGON_POWER_THRESHOLD, &IDataStore::GetInt));
}
int DEN_CREATION_COIN_COST() {
    return AXOManager::GetIntOrDefault("hc_dens", "creation_cost",
                                       DenSetting(HCConsts::DEN_CREATION_COIN_COST, &IDataStore::GetInt));
}

std::string FRIENDS_INVITE_URL() {
    const std::string page = platform::DeploymentSetting("FRIENDS_INVITE_URL");
    IPersistencyService* store = VGServices::GetDB();
    // A page in the store goes before that of the deployment, which serves as the fallback.
    return store ? store->GetString(HCConsts::FRIENDS_INVITE_URL, page) : page;
}

// --- What the server says ---

constexpr char k_settingsCache[] = "HC_SETTINGS_CACHE";
// Kept from the failed read until the report, because the settings are loaded before all else,
// error reporting included.
static std::string s_unreadableSettings, s_settingsFault;

void InitApplicationSettings() {
    const std::string text = engine::Preferences::GetText(k_settingsCache);
    if (text.empty()) return;
    try {
        // FromJson throws before the assignment takes place, so after an error Settings still has
        // its defaults and not half of a record.
        Settings = engine::FromJson<GameSettingsExperiment>(engine::ParseJson(text, k_settingsCache));
    } catch (const engine::Error& error) {
        engine::Log::Error(std::string("[Settings] Error while loading cached app settings: ") +
                           error.what());
        s_unreadableSettings = text;
        s_settingsFault = error.what();
        // Otherwise the same text would fail again at every start until a new answer replaced it.
        engine::Preferences::Delete(k_settingsCache);
    }
}

void ReportAppInitExceptionIfExists() {
    if (s_settingsFault.empty()) return;
    // The exchange hands over both texts and empties them, so a second call finds no fault and
    // reports nothing.
    ErrorReporting::RecordException("SettingsCacheError", std::exchange(s_settingsFault, ""),
                                    {{"HC_SETTINGS_CACHE value", std::exchange(s_unreadableSettings, "")}});
}

static const ExperimentData<GameSettingsExperiment> k_settingsExperiment("hc_settings");

// By their names in the code, not those that the server uses.
static void ReportSettings() {
// Writes out one call per member. (Version, "version") becomes RecordKey("Version", ...) with the
// member's value as JSON; the second part of the pair is dropped.
#define REPORT_MEMBER(member, key)                                                                           \
    ErrorReporting::RecordKey(#member, engine::JsonText(engine::ToJson(Settings.member)));
// No parentheses after REPORT_MEMBER: the pair brings its own, and they become the argument list.
#define REPORT_SETTING(pair) REPORT_MEMBER pair
    ENGINE_FOR_EACH(REPORT_SETTING, REPORTED_GAME_SETTINGS)
#undef REPORT_SETTING
#undef REPORT_MEMBER
}

static void OnAXOUpdated(const SystemEvent&) {
    const bool isRead = k_settingsExperiment.IsAssigned();
    // Unassigned has two meanings. If the experiment exists, its data couldn't be read, and both
    // Settings and the cache are left alone. If it doesn't, the player isn't in it, and the
    // defaults below replace what an earlier experiment set, in the cache too.
    if (!isRead && AXOManager::GetExperiment("hc_settings")) return; // reported; the last good ones stay
    Settings = isRead ? *k_settingsExperiment : GameSettingsExperiment();
    // InitApplicationSettings reads this text at the next start, so both must use the same key and
    // the same field names.
    engine::Preferences::SetText(k_settingsCache, engine::JsonText(engine::ToJson(Settings)));
    engine::Preferences::Save();
    ReportSettings();
}

void Subscribe() {
    SystemEventManager& events = SystemEventManager::Instance();
    // Taking the handler off first keeps it to one subscription however often this is called;
    // otherwise each event would write the cache and report several times.
    events.Unsubscribe(SystemEventType::AxoUpdated, &OnAXOUpdated);
    events.Subscribe(SystemEventType::AxoUpdated, &OnAXOUpdated);
}

int PROGRESSION_HOME_DUPE_DURATION() {
    // Read from the store at each call, so a new value there counts without a restart.
    return FromStore(HCConsts::PROGRESSION_DUPE_DURATION_HOME_FIELD,
                     HCConsts::PROGRESSION_DUPE_DURATION_HOME_DEFAULT);
}
int PROGRESSION_EVENT_DUPE_DURATION() {
    return FromStore(HCConsts::PROGRESSION_DUPE_DURATION_EVENT_FIELD,
                     HCConsts::PROGRESSION_DUPE_DURATION_EVENT_DEFAULT);
}

} // namespace game::HalcyraAppConfig
