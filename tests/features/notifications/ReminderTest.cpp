/*
 * Checks how the game plans reminders when it pauses and how a separate process shows them. The
 * first tests drive Moments::Run and read the plan back from reminders.json, which pausing fills
 * and resuming empties. The later ones write that file themselves, fork a process that runs
 * WaitAndShow and answer its D-Bus calls through FakeDesktop. Order matters there: the desktop
 * comes first, because the child finds the bus through an inherited environment variable, and the
 * file must be written before the child starts to read it.
 */
#include "data/currencies/Currencies.h"
#include "data/time/TimeStamp.h"
#include "engine/base/Clock.h"
#include "engine/json/Json.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Files.h"
#include "features/cloud_isle/CloudIsleManager.h"
#include "features/notifications/VGNotificationPermission.h"
#include "features/notifications/VGNotifications.h"
#include "game/Game.h"
#include "game/Moments.h"
#include "platform/reminders/Reminders.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

#include <dbus/dbus.h>

#include <fcntl.h>

using namespace game;
using platform::Reminders::Reminder;

namespace {

struct ReminderTest : RestartTest {
    // Turns the plan into "key@seconds " entries, counted from the engine's clock, in the order of
    // the file: a reminder "day1" due in a day becomes "day1@86400 ". A missing file and an empty
    // array both give "", so tests can't tell the two apart.
    static std::string Plan() {
        const auto text = engine::Files::ReadIfThere(engine::Files::DataFolder() / "reminders.json");
        std::string plan;
        for (const auto& one : text ? engine::ParseJson(*text) : engine::Json::array())
            plan += one["key"].get<std::string>() + "@" +
                    std::to_string(one["time"].get<std::int64_t>() - engine::Clock::UnixSeconds()) + " ";
        return plan;
    }
};

// Times come back sorted and at least 300 apart. The first 0 stays, the second moves to 300, and
// 120 has to go behind it to 600; 5000 is far enough away to keep its time.
TEST_F(ReminderTest, KeepTheirDistance) {
    const auto at = [](int time) {
        return VGNotifications::NotificationData{eVGNotificationCategory::Chalice, "", "", time};
    };
    std::string times;
    for (const auto& one : VGNotifications::Spread({at(120), at(0), at(0), at(5000)}))
        times += std::to_string(one.FinalFireTime()) + " ";
    EXPECT_EQ(times, "0 300 600 5000 ");
}

TEST_F(ReminderTest, ArePlannedWhenTheGameGoesButNotBeforeThePlayerSaidYes) {
    StartUp("Level_Home");
    Run(1);
    PopupManager::CloseAll();
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 1, true);
    Run(1);
    Moments::Run(MomentID::Paused);
    // Nothing may be planned yet, as the player hasn't been asked.
    EXPECT_EQ(Plan(), "");

    using enum VGNotificationPermission::TriggerType;
    EXPECT_TRUE(VGNotificationPermission::TryAskForPermission(NoChalices));
    Run(0.5f);
    // Answers no. The next request has another trigger and must still be refused, since the answer
    // is kept for all of them together.
    Press("BT_RedButtonPressed");
    Run(0.5f);
    Picture("reminder_answer.png");
    EXPECT_FALSE(VGNotificationPermission::TryAskForPermission(AllDragonsAsleep)) << "a no counts for all";

    // Switches the reminders on in spite of the earlier no; from here on the same pause must
    // produce a plan.
    VGNotifications::SetLocalNotifications(true);
    Moments::Run(MomentID::Paused);
    EXPECT_NE(Plan().find("full@"), std::string::npos);
    // 86400 seconds are one day. The search text runs on into "day7@", so it also checks that day7
    // follows directly, while its time stays open.
    EXPECT_NE(Plan().find("day1@86400 day7@"), std::string::npos) << Plan();
    Moments::Run(MomentID::Resumed);
    EXPECT_EQ(Plan(), "");
}

TEST_F(ReminderTest, TellWhenTheCampIsReadyForThePlayer) {
    KnowAnswers(DataFolder(), {"hc_cloud_isle"});
    // The game runs in another level, so what is planned for the camp has to come from the save
    // written below and not from a loaded board.
    StartUp("Level_Start_1");
    Run(1);
    SaveData_DrawnObject home{.m_prefabName = "MonsterHouse_1"}; // in which a dragon sleeps for two minutes
    home.m_monsterHomeComponent = SaveData_MonsterHome{
        .m_sleeperGuids = {1, 2, 3}, .m_sleepTimeAppointment = TimeStamp(100).GetSaveDataObject()};
    SaveData_Level camp;
    camp.m_drawnObjectsData = {home};
    VGSaveLoad::SaveLevelData(camp, "Level_Home");
    CloudIsleManager::Saved.BeaconUnlocked = true;
    VGNotifications::SetLocalNotifications(true);
    Moments::Run(MomentID::Paused);
    // Three dragons sleep one after the other: the first wakes at 100, the others need 120 each,
    // so the last is awake at 100 + 120 + 120 = 340.
    EXPECT_NE(Plan().find("awake@340 "), std::string::npos) << Plan();
    // Has no blank at the end, so only the first digits count: 93600, which is 26 hours, would
    // match, and so would a few seconds less or more within 93000 to 93999.
    EXPECT_NE(Plan().find("cloudIsle_beacon_reset@93"), std::string::npos) << "tomorrow at two: " << Plan();
}

// --- The process that waits, on a bus of its own ---

// Stands for the desktop: takes notifications, and clicks on the last.
class FakeDesktop {
public:
    FakeDesktop() {
        int ends[2];
        if (pipe(ends) != 0) return;
        m_daemon = fork();
        if (m_daemon == 0) {
            // The daemon inherits the write end of the pipe and prints the address of its new bus
            // there.
            const std::string option = "--print-address=" + std::to_string(ends[1]);
            execlp("dbus-daemon", "dbus-daemon", "--session", "--nofork", option.c_str(), nullptr);
            // Reached only if the daemon couldn't be started. The child must not go on, or it
            // would run the tests a second time.
            _exit(1);
        }
        // The parent has to give up its write end. Otherwise read would wait forever for a daemon
        // that died without printing anything.
        close(ends[1]);
        char address[500]{};
        if (read(ends[0], address, sizeof address - 1) <= 0) return;
        close(ends[0]);
        std::string text = address;
        // The address ends at the line break that the daemon prints after it.
        text.resize(text.find('\n'));
        // Processes forked later inherit this, which is how WaitAndShow reaches this bus and not
        // the real desktop.
        setenv("DBUS_SESSION_BUS_ADDRESS", text.c_str(), 1);
        // A private connection, because libdbus doesn't let an application close a shared one, as
        // the destructor does.
        m_bus = dbus_bus_get_private(DBUS_BUS_SESSION, nullptr);
        // Owning this name makes the bus deliver calls for the notification service to this
        // connection.
        dbus_bus_request_name(m_bus, "org.freedesktop.Notifications", 0, nullptr);
    }
    ~FakeDesktop() {
        dbus_connection_close(m_bus);
        dbus_connection_unref(m_bus);
        kill(m_daemon, SIGTERM);
        waitpid(m_daemon, nullptr, 0);
    }

    // Waits for the next Notify call, answers it and returns "header body". Each of the 600 tries
    // blocks for up to 100 ms, so an idle bus is given up after about a minute. The callback runs
    // between the call and its answer, which lets a test change the plan at just that moment.
    std::string NextText(const std::function<void()>& beforeItIsAnswered = {}) {
        for (int tries = 0; tries < 600; ++tries) {
            dbus_connection_read_write(m_bus, 100);
            while (DBusMessage* message = dbus_connection_pop_message(m_bus)) {
                // Other messages, such as the bus's own signals about names, are dropped without
                // an answer.
                if (!dbus_message_is_method_call(message, "org.freedesktop.Notifications", "Notify")) {
                    dbus_message_unref(message);
                    continue;
                }
                const char *name, *icon, *header, *body;
                dbus_uint32_t replaces, id = 7;
                // Reads only the leading arguments of the call; libdbus allows the rest to stay
                // unread. The strings point into the message, so they are copied into text before
                // it is released.
                dbus_message_get_args(message, nullptr, DBUS_TYPE_STRING, &name, DBUS_TYPE_UINT32, &replaces,
                                      DBUS_TYPE_STRING, &icon, DBUS_TYPE_STRING, &header, DBUS_TYPE_STRING,
                                      &body, DBUS_TYPE_INVALID);
                if (beforeItIsAnswered) beforeItIsAnswered();
                DBusMessage* answer = dbus_message_new_method_return(message);
                dbus_message_append_args(answer, DBUS_TYPE_UINT32, &id, DBUS_TYPE_INVALID);
                dbus_connection_send(m_bus, answer, nullptr);
                dbus_connection_flush(m_bus);
                const std::string text = std::string(header) + " " + body;
                dbus_message_unref(answer);
                dbus_message_unref(message);
                return text;
            }
        }
        // Makes a failed comparison readable, where an empty text would say little.
        return "nothing came";
    }
    // Tells the bus that notification 7 is gone. The number has to be the id that NextText hands
    // out in its answers, or the signal would speak of a notification the waiting process doesn't
    // know.
    void CloseIt() {
        DBusMessage* signal = dbus_message_new_signal("/org/freedesktop/Notifications",
                                                      "org.freedesktop.Notifications", "NotificationClosed");
        const dbus_uint32_t id = 7, reason = 2;
        dbus_message_append_args(signal, DBUS_TYPE_UINT32, &id, DBUS_TYPE_UINT32, &reason, DBUS_TYPE_INVALID);
        dbus_connection_send(m_bus, signal, nullptr);
        dbus_connection_flush(m_bus);
        dbus_message_unref(signal);
    }

private:
    pid_t m_daemon = -1;
    DBusConnection* m_bus = nullptr;
};

// Runs the waiting process as a child, so that the test can play the desktop meanwhile. The caller
// must collect it with waitpid.
static pid_t WaitAside() {
    const pid_t waiting = fork();
    if (waiting == 0) {
        platform::Reminders::WaitAndShow();
        // Leaves at once. Returning would run the rest of the test in the child as well, down to
        // the destructor of FakeDesktop, which kills the daemon.
        _exit(0);
    }
    return waiting;
}

TEST_F(ReminderTest, OfThoseThatCameDueWhileTheMachineSleptOnlyTheLastIsShown) {
    FakeDesktop desktop;
    std::vector<Reminder> reminders;
    for (const int hoursAgo : {9, 5, 2})
        reminders.push_back({.id = 10 - hoursAgo,
                             .time = std::time(nullptr) - hoursAgo * 3600,
                             .title = std::to_string(hoursAgo),
                             .text = "hours ago"});
    engine::Files::WriteSafely(engine::Files::DataFolder() / "reminders.json",
                               engine::JsonText(engine::ToJson(reminders)));
    const pid_t waiting = WaitAside();
    // The file holds them oldest first, with ids 1, 5 and 8. Were all shown, "9 hours ago" would
    // arrive here instead.
    EXPECT_EQ(desktop.NextText(), "2 hours ago");
    desktop.CloseIt();
    waitpid(waiting, nullptr, 0);
}

TEST_F(ReminderTest, ComeFromAProcessThatEndsAfterTheLast) {
    FakeDesktop desktop;
    const std::int64_t now = std::time(nullptr);
    std::vector<Reminder> reminders = {{.id = 1,
                                        .time = now - 5,
                                        .title = "Halcyra!",
                                        .text = "was due",
                                        .category = "Chalice",
                                        .key = "full"},
                                       {.id = 2,
                                        .time = now + 1,
                                        .title = "Halcyra!",
                                        .text = "is due",
                                        .category = "Retention",
                                        .key = "day1"}};
    // Refers to the vector, so a later call writes whatever it holds by then.
    const auto plan = [&] {
        engine::Files::WriteSafely(engine::Files::DataFolder() / "reminders.json",
                                   engine::JsonText(engine::ToJson(reminders)));
    };
    plan();
    const pid_t waiting = WaitAside();
    // Rewrites the file while the first notification is still unanswered. The copy keeps the time
    // of the second reminder, so both fall due together, and the waiting process must notice that
    // the file has changed since it began.
    const auto planOneMore = [&] { // the game runs again
        reminders.push_back(reminders.back());
        reminders.back().id = 3, reminders.back().text = "came later";
        plan();
    };
    EXPECT_EQ(desktop.NextText(planOneMore), "Halcyra! was due");
    EXPECT_EQ(desktop.NextText(), "Halcyra! is due");
    EXPECT_EQ(desktop.NextText(), "Halcyra! came later");
    desktop.CloseIt();
    int result = -1;
    waitpid(waiting, &result, 0);
    // A wait status of 0 means that the process ended by itself with code 0; a signal would leave
    // another value.
    EXPECT_EQ(result, 0);
    EXPECT_EQ(Plan(), "");
}

} // namespace
