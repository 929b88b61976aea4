/*
 * Tests push messages against the local server: which calls the game makes, which messages reach
 * the player, and how triggers, tags and the external user id behave. Nothing is fetched until
 * local notifications are allowed, so prepared answers and listeners are put in place before
 * SetLocalNotifications. Since answers come later, Comes waits for something to happen, while a
 * short Run gives something unwanted the time to show itself. PlayEarlier holds what happens in a
 * session before the one under test.
 */
#include "engine/base/Time.h"
#include "engine/store/SqliteConnection.h"
#include "features/notifications/VGNotifications.h"
#include "features/notifications/push/IPushNotificationService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/server/LocalServer.h"
#include "tests/ServedGame.h"

#include <algorithm>

namespace game {
namespace {

// Compares only the beginning, so "POST /push" also covers "POST /push/device".
bool WasCalled(const std::string& start) {
    return std::ranges::any_of(platform::LocalServer::Calls(),
                               [&](const std::string& call) { return call.starts_with(start); });
}

// Who allows reminders gets each message of the makers once; from the next start on the parent company knows,
// too, how to reach him.
TEST_F(ServedGameTest, AMessageComesOnceToWhoAllowsReminders) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1); // a desktop that never answers
    Serve("push", [](engine::Json& file) { file["hello"] = {{"title", "Halcyra!"}, {"body", "Hello"}}; });
    std::string heard;
    // Each start needs its own listener, as the service is looked up anew after OpenCamp.
    const auto open = [&] {
        OpenCamp();
        ServiceLocator::Instance().GetService<IPushNotificationService>().OnNotificationReceived +=
            [&](const NotificationPayload& message) { heard += message.body; };
    };
    PlayEarlier([&] {
        open();
        EXPECT_FALSE(WasCalled("POST /push"));
        VGNotifications::SetLocalNotifications(true);
        EXPECT_TRUE(Comes([&] { return heard == "Hello"; })) << heard;
        EXPECT_FALSE(WasCalled("PUT /messaging"));
    });
    open();
    EXPECT_TRUE(Comes([&] { return WasCalled("PUT /messaging") && WasCalled("GET /push/next"); }));
    Run(0.5f);
    // The earlier session added "Hello" to its text, yet this expects an empty one. So it relies
    // on PlayEarlier leaving the variables out here untouched, and anything heard now would be the
    // message coming twice.
    EXPECT_EQ(heard, "");
}

// A server in trouble, or a network that wants a sign-in first, may answer in good JSON.
TEST_F(ServedGameTest, OnlyTheProviderNamesTheDeviceAndSendsMessages) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    const std::string other = R"({"message": "Sign in first"})";
    bool hasCome = false;
    const auto open = [&]() -> IPushNotificationService& {
        OpenCamp();
        auto& push = ServiceLocator::Instance().GetService<IPushNotificationService>();
        push.OnNotificationReceived += [&](const NotificationPayload&) { hasCome = true; };
        return push;
    };
    PlayEarlier([&] {
        const IPushNotificationService& push = open();
        // Well-formed JSON with a "message" but no notificationID must not be taken for a push
        // message.
        platform::LocalServer::Next("/push/next", {.says = engine::HttpReply{.body = other}});
        VGNotifications::SetLocalNotifications(true);
        EXPECT_TRUE(Comes([] { return WasCalled("GET /push/next"); }));
        Run(0.5f);
        EXPECT_FALSE(hasCome);
        EXPECT_TRUE(push.GetToken());
    });
    // The body is valid JSON here too, but the status is 503. The token must outlast such an
    // answer.
    platform::LocalServer::Next("/push/device", {.says = engine::HttpReply{.status = 503, .body = other}});
    const IPushNotificationService& push = open();
    EXPECT_TRUE(Comes([] { return WasCalled("POST /push/device"); }));
    Run(0.5f);
    EXPECT_TRUE(push.GetToken());
    // Moves the clock on by five minutes, so the next attempt comes due without waiting for it.
    engine::Time::Advance(300);
    EXPECT_TRUE(Comes([] { return WasCalled("GET /push/next"); })) << "it is asked again";
}

TEST_F(ServedGameTest, AnAnswerThatIsRepeatedIsOneMessage) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    OpenCamp();
    int heard = 0;
    ServiceLocator::Instance().GetService<IPushNotificationService>().OnNotificationReceived +=
        [&](const NotificationPayload&) { ++heard; };
    const engine::HttpReply hello{.body = R"({"notificationID": "hello", "title": "Halcyra!"})"};
    platform::LocalServer::Next("/push/next", {.says = hello, .times = 5});
    VGNotifications::SetLocalNotifications(true);
    // More than one call proves that the same answer was really given again. With a single call,
    // hearing one message would prove nothing.
    EXPECT_TRUE(
        Comes([] { return std::ranges::count(platform::LocalServer::Calls(), "GET /push/next") > 1; }));
    Run(0.5f);
    EXPECT_EQ(heard, 1);
}

TEST_F(ServedGameTest, AMessageInsideTheGameWaitsForItsTrigger) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    Serve("push", [](engine::Json& file) {
        // This one has a trigger and must wait for place to be shop. The other has none and
        // arrives at once, which shows below that the messages have been fetched.
        file["inside"] = {
            {"title", "For you"}, {"body", "Look!"}, {"trigger", "place"}, {"triggerValue", "shop"}};
        file["outside"] = {{"title", "Halcyra!"}, {"body", "Hello"}};
    });
    OpenCamp();
    auto& push = ServiceLocator::Instance().GetService<IPushNotificationService>();
    bool hasCome = false, isClicked = false;
    push.OnNotificationReceived += [&](const NotificationPayload&) { hasCome = true; };
    push.OnInAppMessageClicked +=
        [&](const InAppMessageClickInfo& click) { isClicked = click.ClickName == "inside"; };
    VGNotifications::SetLocalNotifications(true);
    ASSERT_TRUE(Comes([&] { return hasCome; }));
    // A wrong value first, then the right one during a pause: neither may open the dialog.
    push.AddTrigger("place", "camp");
    push.PauseInAppMessages(true);
    push.AddTrigger("place", "shop");
    Run(1);
    EXPECT_FALSE(IsSeen("ModalDialogGeneric1Button"));
    // The trigger isn't set again, so the one added during the pause must have been remembered.
    push.PauseInAppMessages(false);
    Run(1);
    EXPECT_EQ(TextOf("Header"), "For you");
    Press("BT_ConfirmButtonPressed");
    Run(1);
    EXPECT_TRUE(isClicked);

    std::string tags;
    // Asks for the tags repeatedly until they match, but never while an answer is still due:
    // isAsked is set with the question and cleared by the answer. The text keeps a space after
    // each tag, hence the one at the end of "league=gold ".
    const auto tagsBecome = [&](const std::string& wanted) {
        bool isAsked = false;
        return Comes([&] {
            if (!std::exchange(isAsked, true))
                push.GetTags([&](const IPushNotificationService::Tags& known) {
                    isAsked = false;
                    tags.clear();
                    for (const auto& [name, value] : known) tags += name + "=" + value + " ";
                });
            return tags == wanted;
        });
    };
    push.SendTags({{"league", "gold"}, {"team", "red"}});
    Run(0.5f);
    EXPECT_TRUE(tagsBecome("league=gold team=red ")) << tags;
    push.DeleteTags({"team"});
    Run(0.5f);
    EXPECT_TRUE(tagsBecome("league=gold ")) << tags;

    // Looks into the server's own database, with a new connection each time, to see what really
    // arrived there. The query reads one column, so the number of cells is the number of rows.
    const auto knownNames = [&] {
        return engine::SqliteConnection((DataFolder() / "server.db").string())
            .Read("SELECT value FROM ids WHERE value = 'Zazo'")
            .cells.size();
    };
    push.SetExternalUserId("Zazo", {}, {});
    EXPECT_TRUE(Comes([&] { return knownNames() == 1; }));
    push.RemoveExternalUserId({});
    EXPECT_TRUE(Comes([&] { return knownNames() == 0; }));
}

} // namespace
} // namespace game
