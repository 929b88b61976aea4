/*
 * Looks up tunable values and falls back to a default where there is one. Experiments come from
 * the settings context through FromContext, the durations for duplicates from the key-value store
 * through FromStore, and child mode from the device's preferences. Apart from child mode nothing
 * is kept here, so two calls can give different answers if the source changes in between.
 */
#include "game/HalcyraAppConfig.h"

#include "engine/store/Preferences.h"
#include "framework/services/Context.h"
#include "game/HCConsts.h"
#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game::HalcyraAppConfig {
namespace {

// Throws CastError when the value is of another kind.
template <class T> std::optional<T> FromContext(const std::string& key) {
    // A missing value becomes nullopt, which lets the caller choose the default. The CastError
    // isn't caught in the functions below, so a setting of the wrong kind reaches their callers as
    // an exception, not as the default.
    const engine::Value value = Context::GetInstance().GetData(HCConsts::SETTINGS__CONTEXT_KEY, key);
    return value ? std::optional(value.As<T>()) : std::nullopt;
}

int FromStore(const char* key, int otherwise) {
    IPersistencyService* store = VGServices::GetDB();
    // The default serves twice: when there is no store yet, and when the store has no such key.
    return store ? store->GetInt(key, otherwise) : otherwise;
}

} // namespace

bool CHILD_MODE_ON() {
    // The first call decides for the whole run; a later change of the preference shows after a
    // restart. Values other than 1 mean off.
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
    return FromContext<std::int32_t>(HCConsts::SETTINGS__KEY__INITIAL_GEM_AMOUNT).value_or(200);
}
bool START_IN_FIRST_LEVEL() {
    // On unless the context says otherwise, unlike the other switches here, which are off by
    // default.
    return FromContext<bool>(HCConsts::AB_TEST_KEY__START_IN_FIRST_LEVEL).value_or(true);
}
bool DRAGON_PAUSE_ENABLED() {
    return FromContext<bool>("dragon_pause").value_or(false);
}
bool MANUAL_WAKE_SLEEP_ENABLED() {
    return FromContext<bool>("dragon_sleep_manual_control_enabled").value_or(false);
}
bool CHALLENGE_LEVELS_OPTIONAL() {
    return FromContext<bool>("challenge_levels_optional").value_or(false);
}
float LOCKED_CHEST_FREQUENCY_MULTIPLIER() {
    // Nothing limits the range: 0 or a negative number from the context is passed on as it is.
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

int PROGRESSION_HOME_DUPE_DURATION() {
    return FromStore(HCConsts::PROGRESSION_DUPE_DURATION_HOME_FIELD,
                     HCConsts::PROGRESSION_DUPE_DURATION_HOME_DEFAULT);
}
int PROGRESSION_EVENT_DUPE_DURATION() {
    return FromStore(HCConsts::PROGRESSION_DUPE_DURATION_EVENT_FIELD,
                     HCConsts::PROGRESSION_DUPE_DURATION_EVENT_DEFAULT);
}

} // namespace game::HalcyraAppConfig
