#include "framework/logging/ErrorReporting.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "config/devices/AndroidDeviceInfo.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/NumberText.h"
#include "engine/json/JsonMapping.h"
#include "platform/crash/CrashReporter.h"
#include "platform/crash/StabilityMonitor.h"
#include "platform/device/Device.h"

namespace game {
namespace {

bool s_isReady = false;

platform::CrashReporter& Reporter() {
    return platform::CrashReporter::Instance();
}
bool IsOn(bool HalcyraAppConfig::CrashlyticsConfig::* setting) {
    return s_isReady && HalcyraAppConfig::Settings.CrashlyticsConfig.*setting;
}

using Config = HalcyraAppConfig::CrashlyticsConfig;

} // namespace

void ErrorReporting::Init(std::function<void(bool isReady)> callback) {
    Reporter().CheckDependencies([callback](const std::string& status) {
        s_isReady = status == "available";
        if (s_isReady) {
            Reporter().SetCollectionEnabled(HalcyraAppConfig::Settings.CrashlyticsConfig.EnableCollection);
            SetDeviceInfoKeys();
        } else
            engine::Log::Error("[ErrorReporting] The crash reporter can't start: " + status);
        if (callback) callback(s_isReady);
    });
}

void ErrorReporting::SetDeviceInfoKeys() {
    AndroidDeviceInfo device = AndroidDeviceInfo::GetInfo();
    RecordKey("device_id", platform::Device::UniqueId());
    RecordKey("lang_sys", engine::EnumName(platform::Device::Language()));
    RecordKey("android_is_emu", engine::ToText(device.IsEmulatorFacebook() || device.IsEmulatorGoogle()));
    device.Host.clear(); // players name their machines after themselves
    RecordKey("android_device_info", engine::JsonText(engine::ToJson(device)));
}

void ErrorReporting::RecordException(const std::exception& error) {
    const auto* own = dynamic_cast<const engine::Error*>(&error);
    if (!engine::MainThread::IsCurrent()) {
        const engine::Error kept = own ? *own : engine::Error(error.what());
        return engine::MainThread::Post([kept] { RecordException(kept); });
    }
    if (!IsOn(&Config::EnableCustomReporting)) return;
    Reporter().ReportHandled(engine::ErrorTypeName(error) + ": " + error.what(),
                             own ? own->StackText() : GetStackTrace());
}

void ErrorReporting::RecordException(const std::string& name, const std::string& message,
                                     const ReportKeys& keys) {
    if (!IsOn(&Config::EnableCustomReporting)) return;
    for (const auto& [key, value] : keys) RecordKey(key, value);
    Reporter().ReportHandled(name + " -- " + message, GetStackTrace());
}

void ErrorReporting::RecordLog(const std::string& message) {
    if (IsOn(&Config::EnableLogs)) Reporter().Log(message);
}
void ErrorReporting::RecordKey(const std::string& name, const std::optional<std::string>& value) {
    if (value && IsOn(&Config::EnableCustomKeys)) Reporter().SetCustomKey(name, *value);
}
void ErrorReporting::RecordUserId(const std::string& userId) {
    if (s_isReady) Reporter().SetUserId(userId);
}
void ErrorReporting::SetKvd(const std::string& playerId) {
    if (!playerId.empty()) RecordKey("KVD", playerId);
}

void ErrorReporting::LeaveBreadcrumb(const std::string& message) {
    platform::StabilityMonitor::Instance().LeaveBreadcrumb(message);
}
void ErrorReporting::LogErrorToAnalytics(const std::string& name, const std::string& message,
                                         const std::optional<std::string>& tag, const ReportKeys& keys) {
    VGAnalyticsHelper::SendErrorEvent(name, message, tag, keys);
}

std::string ErrorReporting::GetStackTrace() {
    const std::string stack = engine::CurrentStackText();
    for (std::size_t line = 0; line < stack.size(); line = stack.find('\n', line) + 1) {
        const std::string_view frame = std::string_view(stack).substr(line, stack.find('\n', line) - line);
        const bool onlyReports = frame.find("ErrorReporting.") != frame.npos ||
                                 frame.find("Globals.") != frame.npos ||
                                 frame.find("GuiManager.") != frame.npos;
        if (!onlyReports) return stack.substr(line);
    }
    return stack;
}

} // namespace game
