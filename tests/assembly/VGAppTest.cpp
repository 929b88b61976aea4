/*
 * Boots the app's services and checks in which order they start and what each stage waits for. The
 * order is read from the log of the service locator, which has to be set to its most talkative
 * level first. Services that stay silent in Start stand in for slow ones: the tests then give
 * their signals by hand and look at what started after each.
 */
#include "assembly/VGApp.h"
#include "analytics/IAnalyticsService.h"
#include "framework/services/Context.h"
#include "framework/services/EventDispatcher.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGException.h"
#include "tests/GameTest.h"

namespace game {
namespace {

// Doesn't signal on Start, so the boot stays in its first tier until a test calls the signals
// itself.
struct SilentCoreCompliance : OMBVCoreComplianceService {
    void Start() override {}
};
struct SilentCompliance : ComplianceService {
    using ComplianceService::ComplianceService;
    void Start() override {}
};

class StartUp : public GameTest {
protected:
    StartUp() {
        // Has to come before Init, since Started() finds the services by their lines in this log.
        Logger::Factory::Create<ServiceLocator>().SetLevel(LogLevel::All);
        ContextBuilder::Create().BeginContext("AnalyticsService").EndContext().BeginContext("ctx/abservice");
        VGApp::OnInitCompleted += [this] { ++completions; };
        config.VGAppId = "halcyraa";
    }

    // The services in the order in which they started, without their interfaces' "I".
    std::string Started() const {
        std::string names;
        std::istringstream lines(LogText());
        for (std::string line; std::getline(lines, line);)
            if (const auto end = line.find("' is started!"); end != line.npos)
                names += line.substr(line.rfind('.', end) + 1, end - line.rfind('.', end) - 1) + " ";
        return names;
    }

    VGAppConfig config;
    int completions = 0;
};

// These start before any signal.
constexpr char k_tier1[] = "IPersistencyService IUserService IOMBVPersonalDataAccessService "
                           "IOMBVCoreComplianceService ";
// These follow the core compliance service's signal, in this order.
constexpr char k_tiers2And3[] = "IAnalyticsService EngineComplianceListenerService IOMBVAttributionService "
                                "IInstrumentsService IComplianceService ITaskSchedulerService ";

TEST_F(StartUp, BootsTheTiersInOrderWhenTheServicesSignalWhileTheyBoot) {
    VGApp::Init(config);
    EXPECT_EQ(Started(), std::string(k_tier1) + k_tiers2And3 + "IABTestService ");
    EXPECT_TRUE(VGApp::Initialized());
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(VGApp::AppId(), "halcyraa");
    EXPECT_EQ(VGApp::RunMode(), Mode::Production);
    EXPECT_TRUE(VGApp::IsFirstInstallSession());

    VGApp::Init(config); // once is enough
    EXPECT_EQ(completions, 1);
}

TEST_F(StartUp, WaitsForEachSignalAndCompletesOnce) {
    std::shared_ptr<SilentCoreCompliance> core;
    std::shared_ptr<SilentCompliance> legal;
    // The factories also keep the service in a local pointer, through which the test signals
    // later.
    config.MakeCoreComplianceService = [&] { return core = std::make_shared<SilentCoreCompliance>(); };
    config.MakeComplianceService = [&](auto onDelete) {
        return legal = std::make_shared<SilentCompliance>(onDelete);
    };
    VGApp::Init(config);
    Run(10);
    EXPECT_EQ(Started(), k_tier1);
    // Until the core service has signalled, the time of installation is unknown and reads as -1.
    EXPECT_EQ(VGApp::GetFirstInstallTimestamp(), -1);

    core->OnServiceInitialized();
    EXPECT_EQ(Started(), std::string(k_tier1) + k_tiers2And3);
    EXPECT_FALSE(VGApp::Initialized());

    // The last service starts after both the boot checks and the answer about tracking. Here the
    // player's answer is a no, and the boot completes all the same.
    legal->OnBootChecksCompleted({});
    core->OnAppleAppTrackingTransparencyConsentChanged(AppTrackingAuthorizationStatus::Denied);
    EXPECT_EQ(Started(), std::string(k_tier1) + k_tiers2And3 + "IABTestService ");
    EXPECT_EQ(completions, 1);
}

TEST_F(StartUp, NeedsAnAppId) {
    config.VGAppId = "";
    EXPECT_THROW(VGApp::Init(config), VGException);
    // After the failed Init, asking for the id throws too and doesn't return an empty string.
    EXPECT_THROW(VGApp::AppId(), VGException);
}

} // namespace
} // namespace game
