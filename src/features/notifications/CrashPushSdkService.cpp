#include "features/notifications/CrashPushSdkService.h"

#include "platform/crash/CrashReporter.h"

namespace game {

void CrashPushSdkService::Start() {
    platform::CrashReporter& reporter = platform::CrashReporter::Instance();
    reporter.CheckDependencies([this, isAlive = m_isAlive, &reporter](const std::string& status) {
        if (!*isAlive) return;
        if (status != "available") {
            Log().Fatal("Could not resolve all dependencies of the push and crash report kit: {0}", status);
            return OnInitializationError({status});
        }
        m_app = &reporter;
        OnInitializationSucceed(reporter);
    });
}

} // namespace game
