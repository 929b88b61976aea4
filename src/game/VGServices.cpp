#include "game/VGServices.h"

#include "assets/IAssetBundleService.h"
#include "data/TimerService.h"
#include "engine/base/Pending.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGApp.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "social/backend/IUserService.h"

namespace game {

template <class Interface> static Interface* Find() {
    ServiceLocator& services = ServiceLocator::Instance();
    return services.HasService<Interface>() ? &services.GetService<Interface>() : nullptr;
}

static void StartGameServices() {
    PENDING("the services for friends, offers, messages, clouds and downloads");
    BugSnagAdapter::AssignUserId();
    ServiceLocator::Instance().LoadServices(
        ServiceMap().Add<ITimerService>(std::make_shared<TimerService>()));
    ErrorReporting::RecordUserId(Find<IUserService>()->GetUserId());
}

void VGServices::Init(std::function<void()> whenReady) {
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

IAssetBundleService* VGServices::GetAssetBundleService() {
    return Find<IAssetBundleService>();
}
IPersistencyService* VGServices::GetDB() {
    return Find<IPersistencyService>();
}
ITimerService* VGServices::GetTimerService() {
    return Find<ITimerService>();
}

} // namespace game
