#include "assembly/Services.h"

#include "analytics/LoadFunnel.h"
#include "analytics/StartEvents.h"
#include "analytics/VGAnalyticsHelper.h"
#include "assembly/ContextInitializer.h"
#include "assembly/PlayerData.h"
#include "assembly/VGApp.h"
#include "assets/AssetBundleLogger.h"
#include "assets/AssetBundleService.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGABTestUtils.h"
#include "config/VGExperimentState.h"
#include "config/devices/TierBasedTuning.h"
#include "config/experiments/KVDService.h"
#include "config/experiments/VGExperimentService.h"
#include "data/time/TimerService.h"
#include "engine/base/Log.h"
#include "features/ads/VGAds.h"
#include "features/cloud_save/VGCloudSaveSceneBehaviour.h"
#include "features/compliance/IComplianceService.h"
#include "features/compliance/OFACIntegrationService.h"
#include "features/crm/CRMAttributeManagementService.h"
#include "features/crm/CRMService.h"
#include "features/crm/CRMUserSegmentationService.h"
#include "features/notifications/VGNotifications.h"
#include "features/notifications/push/MessagingService.h"
#include "features/notifications/push/PushNotificationService.h"
#include "features/social/SocialServices.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "features/social/moderation/KestrinService.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/GameStatsService.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"

namespace game {

static void TellOfNewBundle(const std::string& name) {
    const AssetMapBundle* bundle = AssetMap::TryGetBundleInfo(name);
    if (bundle)
        VGAnalyticsHelper::SendEvent("asset_bundle_load", {{"crc", std::to_string(bundle->crc)},
                                                           {"name", name},
                                                           {"version", std::to_string(bundle->version)}});
}

static void StartGameServices() {
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::core_services_init);
    VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::core_services_init);
    BugSnagAdapter::AssignUserId();
    ServiceLocator& services = ServiceLocator::Instance();
    AssetBundleLoggerWrapper::Instance().SetLogger(std::make_unique<AssetBundleLogger>());
    const auto bundles = std::make_shared<AssetBundleService>();
    bundles->SetSuccessfulPostBundleDownloadCallback(&TellOfNewBundle);
    services.LoadServices(
        ServiceMap()
            .Add<IAssetBundleService>(bundles)
            .Add<ITimerService>(std::make_shared<TimerService>())
            .Add<IGameStatsService>(std::make_shared<GameStatsService>())
            .Add<IOFACIntegrationService>(std::make_shared<OFACIntegrationService>())
            .Add<IKVDService>(std::make_shared<KVDService>())
            .Add<ICRMService>(std::make_shared<CRMService>())
            .Add<ICRMUserSegmentationService>(std::make_shared<CRMUserSegmentationService>())
            .Add<ICRMAttributeManagementService>(std::make_shared<CRMAttributeManagementService>())
            .Add<VGExperimentService>(std::make_shared<VGExperimentService>())
            .Add<IPushNotificationService>(std::make_shared<PushNotificationService>())
            .Add<IMessagingService>(std::make_shared<MessagingService>())
            .Add<IKestrinService>(std::make_shared<KestrinService>()));
    KestrinReportManager::Init();
    SocialServices::Start();
    VGCloudSaveSceneBehaviour::Listen();
    if (HalcyraAppConfig::Settings.AdSDKInitOption == 0) VGAds::Init();
}

static void LogUserSegments() {
    std::string segments;
    for (const std::string& segment :
         ServiceLocator::Instance().GetService<ICRMUserSegmentationService>().GetUserSegments())
        segments += segment + " ";
    engine::Log::Info("---------------->> FetchUserSegments.SUCCESS!!");
    engine::Log::Info("---------------->> Segments: " + segments);
}

// What they do at each start. The game goes on without it.
static void UseGameServices() {
    ServiceLocator& services = ServiceLocator::Instance();
    VGABTestUtils::ReadPersistedABTestConfigToContext();
    HalcyraAppConfig::ReportAppInitExceptionIfExists();
    HalcyraAppConfig::Subscribe();
    services.GetService<IKVDService>().GetKVD().Then([](const std::string& id) {
        ErrorReporting::SetKvd(id);
        ServiceLocator::Instance()
            .GetService<IComplianceService>()
            .SetKvdAndSyncConsentIfNecessary(id)
            .Forget();
    });
    services.GetService<ICRMUserSegmentationService>().FetchUserSegments(
        &LogUserSegments, [] { engine::Log::Info("---------------->> FetchUserSegments.ERROR!!"); });
    TierBasedTuning::TellAboutDevice();
    const std::string userId = services.GetService<IUserService>().GetUserId();
    ErrorReporting::RecordUserId(userId);
    if (services.GetService<IPushNotificationService>().HasPermission()) {
        services.GetService<IPushNotificationService>().SetExternalUserId(userId, {}, {});
        services.GetService<IMessagingService>().SavePushNotificationContact();
    }
    VGAnalyticsHelper::SendStartupLanguageEvent();
    VGNotifications::OnReturn();
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::additional_services_init);
    VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::additional_services_init);
}

static void UseTest(const ABTestEventArgs& joined) {
    const ABTestInstanceData& test = joined.InstanceData;
    VGABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess(test.variantData, test.testSlug);
    VGExperimentState::SetData(test.variantData, ExperimentSource::VELL_AB);
}
static void ForgetTest() {
    VGABTestUtils::DeleteAllABTestData();
    VGExperimentState::ClearData(ExperimentSource::VELL_AB);
}

void StartServices(std::function<void()> whenReady) {
    VGApp::OnInitCompleted += [whenReady = std::move(whenReady)] {
        StartGameServices();
        try {
            UseGameServices();
        } catch (const std::exception& error) { // a disk that can't be written, for one
            ErrorReporting::RecordException(error);
        }
        whenReady();
    };
    ContextInitializer::Initialize();
    VGAppConfig config;
    config.VGAppId = "halcyraa";
    config.ForceCultureThreadInfo = "invariant";
    config.OnDeleteDataFromDeviceCallback = &PlayerData::DeleteFromDevice;
    config.OnABTestRegisterSuccessCallback = &UseTest;
    config.OnABTestRegisterFailCallback = [](const ABTestErrorArgs&) { ForgetTest(); };
    config.OnABTestExitTestCallback = [](const ABTestEventArgs&) { ForgetTest(); };
    VGApp::Init(config);
}

} // namespace game
