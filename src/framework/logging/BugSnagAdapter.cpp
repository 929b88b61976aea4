#include "framework/logging/BugSnagAdapter.h"

#include "analytics/Track.h"
#include "engine/base/Log.h"
#include "engine/store/Preferences.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/Deployment.h"
#include "platform/crash/ReportFile.h"
#include "platform/crash/StabilityMonitor.h"

namespace game {

void BugSnagAdapter::Initialise() {
    platform::KeepReports(Track::IsAllowed());
    auto& monitor = platform::StabilityMonitor::Instance();
    monitor.Start(
        {.notifierKey = platform::DeploymentSetting("CRASH_NOTIFIER_KEY"), .releaseStage = "production"});
    const std::string userId = engine::Preferences::GetText(UserIdKey);
    if (!userId.empty()) monitor.SetUserId(userId);
}

void BugSnagAdapter::AssignUserId() {
    if (!ServiceLocator::Instance().HasService<IUserService>())
        return engine::Log::Error("[BugSnagAdapter] User service is not yet initialized!");
    const std::string userId = ServiceLocator::Instance().GetService<IUserService>().GetUserId();
    platform::StabilityMonitor::Instance().SetUserId(userId);
    engine::Preferences::SetText(UserIdKey, userId);
}

void BugSnagAdapter::ClearUserIdCache() {
    platform::StabilityMonitor::Instance().SetUserId("");
    engine::Preferences::Delete(UserIdKey);
}

} // namespace game
