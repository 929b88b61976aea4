#include "assembly/Services.h"

#include "assembly/VGApp.h"
#include "data/TimerService.h"
#include "engine/base/Pending.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/Context.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"

namespace game {

static void StartGameServices() {
    PENDING("the services for friends, offers, messages, clouds and downloads");
    BugSnagAdapter::AssignUserId();
    ServiceLocator& services = ServiceLocator::Instance();
    services.LoadServices(ServiceMap().Add<ITimerService>(std::make_shared<TimerService>()));
    ErrorReporting::RecordUserId(services.GetService<IUserService>().GetUserId());
}

void StartServices(std::function<void()> whenReady) {
    VGApp::OnInitCompleted += [whenReady = std::move(whenReady)] {
        StartGameServices();
        whenReady();
    };
    ContextBuilder::Create().BeginContext("AnalyticsService").EndContext().BeginContext("ctx/abservice");
    VGAppConfig config;
    config.VGAppId = "halcyraa";
    config.ForceCultureThreadInfo = "invariant";
    VGApp::Init(config);
}

} // namespace game
