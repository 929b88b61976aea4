// The settings that a test may change.
#include "config/VGABTestUtils.h"
#include "data/currencies/ChaliceTestManager.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/json/PlainText.h"
#include "framework/services/Context.h"
#include "game/HCConsts.h"
#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

enum class ABSettingKind { Bool, Int, Float, Text, Object, List, Energy };
using enum ABSettingKind;

struct ABSetting {
    const char* key;
    ABSettingKind kind;
    const char* olderKey = key; // under which earlier versions kept it
};

constexpr ABSetting k_abSettings[]{
    {"sp_enabled", Bool, "sttg/starterpackenabled"},
    {"pl_enabled", Bool, "sttg/premiumlandenabled"},
    {"ln_enabled", Bool, "sttg/localnotifenabled"},
    {"rv_enabled", Bool, "sttg/rewardedenabled"},
    {"chalice_data", Energy, "sttg/chalicedata"},
    {"abonus_enabled", Bool, "sttg/alarmbonusenabled"},
    {"retention_chests_enabled", Bool, "sttg/retentionchestsenabled"},
    {"dq_enabled", Bool, "sttg/questenabled"},
    {"timed_bundle_chests_enabled", Bool, "sttg/timedchestbundlesenabled"},
    {"premium_timed_bundle_chests_state", Int, "sttg/premiumtimedbundlecheststate"},
    {"challenge_levels_enabled", Bool, "sttg/challengelevelsenabled"},
    {"challenge_levels_optional", Bool},
    {"premium_land_2_state", Int, "sttg/premiumland2state"},
    {"premium_shop_2_state", Int, "sttg/premiumshop2state"},
    {"challenge_version_2", Int, "sttg/challengeversion2"},
    {"local_chest_merge_variant", Int, "sttg/lockedchestmerge"},
    {"purple_star_drop_rate", Int, "sttg/purplestardroprate"},
    {"initial_gem_amount", Int, "sttg/initialgemamount"},
    {"remote_bundles_enabled", Bool},
    {"locked_chest_appearance", Float, "sttg/lockedchestappearance"},
    {"locked_chest_frequency", Float, "sttg/lockedchestfrequency"},
    {"locked_chest_tier", Float, "sttg/lockedchesttier"},
    {"zazo_refresh_time", Int, "sttg/zazorefreshtime"},
    {"egg_bank", Object, "sttg/eggbankenabled"},
    {"peppe_enabled", Bool, "sttg/peppeenabled"},
    {"dragon_sleep_manual_control_enabled", Bool, "sttg/manualwakesleepenabled"},
    {"download_asset_bundles", Bool, "sttg/downloadassetbundles"},
    {"locked_chest_cost", Float, "sttg/lockedchestcost"},
    {"nest_drop_variant", Int, "sttg/nestdropvariant"},
    {"loot_table_override", Text},
    {"dragon_pause", Bool},
    {"start_in_first_level", Bool},
    {"egg_bank_dp_threshold", Int},
    {"lock_level", List},
    {"camp_shop_tags", Text},
    {"object_data_override", Text},
    {"level_data_override", Text},
    {"combo_data_override", Text},
    {"loot_data_override", Text},
    {"sp_gem_amount", Int},
    {"sp_time", Int},
    {"iap_tags", Text},
    {"beaconV5_enabled", Text},
    {"hypePopupMaxShowCount", Int},
};

template <class T> Value ValueOf(const std::optional<T>& parsed) {
    return parsed ? Value(*parsed) : Value();
}

// None when the text isn't of this kind. Lists and objects stay their text.
Value ReadABSetting(ABSettingKind kind, const Json& json) {
    const std::string text = PlainText(json);
    switch (kind) {
    case Bool:
        return ValueOf(ParseBool(text));
    case Int:
        return ValueOf(ParseNumber<std::int32_t>(text));
    case Float:
        return ValueOf(ParseNumber<float>(text));
    case Object:
        return json.is_object() ? Value(text) : Value();
    case List:
        return json.is_array() ? Value(text) : Value();
    default:
        return text;
    }
}

void PutIntoSettingsContext(const char* key, Value value) {
    Context& context = Context::GetInstance();
    if (!context.HasContext(HCConsts::SETTINGS__CONTEXT_KEY)) context.CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    context.PutData(HCConsts::SETTINGS__CONTEXT_KEY, key, std::move(value), true);
}

} // namespace

void VGABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess(const Json& variantData,
                                                                         const std::string& testSlug) {
    if (!variantData.is_object()) return;
    for (const auto& [name, json] : variantData.items()) {
        const auto setting = std::ranges::find(k_abSettings, std::string_view(name), &ABSetting::key);
        if (setting == std::end(k_abSettings)) {
            Log::Error("Unregistered feature " + name + " coming from test " + testSlug);
            continue;
        }
        if (setting->kind == Energy) {
            ChaliceTestManager::SetChaliceData(json);
            continue;
        }
        const Value value = ReadABSetting(setting->kind, json);
        if (!value) continue;
        VGServices::GetDB()->SetItem(setting->key, value);
        PutIntoSettingsContext(setting->key, value);
    }
    VGServices::GetDB()->PersistData();
}

// What isn't there stays at the default of HalcyraAppConfig.
void VGABTestUtils::ReadPersistedABTestConfigToContext() {
    IPersistencyService* store = VGServices::GetDB();
    for (const ABSetting& setting : k_abSettings) {
        const char* key = store->HasKey(setting.key) ? setting.key : setting.olderKey;
        if (const Value value = store->GetItem(key); value && setting.kind != Energy)
            PutIntoSettingsContext(setting.key, value);
    }
}

void VGABTestUtils::DeleteAllABTestData() {
    for (const ABSetting& setting : k_abSettings)
        for (const char* key : {setting.key, setting.olderKey}) {
            VGServices::GetDB()->Remove(key);
            Context::GetInstance().RemoveData(HCConsts::SETTINGS__CONTEXT_KEY, key);
        }
}

} // namespace game
