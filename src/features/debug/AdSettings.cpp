#include "features/debug/AdSettings.h"

#include "engine/json/Json.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "features/ads/service/AdvertisingService.h"

namespace game {

using engine::Preferences::GetText, engine::Preferences::SetText;

static constexpr const char *k_environmentKey = "ARVO.EnvironmentDropDownValue",
                            *k_mediatorKey = "ARVO.Mediator";

static std::string TeskConfigFor(const std::string& environment) {
    engine::Json config = engine::ReadJsonFile(engine::Files::ContentFolder() / "data/Debug/Tesk.json");
    if (environment == "production") config["tesk_host"] = config.at("tesk_host_production");
    return engine::JsonText(config);
}

static void Restore(ARVOManager& engine) {
    engine.Environment = GetText(k_environmentKey, engine.Environment);
    engine.DefaultMediator = GetText(k_mediatorKey, engine.DefaultMediator);
    engine::VisitFields(engine.Options, [](const char* name, bool& isOn) {
        isOn = engine::Preferences::GetInt(std::string("ARVO.") + name, isOn) != 0;
    });
    engine.TeskConfig = TeskConfigFor(engine.Environment);
}

void AdSettings::Use() {
    AdvertisingService::IsAdhoc = true;
    AdvertisingService::Prepare = Restore;
}

void AdSettings::Keep(const ARVOManager& engine) {
    SetText(k_environmentKey, engine.Environment);
    SetText(k_mediatorKey, engine.DefaultMediator);
    engine::VisitFields(engine.Options, [](const char* name, bool isOn) {
        engine::Preferences::SetInt(std::string("ARVO.") + name, isOn);
    });
    engine::Preferences::Save();
}

} // namespace game
