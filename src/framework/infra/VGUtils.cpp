#include "framework/infra/VGUtils.h"

#include "config/HCConsts.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "platform/device/Device.h"
#include "platform/device/Network.h"

#include <array>
#include <regex>

namespace game {

static std::array<int, 4> ParseVersion(const std::string& text) {
    const std::vector<std::string> parts = engine::Split(text, '.');
    std::array<int, 4> version{-1, -1, -1, -1};
    if (parts.size() < 2 || parts.size() > version.size())
        throw engine::FormatError("\"" + text + "\" is no version");
    for (std::size_t i = 0; i < parts.size(); ++i) {
        version[i] = engine::ParseNumber<std::int32_t>(parts[i]).value_or(-1);
        if (version[i] < 0) throw engine::FormatError("\"" + text + "\" is no version");
    }
    return version;
}

int VGUtils::CompareAppVersions(const std::string& versionNumberA, const std::string& versionNumberB) {
    const auto parse = [](const std::string& text) {
        return ParseVersion(text.empty() ? platform::Device::ApplicationVersion() : text);
    };
    const auto a = parse(versionNumberA), b = parse(versionNumberB);
    return a < b ? -1 : a > b ? 1 : 0;
}

std::string VGUtils::GetOSVersion() {
    static const std::regex dottedNumber("[0-9]+(\\.[0-9]+)+");
    const std::string system = platform::Device::OperatingSystem();
    std::smatch found;
    return std::regex_search(system, found, dottedNumber) ? found.str() : "";
}

bool VGUtils::HasInternetConnection() {
    return platform::Network::IsReachable();
}

void VGUtils::OpenHalcyraStorePage() {
    engine::Log::Info("Opening app store page.");
    const std::string link = HCConsts::GOOGLE_PLAY_LINK();
    if (!link.empty()) platform::Network::OpenLink(link);
}

} // namespace game
