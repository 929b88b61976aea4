/*
 * Brings up the crash reporter once its dependencies are there and then ties its collecting to the
 * player's consent. Start of the first service waits for the dependency check, publishes the
 * reporter and loads the listener service, which follows each consent change until it is
 * destroyed.
 */
#include "features/notifications/CrashPushSdkService.h"

#include "config/HalcyraAppConfig.h"
#include "framework/services/ServiceLocator.h"
#include "platform/crash/CrashReporter.h"

namespace game {

void CrashPushSdkService::Start() {
    platform::CrashReporter& reporter = platform::CrashReporter::Instance();
    reporter.CheckDependencies([this, isAlive = m_isAlive, &reporter](const std::string& status) {
        // The answer may come after the service has gone. The flag is captured by value, so it can
        // be read before anything of this is touched.
        if (!*isAlive) return;
        if (status != "available") {
            Log().Fatal("Could not resolve all dependencies of the push and crash report kit: {0}", status);
            return OnInitializationError({status});
        }
        // Set before the event fires, so that its handlers already get the reporter from SdkApp.
        m_app = &reporter;
        OnInitializationSucceed(reporter);
        ServiceLocator& services = ServiceLocator::Instance();
        // Keeps a repeated start from loading a second listener.
        if (!services.HasService<CrashPushSdkComplianceListenerService>())
            services.LoadServices(ServiceMap().Add<CrashPushSdkComplianceListenerService>(
                std::make_shared<CrashPushSdkComplianceListenerService>()));
    });
}

void CrashPushSdkComplianceListenerService::Start() {
    m_compliance->OnAppleAppTrackingTransparencyConsentChanged +=
        {this, &CrashPushSdkComplianceListenerService::OnConsentChanged};
    // The event tells of changes alone, so the present state is applied once here.
    Follow();
}
void CrashPushSdkComplianceListenerService::Destroy() {
    m_compliance->OnAppleAppTrackingTransparencyConsentChanged -=
        {this, &CrashPushSdkComplianceListenerService::OnConsentChanged};
}
// Collecting needs the setting switched on and a consent that is neither denied nor restricted.
void CrashPushSdkComplianceListenerService::Follow() const {
    platform::CrashReporter::Instance().SetCollectionEnabled(
        HalcyraAppConfig::Settings.CrashlyticsConfig.EnableCollection &&
        !m_compliance->IsAppleAppTrackingTransparencyConsentDeniedOrRestricted());
}

} // namespace game
