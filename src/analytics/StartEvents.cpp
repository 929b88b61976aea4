#include "analytics/StartEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/devices/AndroidDeviceInfo.h"
#include "config/devices/TierBasedTuning.h"
#include "engine/base/Enum.h"
#include "engine/base/NumberText.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/device/Device.h"
#include "platform/device/Hardware.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <thread>

namespace game::VGAnalyticsHelper {

void SendStartupLanguageEvent() {
    const std::string saved = engine::Preferences::GetText(LanguageManager::k_preference);
    const std::string system = platform::Device::Locale(), &spoken = Localization::CurrentLanguageCode();
    const bool isSaved =
        std::ranges::find(Localization::LanguageCodes(), saved) != Localization::LanguageCodes().end();
    ErrorReporting::RecordKey("lang_game", saved);
    SendPlainEvent("language", {{"type", isSaved                                   ? "chose_saved"
                                         : system.starts_with(spoken.substr(0, 2)) ? "chose_system"
                                                                                   : "fallback"},
                                {"saved_lang", saved},
                                {"system_lang", engine::EnumName(platform::Device::Language())},
                                {"supported_lang", spoken}});
}

void SendInitEvent(bool hadDatabase, bool isStoreOpen, int oldFiles) {
    SendEvent("init", {{"type", "saves"},
                       {"has_db_file", engine::ToText(hadDatabase)},
                       {"sync_man_enabled", engine::ToText(isStoreOpen)},
                       {"binary_count", std::to_string(oldFiles)}});
}

// "32" of "OpenGL ES 3.2 Mesa 22.3.6".
static std::string ShaderLevelOf(const std::string& version) {
    const std::size_t dot = version.find('.');
    if (dot == version.npos || dot == 0 || dot + 1 == version.size()) return "0";
    return {version[dot - 1], version[dot + 1]};
}

void TrySendDeviceInfoEvent() {
    constexpr char k_sent[] = "device_info_sent";
    IPersistencyService* store = VGServices::GetDB();
    if (!store || store->GetBool(k_sent, false)) return;
    const engine::GlContext::Driver driver = engine::GlContext::DriverFacts();
    const std::string processors = std::to_string(std::thread::hardware_concurrency());
    SendEvent("device_info",
              {{"graphicsDeviceName", engine::GlContext::DeviceName()},
               {"graphicsDeviceType", "OpenGLES3"},
               {"graphicsDeviceVendor", driver.vendor},
               {"graphicsDeviceVersion", driver.version},
               {"graphicsMemorySize", std::to_string(platform::Device::GraphicsMemoryInMegabytes())},
               {"graphicsMultiThreaded", "False"},
               {"graphicsShaderLevel", ShaderLevelOf(driver.version)},
               {"processorCount", processors},
               {"processorType", platform::Device::ProcessorName()},
               {"systemMemorySize", std::to_string(platform::Device::MemoryInMegabytes())},
               {"cpu_core", processors},
               {"cpu_freq", std::to_string(platform::Device::ProcessorMegahertz())},
               {"screen_res",
                std::to_string(engine::Screen::Width()) + "x" + std::to_string(engine::Screen::Height())},
               {"screen_dpi", engine::ToText(engine::Screen::DotsPerInch())}});
    store->SetBool(k_sent, true, true);
}

// Without its host: players name their machines after themselves.
void SendAndroidDeviceInfoEvent() {
    const AndroidDeviceInfo device = AndroidDeviceInfo::GetInfo();
    SendEvent("android_device_info", {{"fingerprint", device.Fingerprint},
                                      {"model", device.Model},
                                      {"manufacturer", device.Manufacturer},
                                      {"brand", device.Brand},
                                      {"device", device.Device},
                                      {"board", device.Board},
                                      {"product", device.Product},
                                      {"hardware", device.Hardware},
                                      {"is_emu_fb", engine::ToText(device.IsEmulatorFacebook())},
                                      {"is_emu_google", engine::ToText(device.IsEmulatorGoogle())}});
}

// Without the player's own folder, which has his name.
void SendAndroidPathEvent() {
    std::string path = engine::Files::DataFolder().string();
    const char* home = std::getenv("HOME");
    if (home && *home && path.starts_with(home)) path.replace(0, std::strlen(home), "~");
    SendPlainEvent("storage_path", {{"p", path}});
}

} // namespace game::VGAnalyticsHelper
