/*
 * Starts the crash reporting service with a made-up reporter and a made-up consent, and checks
 * what it announces and whether it collects. StartWith puts both in place, loads the service and
 * returns what was heard as text. The consent and the collecting flag belong to the fixture, so a
 * test can change the one and watch the other after the start.
 */
#include "features/notifications/CrashPushSdkService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/crash/LocalCrashReporter.h"
#include "tests/GameTest.h"

namespace game {
namespace {

// Everything follows from one flag, so authorized and denied are always opposites.
struct Consent : AbstractService, IOMBVCoreComplianceService {
    bool isDenied = false;
    bool IsAppleAppTrackingSupportedOnCurrentDevice() const override { return true; }
    bool IsAppleAppTrackingTransparencyConsentAuthorized() const override { return !isDenied; }
    bool IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() const override { return isDenied; }
    AppTrackingAuthorizationStatus AppleAppTrackingTransparencyUserConsentStatus() const override {
        return {};
    }
    bool IsAppleAppTrackingTransparencyOnBoardingDisplayedOnAppStartBefore() const override { return true; }
    engine::Promise<> RequestUserConsentForAppleAppTrackingTransparency(Onboarding) override { return {}; }
};

class CrashPushTest : public GameTest {
protected:
    std::string StartWith(const char* status) {
        struct Reporter : platform::LocalCrashReporter {
            Reporter(const char* status, bool& isCollecting) : status(status), isCollecting(isCollecting) {}
            void CheckDependencies(std::function<void(const std::string&)> answer) override {
                answer(status);
            }
            void SetCollectionEnabled(bool enabled) override { isCollecting = enabled; }
            std::string status;
            // Refers to the fixture's flag, because the reporter itself is handed over to
            // CrashReporter::Use.
            bool& isCollecting;
        };
        platform::CrashReporter::Use(std::make_unique<Reporter>(status, isCollecting));
        const auto service = std::make_shared<CrashPushSdkService>();
        std::string heard;
        service->OnInitializationSucceed += [&](platform::CrashReporter& app) {
            heard = &app == service->SdkApp() ? "started" : "another one";
        };
        service->OnInitializationError +=
            [&](const CrashPushSdkInitializationError& error) { heard = error.DependencyStatus; };
        // Consent is loaded first, so it can be found when the crash service starts.
        ServiceLocator::Instance().LoadServices(ServiceMap().Add<IOMBVCoreComplianceService>(consent));
        ServiceLocator::Instance().LoadServices(ServiceMap().Add<ICrashPushSdkService>(service));
        // Read without running the game in between, which works because the reporter answers
        // within the call. A status of "missing" gives "missing, no app".
        return heard + (service->SdkApp() ? "" : ", no app");
    }

    const std::shared_ptr<Consent> consent = std::make_shared<Consent>();
    bool isCollecting = false;
};

TEST_F(CrashPushTest, ReportsAsLongAsThePlayerMayBeTracked) {
    EXPECT_EQ(StartWith("available"), "started");
    EXPECT_TRUE(isCollecting);
    consent->isDenied = true;
    // Changing the flag tells nobody, so the event has to be raised by hand.
    consent->OnAppleAppTrackingTransparencyConsentChanged({});
    EXPECT_FALSE(isCollecting);
}
TEST_F(CrashPushTest, TellsWhatIsMissing) {
    EXPECT_EQ(StartWith("missing"), "missing, no app");
}

} // namespace
} // namespace game
