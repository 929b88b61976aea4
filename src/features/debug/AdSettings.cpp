/*
 * Carries a developer's choices for the ad engine into the stored preferences and back out of
 * them. Use hands Restore to AdvertisingService as its Prepare step; Restore fills the ARVOManager
 * that it is given, and Keep writes the same values back. Both walk the same two tables, so a
 * switch added to one of them is restored and kept without further code.
 */
#include "features/debug/AdSettings.h"

#include "engine/json/Json.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "features/ads/service/AdvertisingService.h"

namespace game {

using engine::Preferences::GetText, engine::Preferences::SetText;

static constexpr const char *k_environmentKey = "ARVO.EnvironmentDropDownValue",
                            *k_mediatorKey = "ARVO.Mediator";

// Only "production" swaps the host: tesk_host then takes the value of tesk_host_production. For
// another environment the config goes out with the host that the file has.
static std::string TeskConfigFor(const std::string& environment) {
    engine::Json config = engine::ReadJsonFile(engine::Files::ContentFolder() / "data/Debug/Tesk.json");
    if (environment == "production") config["tesk_host"] = config.at("tesk_host_production");
    return engine::JsonText(config);
}

// The switches that the engine itself has, by the names under which they are kept.
struct AdSwitch {
    const char* key;
    // A pointer to a member, not to a bool: the row names a field, which Restore and Keep apply to
    // the Options of the engine at hand.
    bool AdClientConfigOptions::* isOn;
};
using Options = AdClientConfigOptions;
static constexpr AdSwitch k_adSwitches[]{
    {"ARVO.DevelopmentModeEnabled", &Options::DevelopmentModeEnabled},
    {"ARVO.MoPubDebugLogEnabled", &Options::MoPubDebugLogEnabled},
    {"ARVO.AdaptiveBannerRotateEnabled", &Options::AdaptiveBannerRotateEnabled},
    {"ARVO.BannerHiddenLoad", &Options::BannerHiddenLoadEnabled},
    {"ARVO.ContinueLoadingI12", &Options::ContinueLoadingI12Enabled},
    {"ARVO.MoPubTracing", &Options::MopubTracingEnabled},
    {"ARVO.NetworksTestModeEnabled", &Options::NetworksTestModeEnabled},
    {"ARVO.TeskEnabled", &Options::TeskEnabled}};
// Those of the panel.
static constexpr std::pair<const char*, bool*> k_panelSwitches[]{
    {"ARVO.SurfaceNameEnabled", &AdSettings::NamesSurface},
    {"ARVO.AutomationDialogEnabled", &AdSettings::ShowsDialogs},
    {"ARVO.UseSafeAreaOnlyForBannersEnabled", &AdSettings::KeepsBannersSafe}};

void AdSettings::Restore(ARVOManager& engine) {
    engine.GameName = "ARVO_DEMO"; // no developer counts as a player
    engine.Environment = GetText(k_environmentKey, engine.Environment);
    engine.DefaultMediator = GetText(k_mediatorKey, engine.DefaultMediator);
    // The present value is passed as the fallback for a key without a stored number. A stored 0
    // turns the switch off, another number turns it on.
    const auto restore = [](const char* key, bool& isOn) {
        isOn = engine::Preferences::GetInt(key, isOn) != 0;
    };
    for (const AdSwitch& option : k_adSwitches) restore(option.key, engine.Options.*option.isOn);
    for (const auto& [key, isOn] : k_panelSwitches) restore(key, *isOn);
    // Has to follow the restored environment, which decides the host in the config.
    engine.TeskConfig = TeskConfigFor(engine.Environment);
}

void AdSettings::Use() {
    AdvertisingService::IsAdhoc = true;
    AdvertisingService::Prepare = Restore;
}

void AdSettings::Keep(const ARVOManager& engine) {
    SetText(k_environmentKey, engine.Environment);
    SetText(k_mediatorKey, engine.DefaultMediator);
    for (const AdSwitch& option : k_adSwitches)
        engine::Preferences::SetInt(option.key, engine.Options.*option.isOn);
    for (const auto& [key, isOn] : k_panelSwitches) engine::Preferences::SetInt(key, *isOn);
    engine::Preferences::Save();
}

} // namespace game
