#pragma once

#include "engine/base/Enum.h"
#include "platform/device/Device.h"

#include <string>

namespace game {

ENUM(Environment, int, Unknown = 0, Development, Test, Staging, Production)
ENUM(Mode, int, Debug = 0, Production, ProductionDebug)
ENUM(Platform, int, Unknown = 0, EngineEditor, Ios, Android, Amazon)
ENUM(Language, int, None = 0, DE, EN, ES, FR, IT, PT_BR, RU, TR)

// Facts about the running application.
namespace ApplicationInfo {

std::string Version();
int BuildNumber();
std::string BundleIdentifier();
game::Environment Environment();
Mode RunMode();
// Started by a developer, with --develop: then there is his menu.
bool IsDevelopment();
void SetDevelopment(bool isDevelopment);
// From the set "ctx/common"; throws when it isn't there.
std::string ApplicationId();
std::string CurrentLocale(); // "en_GB", as it was when first asked for

} // namespace ApplicationInfo

namespace DeviceInfo {

std::string Model();
// This build counts as Android, also in the requests to the maker's servers.
constexpr game::Platform Platform = game::Platform::Android;
constexpr game::Platform PlatformForRestRequests = game::Platform::Android;
constexpr bool IsPhoneX = false;

} // namespace DeviceInfo

namespace LanguageExtensions {

std::string GetName(Language language);                 // in the language itself
Language ToLanguage(platform::SystemLanguage language); // English where we have no such texts

} // namespace LanguageExtensions
} // namespace game
