/*
 * Checks how the game asks for consent to tracking: its own explanation comes first, and the
 * platform's question follows if the player allows it. A switch in the service's context data
 * turns the asking off, and start-up stops waiting for an id that doesn't come. The scripted
 * permission is put in place before StartUp and writes its answer into a variable of the test, so
 * the test can tell whether the system was asked.
 */
#include "features/compliance/IOMBVCoreComplianceService.h"
#include "features/compliance/OMBVPersonalDataAccessService.h"
#include "features/compliance/TrackingConsent.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "tests/Restart.h"

namespace game {
namespace {

using platform::TrackingStatus;

// A system that asks the player, as this one doesn't.
struct ScriptedPermission : platform::TrackingPermission {
    // Held by reference, because the permission itself is handed over to Use; the test's variable
    // has to live as long as the permission may be used.
    explicit ScriptedPermission(TrackingStatus& itsStatus) : status(itsStatus) {}
    bool IsSupported() const override { return true; }
    TrackingStatus Status() const override { return status; }
    void Request(std::function<void(TrackingStatus)> answered) override {
        // Stores the refusal before it answers, and answers at once, so whoever is called sees the
        // same value from Status.
        answered(status = TrackingStatus::Denied);
    }
    void OpenSettings() override {}
    TrackingStatus& status;
};

using TrackingTest = RestartTest;

TEST_F(TrackingTest, ExplainsBeforeTheSystemAsks) {
    TrackingStatus status = TrackingStatus::NotDetermined;
    platform::TrackingPermission::Use(std::make_unique<ScriptedPermission>(status));
    StartUp("Level_Home");
    Run(2);
    auto& compliance = ServiceLocator::Instance().GetService<IOMBVCoreComplianceService>();
    std::string heard;
    compliance.OnAppleAppTrackingTransparencyConsentChanged +=
        [&](TrackingStatus now) { heard += engine::EnumName(now) + " "; };
    bool goesOn = false;
    const auto ask = [&] {
        goesOn = false;
        TrackingConsent::Ask(TrackingConsent::Occasion::Cloud).Then([&] { goesOn = true; }).Forget();
        Run(0.5f);
    };
    // Nobody has decided yet, so the promise must stay open until the explanation is closed or
    // accepted.
    ask();
    EXPECT_FALSE(goesOn);
    Press("Compliance_Tracking/Frame/ClosePlace"); // not now
    EXPECT_TRUE(goesOn);
    // Putting it off leaves the system unasked, which is why the next ask can show the explanation
    // again.
    EXPECT_EQ(status, TrackingStatus::NotDetermined);
    ask();
    Press("Compliance_Tracking/Frame/Buttons/Allow");
    EXPECT_TRUE(goesOn);
    EXPECT_EQ(heard, "NotDetermined Denied ");
    ask(); // who refused isn't asked again
    EXPECT_TRUE(goesOn);
}

TEST_F(TrackingTest, ADeploymentMayAskNobody) {
    // The system says no here, so the expectations below can only hold because of the switch.
    TrackingStatus status = TrackingStatus::Denied;
    platform::TrackingPermission::Use(std::make_unique<ScriptedPermission>(status));
    ContextBuilder::Create()
        .BeginContext("OMBVCoreComplianceService")
        .PutData("disable-compliance-appleatt", true);
    StartUp("Level_Home");
    Run(2);
    const auto& compliance = ServiceLocator::Instance().GetService<IOMBVCoreComplianceService>();
    EXPECT_TRUE(compliance.IsAppleAppTrackingTransparencyConsentAuthorized());
    EXPECT_FALSE(compliance.IsAppleAppTrackingTransparencyConsentDeniedOrRestricted());
}

TEST_F(TrackingTest, StartUpWaitsTenSecondsForAnId) {
    const auto ids = std::make_shared<OMBVPersonalDataAccessService>();
    // The third part is a promise that nobody fulfils, so Ready can settle only through the time
    // limit.
    ids->AddDataAccessProvider(
        {"slow", [] { return std::string("id"); }, [] { return engine::Promise<>(); }});
    ServiceLocator::Instance().LoadServices(ServiceMap().Add<IOMBVPersonalDataAccessService>(ids));
    EXPECT_FALSE(ids->Ready().IsSettled());
    Run(10.1f);
    EXPECT_TRUE(ids->Ready().IsSettled());
    EXPECT_EQ(ids->GetData("slow"), "id");
    EXPECT_EQ(DataAccessLinks::PlatformAdvertisingId(), "");
    EXPECT_EQ(DataAccessLinks::PlatformVendorId(), DataAccessLinks::PlatformVendorId());
}

} // namespace
} // namespace game
