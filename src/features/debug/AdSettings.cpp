#include "features/debug/AdSettings.h"

#include "engine/store/Preferences.h"
#include "features/ads/service/AdvertisingService.h"

namespace game {

using engine::Preferences::GetText, engine::Preferences::SetText;

static constexpr const char *k_environmentKey = "ARVO.EnvironmentDropDownValue", *k_mediatorKey = "ARVO.Mediator";

static void Restore(ARVOManager& engine) {
    engine.Environment = GetText(k_environmentKey, engine.Environment);
    engine.DefaultMediator = GetText(k_mediatorKey, engine.DefaultMediator);
    engine::VisitFields(engine.Options, [](const char* name, bool& isOn) {
        isOn = engine::Preferences::GetInt(std::string("ARVO.") + name, isOn) != 0;
    });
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
