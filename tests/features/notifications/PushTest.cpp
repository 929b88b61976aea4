#include "features/notifications/VGNotifications.h"
#include "features/notifications/push/IPushNotificationService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/server/LocalServer.h"
#include "tests/ServedGame.h"

#include <algorithm>

namespace game {
namespace {

// Who allows reminders gets each message of the makers once; from the next start on the parent company knows,
// too, how to reach him.
TEST_F(ServedGameTest, AMessageComesOnceToWhoAllowsReminders) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1); // a desktop that never answers
    Serve("push", [](engine::Json& file) { file["hello"] = {{"title", "Halcyra!"}, {"body", "Hello"}}; });
    std::string heard;
    const auto open = [&] {
        OpenCamp();
        ServiceLocator::Instance().GetService<IPushNotificationService>().OnNotificationReceived +=
            [&](const NotificationPayload& message) { heard += message.body; };
    };
    const auto called = [](const std::string& start) {
        return std::ranges::any_of(platform::LocalServer::Calls(),
                                   [&](const std::string& call) { return call.starts_with(start); });
    };
    PlayEarlier([&] {
        open();
        EXPECT_FALSE(called("POST /push"));
        VGNotifications::SetLocalNotifications(true);
        EXPECT_TRUE(Comes([&] { return heard == "Hello"; })) << heard;
        EXPECT_FALSE(called("PUT /messaging"));
    });
    open();
    EXPECT_TRUE(Comes([&] { return called("PUT /messaging") && called("GET /push/next"); }));
    Run(0.5f);
    EXPECT_EQ(heard, "");
}

} // namespace
} // namespace game
