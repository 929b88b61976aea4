// The settings that a test may change.
#include "config/HCConsts.h"
#include "config/VGABTestUtils.h"
#include "data/currencies/ChaliceTestManager.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/json/PlainText.h"
#include "framework/services/Context.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace game {
namespace {

// Decides how a value is checked and in what form it is kept: Bool, Int and Float become typed
// values, Text, Object and List stay strings, and Energy is handed to ChaliceTestManager.
enum class ABSettingKind { Bool, Int, Float, Text, Object, List, Energy };
using enum ABSettingKind;

struct ABSetting {
    const char* key;
    ABSettingKind kind;
    // A row without a third entry gets its own key here, so code that goes through both names
    // needs no special case.
    const char* olderKey = key; // under which earlier versions kept it
};

// The functions below go by this table alone: a setting without a row is refused when a test sends
// it, isn't read back at the start and isn't deleted with the others.
constexpr ABSetting k_abSettings[]{
    {HCConsts::AB_TEST_KEY__STARTER_PACK_ENABLED, Bool, HCConsts::SETTINGS__KEY__STARTER_PACK_ENABLED},
    {HCConsts::AB_TEST_KEY__PREMIUM_LAND_ENABLED, Bool, HCConsts::SETTINGS__KEY__PREMIUM_LAND_ENABLED},
    {HCConsts::AB_TEST_KEY__LOCAL_NOTIF_ENABLED, Bool, HCConsts::SETTINGS__KEY__LOCAL_NOTIF_ENABLED},
    {HCConsts::AB_TEST_KEY__REWARDED_VIDEO_ENABLED, Bool, HCConsts::SETTINGS__KEY__REWARDED_VIDEO_ENABLED},
    {HCConsts::AB_TEST_KEY__CHALICE_DATA, Energy, HCConsts::SETTINGS__KEY__CHALICE_DATA},
    {HCConsts::AB_TEST_KEY__ALARM_BONUSES_ENABLED, Bool, HCConsts::SETTINGS__KEY__ALARM_BONUSES_ENABLED},
    {HCConsts::AB_TEST_KEY__RETENTION_CHESTS_ENABLED, Bool,
     HCConsts::SETTINGS__KEY__RETENTION_CHESTS_ENABLED},
    {HCConsts::AB_TEST_KEY__QUEST_ENABLED, Bool, HCConsts::SETTINGS__KEY__QUEST_ENABLED},
    {HCConsts::AB_TEST_KEY__TIMED_BUNDLES_ENABLED, Bool, HCConsts::SETTINGS__KEY__TIMED_BUNDLES_ENABLED},
    {HCConsts::AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE, Int,
     HCConsts::SETTINGS__KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE},
    {HCConsts::AB_TEST_KEY__CHALLENGE_LEVELS_ENABLED, Bool,
     HCConsts::SETTINGS__KEY__CHALLENGE_LEVELS_ENABLED},
    {HCConsts::AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL, Bool},
    {HCConsts::AB_TEST_KEY__PREMIUM_LAND_2_STATE, Int, HCConsts::SETTINGS__KEY__PREMIUM_LAND_2_STATE},
    {HCConsts::AB_TEST_KEY__PREMIUM_SHOP_2_STATE, Int, HCConsts::SETTINGS__KEY__PREMIUM_SHOP_2_STATE},
    {HCConsts::AB_TEST_KEY__CHALLENGE_VERSION_2, Int, HCConsts::SETTINGS__KEY__CHALLENGE_LEVEL_2_VARIANT},
    {HCConsts::AB_TEST_KEY__LOCKED_CHEST_MERGE_VARIANT, Int,
     HCConsts::SETTINGS__KEY__LOCKED_CHEST_MERGE_VARIANT},
    {HCConsts::AB_TEST_KEY__PURPLE_STAR_DROP_RATE, Int, HCConsts::SETTINGS__KEY__PURPLE_STAR_DROP_RATE},
    {HCConsts::AB_TEST_KEY__INITIAL_GEM_AMOUNT, Int, HCConsts::SETTINGS__KEY__INITIAL_GEM_AMOUNT},
    {HCConsts::AB_TEST_KEY__REMOTE_TIMED_BUNDLES_ENABLED, Bool},
    {HCConsts::AB_TEST_KEY__LOCKED_CHEST_APPEARANCE, Float,
     HCConsts::SETTINGS__KEY___LOCKED_CHEST_APPEARANCE},
    {HCConsts::AB_TEST_KEY__LOCKED_CHEST_FREQUENCY, Float, HCConsts::SETTINGS__KEY___LOCKED_CHEST_FREQUENCY},
    {HCConsts::AB_TEST_KEY__LOCKED_CHEST_TIER, Float, HCConsts::SETTINGS__KEY___LOCKED_CHEST_TIER},
    {HCConsts::AB_TEST_KEY__ZAZO_REFRESH_TIME, Int, HCConsts::SETTINGS__KEY___ZAZO_REFRESH_TIME},
    {HCConsts::AB_TEST_KEY__EGG_BANK, Object, HCConsts::SETTINGS__KEY___EGG_BANK_DATA},
    {HCConsts::AB_TEST_KEY__PEPPE_ENABLED, Bool, HCConsts::SETTINGS__KEY__PEPPE_ENABLED},
    {HCConsts::AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED, Bool,
     HCConsts::SETTINGS__KEY__MANUAL_WAKE_SLEEP_ENABLED},
    {HCConsts::AB_TEST_KEY__DOWNLOAD_ASSET_BUNDLES, Bool, HCConsts::SETTINGS__KEY__DOWNLOAD_ASSET_BUNDLES},
    {HCConsts::AB_TEST_KEY__LOCKED_CHEST_COST, Float, HCConsts::SETTINGS__KEY___LOCKED_CHEST_COST},
    {HCConsts::AB_TEST_KEY__NEST_DROP_VARIANT, Int, HCConsts::SETTINGS__KEY___NEST_DROP_VARIANT},
    {HCConsts::AB_TEST_LOOT_TABLE_OVERRIDE, Text},
    {HCConsts::AB_TEST_KEY__DRAGON_PAUSE, Bool},
    {HCConsts::AB_TEST_KEY__START_IN_FIRST_LEVEL, Bool},
    {HCConsts::AB_TEST_KEY__EGG_BANK_DP_THRESHOLD, Int},
    {HCConsts::AB_TEST_KEY__LOCK_LEVEL, List},
    {HCConsts::AB_TEST_CAMP_SHOP_TAGS, Text},
    {HCConsts::AB_TEST_OBJECT_DATA_OVERRIDE, Text},
    {HCConsts::AB_TEST_LEVEL_DATA_OVERRIDE, Text},
    {HCConsts::AB_TEST_COMBO_DATA_OVERRIDE, Text},
    {HCConsts::AB_TEST_LOOT_DATA_OVERRIDE, Text},
    {HCConsts::AB_TEST_KEY__STARTER_PACK_GEM_AMOUNT, Int},
    {HCConsts::AB_TEST_KEY__STARTER_EXPIRATION_TIME, Int},
    {HCConsts::IAP_AB_TEST_DATA_KEY, Text},
    {HCConsts::AB_TEST_BEACON_V5, Text},
    {"hypePopupMaxShowCount", Int},
};

// A failed parse becomes the empty Value that callers check for, while a parsed false or 0 is
// wrapped as a value.
template <class T> Value ValueOf(const std::optional<T>& parsed) {
    return parsed ? Value(*parsed) : Value();
}

// None when the text isn't of this kind. Lists and objects stay their text.
Value ReadABSetting(ABSettingKind kind, const Json& json) {
    // Numbers and bools are parsed from text and not by their JSON type, because ReadKeptABSetting
    // comes in here too and hands over its text as a JSON string.
    const std::string text = PlainText(json);
    switch (kind) {
    case Bool:
        return ValueOf(ParseBool(text));
    case Int:
        return ValueOf(ParseNumber<std::int32_t>(text));
    case Float: {
        const auto number = ParseNumber<float>(text);
        // A parser may take text such as "nan" or "inf" as a float; one that got through would
        // spoil every sum and comparison made with it.
        return number && std::isfinite(*number) ? Value(*number) : Value();
    }
    case Object:
        return json.is_object() ? Value(text) : Value();
    case List:
        return json.is_array() ? Value(text) : Value();
    default:
        // Text ends here and takes any JSON as it is. Energy doesn't come this far, since the
        // callers sort it out before.
        return text;
    }
}

// As it was kept, maybe by an older version. None when that is no such value: what asks for it would fail.
Value ReadKeptABSetting(const ABSetting& setting, const Value& kept) {
    switch (setting.kind) {
    case Bool:
    case Int:
    case Float:
        // Goes through text so that the type under which it was kept doesn't matter: the string
        // "3" of an Int setting comes out as the number 3.
        return ReadABSetting(setting.kind, kept.ToText());
    default:
        // These were kept as strings already. ReadABSetting would refuse an Object or a List here,
        // because a JSON string is neither.
        return kept.Is<std::string>() ? kept : Value();
    }
}

// Creates the context when it isn't there yet, for either the kept settings or a test's answer may
// be the first to need it.
void PutIntoSettingsContext(const char* key, Value value) {
    Context& context = Context::GetInstance();
    if (!context.HasContext(HCConsts::SETTINGS__CONTEXT_KEY))
        context.CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    context.PutData(HCConsts::SETTINGS__CONTEXT_KEY, key, std::move(value), true);
}

} // namespace

// Each feature stands alone: one that is unknown or unreadable is passed over and the others still
// count. What is accepted goes both into the store, for the next start, and into the context, for
// this one.
void VGABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess(const Json& variantData,
                                                                         const std::string& testSlug) {
    if (!variantData.is_object()) return;
    for (const auto& [name, json] : variantData.items()) {
        // Only the present key is compared, so a feature sent under an olderKey counts as
        // unregistered.
        const auto setting = std::ranges::find(k_abSettings, std::string_view(name), &ABSetting::key);
        if (setting == std::end(k_abSettings)) {
            Log::Error("Unregistered feature " + name + " coming from test " + testSlug);
            continue;
        }
        // ChaliceTestManager gets the raw JSON. Nothing is put into the store or the context here,
        // which is why the reading at the start leaves this kind out as well.
        if (setting->kind == Energy) {
            ChaliceTestManager::SetChaliceData(json);
            continue;
        }
        const Value value = ReadABSetting(setting->kind, json);
        // An unreadable value leaves the earlier one in force: "abc" for an Int setting that was 3
        // changes nothing.
        if (!value) continue;
        VGServices::GetDB()->SetItem(setting->key, value);
        PutIntoSettingsContext(setting->key, value);
    }
    // Once after the loop, so that the whole set is persisted together and not setting by setting.
    VGServices::GetDB()->PersistData();
}

// What isn't there stays at the default of HalcyraAppConfig.
void VGABTestUtils::ReadPersistedABTestConfigToContext() {
    IPersistencyService* store = VGServices::GetDB();
    for (const ABSetting& setting : k_abSettings) {
        // The older name counts only when the present one is missing, not when its value is
        // unreadable. Either way the value goes into the context under the present key, so readers
        // need just that one.
        const char* key = store->HasKey(setting.key) ? setting.key : setting.olderKey;
        const Value kept = store->GetItem(key);
        if (!kept || setting.kind == Energy) continue;
        if (const Value value = ReadKeptABSetting(setting, kept))
            PutIntoSettingsContext(setting.key, value);
        else
            Log::Error("The kept setting " + std::string(key) + " is of another kind: " + kept.ToText());
    }
}

// Both names have to go: with only the present key removed, the next start would find the value
// under the older one and bring it back.
void VGABTestUtils::DeleteAllABTestData() {
    for (const ABSetting& setting : k_abSettings)
        for (const char* key : {setting.key, setting.olderKey}) {
            VGServices::GetDB()->Remove(key);
            Context::GetInstance().RemoveData(HCConsts::SETTINGS__CONTEXT_KEY, key);
        }
}

} // namespace game
