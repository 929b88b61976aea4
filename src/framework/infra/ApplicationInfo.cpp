/*
 * Answers questions about the application, the device and its language, mostly by passing them on
 * to the platform layer. The application id comes from the context instead, which has to be filled
 * before it is asked for.
 */
#include "framework/infra/ApplicationInfo.h"

#include "framework/services/Context.h"
#include "framework/services/VGException.h"

namespace game {

std::string ApplicationInfo::Version() {
    return platform::Device::ApplicationVersion();
}
int ApplicationInfo::BuildNumber() {
    return platform::Device::BuildNumber();
}
std::string ApplicationInfo::BundleIdentifier() {
    return platform::Device::ApplicationIdentifier();
}
Environment ApplicationInfo::Environment() {
    // Fixed, as is RunMode(): neither follows the development flag below.
    return Environment::Production;
}
Mode ApplicationInfo::RunMode() {
    return Mode::Production;
}

// False until SetDevelopment is called, so code that asks earlier sees an ordinary run.
static bool s_isDevelopment = false;
bool ApplicationInfo::IsDevelopment() {
    return s_isDevelopment;
}
void ApplicationInfo::SetDevelopment(bool isDevelopment) {
    s_isDevelopment = isDevelopment;
}

std::string ApplicationInfo::ApplicationId() {
    // Looked up anew at each call, so a value put into the context later is found.
    const engine::Value id =
        game::Context::GetInstance().GetData(CoreConsts::Context::Name, CoreConsts::Context::KeyAppId);
    if (id.IsNone())
        throw VGExceptionHelper::CreateException(
            VGCoreErrors::ServiceParametersAreNotSetInContext,
            "Missing ApplicationId in context. Must be added using context name "
            "CoreConsts.Context.Name and key CoreConsts.Context.KeyAppId.",
            CoreConsts::Context::Name);
    return id.As<std::string>();
}

std::string ApplicationInfo::CurrentLocale() {
    // A static local is initialised once, so a locale changed while the game runs isn't noticed
    // before the next start.
    static const std::string locale = platform::Device::Locale();
    return locale;
}

std::string DeviceInfo::Model() {
    return platform::Device::Model();
}

// EN and None both end in the default. A language added to the enum shows up as "English" until it
// gets its own case here.
std::string LanguageExtensions::GetName(Language language) {
    switch (language) {
    case Language::DE:
        return "Deutsch";
    case Language::ES:
        return "Español";
    case Language::FR:
        return "Français";
    case Language::IT:
        return "Italiano";
    case Language::PT_BR:
        return "Português (BR)";
    case Language::RU:
        return "русский язык";
    case Language::TR:
        return "Türkçe";
    default:
        return "English";
    }
}

// Portuguese of whatever region becomes PT_BR, which GetName shows as "Português (BR)". An
// unlisted system language becomes EN, so None is never returned.
Language LanguageExtensions::ToLanguage(platform::SystemLanguage language) {
    using enum platform::SystemLanguage;
    switch (language) {
    case German:
        return Language::DE;
    case Spanish:
        return Language::ES;
    case French:
        return Language::FR;
    case Italian:
        return Language::IT;
    case Portuguese:
        return Language::PT_BR;
    case Russian:
        return Language::RU;
    case Turkish:
        return Language::TR;
    default:
        return Language::EN;
    }
}

} // namespace game
