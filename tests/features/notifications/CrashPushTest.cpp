#include "features/notifications/CrashPushSdkService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/crash/LocalCrashReporter.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class CrashPushTest : public GameTest {
protected:
    static std::string StartWith(const char* status) {
        struct Reporter : platform::LocalCrashReporter {
            std::string status;
            void CheckDependencies(std::function<void(const std::string&)> answer) override {
                answer(status);
            }
        };
        auto reporter = std::make_unique<Reporter>();
        reporter->status = status;
        platform::CrashReporter::Use(std::move(reporter));
        const auto service = std::make_shared<CrashPushSdkService>();
        std::string heard;
        service->OnInitializationSucceed += [&](platform::CrashReporter& app) {
            heard = &app == service->SdkApp() ? "started" : "another one";
        };
        service->OnInitializationError +=
            [&](const CrashPushSdkInitializationError& error) { heard = error.DependencyStatus; };
        ServiceLocator::Instance().LoadServices(ServiceMap().Add<ICrashPushSdkService>(service));
        return heard + (service->SdkApp() ? "" : ", no app");
    }
};

TEST_F(CrashPushTest, TellsWhetherTheKitStarted) {
    EXPECT_EQ(StartWith("available"), "started");
}
TEST_F(CrashPushTest, TellsWhatIsMissing) {
    EXPECT_EQ(StartWith("missing"), "missing, no app");
}

} // namespace
} // namespace game
