/*
 * Fills named contexts with the values that configure the services, in one chain of calls before
 * those services start. Contexts and keys are plain text, so a name changed here has to change
 * wherever it is read. Most values are fixed; those for asset bundles come from the settings of
 * the game, and the ads add their own at the end.
 */
#include "assembly/ContextInitializer.h"

#include "analytics/AppsFlyerEvents.h"
#include "assets/AssetBundleUtility.h"
#include "config/HCConsts.h"
#include "config/HalcyraAppConfig.h"
#include "config/IABTest.h"
#include "features/ads/service/AdsContext.h"
#include "framework/services/Context.h"
#include "platform/Deployment.h"

namespace game {

void ContextInitializer::Initialize() {
    // Read once, at this call: what the settings hold now decides about bundles for the whole run.
    const HalcyraAppConfig::GameSettingsExperiment& settings = HalcyraAppConfig::Settings;
    const HalcyraAppConfig::AssetBundlesConfig& bundles = settings.AssetBundlesConfig;
    // The casts fix the type that a value is put in with: a limit of 86400 seconds, one day, goes
    // in as a 64-bit number, the numbers for downloads as 32-bit ones.
    ContextBuilder::Create()
        .BeginContext("AnalyticsService")
        .PutData("ApplicationId", "halcyraa")
        .PutData("AppsFlyerDevKey", platform::DeploymentSetting("ATTRIBUTION_KEY", "local"))
        .PutData("AppsFlyerCustomEventTokenMap", AppsFlyerEvents::AllNames())
        .EndContext()
        .BeginContext("ctx/abservice")
        .PutData("abservicetimeoutvalue", 10.0f)
        .PutData("testimplementationpolicy", std::int32_t(TestImplPolicy::Weak))
        .PutData("registertestcalltimelimit", std::int64_t(0)) // who found no server may ask again at once
        .EndContext()
        .BeginContext("ctx/kestrinservice")
        .PutData("userreporttimelimits_seconds", std::int64_t(86400))
        .EndContext()
        .BeginContext("GDPRClientService")
        .PutData("GDPRSkipConsentApproval", false)
        .PutData("CCPASkipConsentApproval", false)
        .EndContext()
        .BeginContext("OMBVCoreComplianceService")
        .PutData("disable-compliance-appleatt", false)
        .EndContext()
        .BeginContext(HCConsts::SETTINGS__CONTEXT_KEY)
        .PutData(HCConsts::SETTINGS__KEY__REWARDED_VIDEO_ENABLED, true, true)
        .EndContext()
        .BeginContext(AssetBundleUtility::k_context)
        .PutData("downloadEnabledByProject",
                 settings.AssetBundleEnabled || HalcyraAppConfig::IN_BUNDLE_TEST())
        .PutData("useBundleQueue", bundles.UseBundleQueue)
        .PutData("maxConcurrentDownloads", std::int32_t(bundles.MaxConcurrentQueueDownloads))
        .PutData("maxBundleRetries", std::int32_t(bundles.MaxBundleRetries));
    AdsContext::Fill();
}

} // namespace game
