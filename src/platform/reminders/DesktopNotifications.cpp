#include "platform/reminders/DesktopNotifications.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <dbus/dbus.h>
#include <filesystem>
#include <memory>
#include <thread>
#include <unistd.h>

namespace platform {

static constexpr char k_service[] = "org.freedesktop.Notifications";
static constexpr char k_path[] = "/org/freedesktop/Notifications";

using Message = std::unique_ptr<DBusMessage, decltype(&dbus_message_unref)>;

bool DesktopNotifications::CanBeReached() {
    return std::getenv("DBUS_SESSION_BUS_ADDRESS") ||
           std::filesystem::exists("/run/user/" + std::to_string(getuid()) + "/bus");
}

DesktopNotifications::DesktopNotifications() {
    if (!CanBeReached()) return;
    DBusError error = DBUS_ERROR_INIT;
    m_bus = dbus_bus_get_private(DBUS_BUS_SESSION, &error);
    if (!m_bus) {
        engine::Log::Warning(std::string("No notifications: ") + error.message);
        dbus_error_free(&error);
        return;
    }
    dbus_connection_set_exit_on_disconnect(m_bus, false);
    dbus_bus_add_match(m_bus, "type='signal',interface='org.freedesktop.Notifications'", nullptr);
    dbus_connection_flush(m_bus);
}

DesktopNotifications::~DesktopNotifications() {
    if (!m_bus) return;
    dbus_connection_close(m_bus);
    dbus_connection_unref(m_bus);
}

// An array that stays empty, or holds these texts.
static void AppendArray(DBusMessageIter& to, const char* type,
                        std::initializer_list<const char*> texts = {}) {
    DBusMessageIter array;
    dbus_message_iter_open_container(&to, DBUS_TYPE_ARRAY, type, &array);
    for (const char* text : texts) dbus_message_iter_append_basic(&array, DBUS_TYPE_STRING, &text);
    dbus_message_iter_close_container(&to, &array);
}

void DesktopNotifications::Show(const std::string& title, const std::string& text, const std::string& tag) {
    if (!m_bus) return;
    const Message call(dbus_message_new_method_call(k_service, k_path, k_service, "Notify"),
                       &dbus_message_unref);
    const char *name = "Halcyra", *icon = "halcyra", *header = title.c_str(), *body = text.c_str();
    const dbus_uint32_t replaces = 0;
    const dbus_int32_t timeout = -1; // as the desktop likes
    DBusMessageIter values;
    dbus_message_iter_init_append(call.get(), &values);
    dbus_message_iter_append_basic(&values, DBUS_TYPE_STRING, &name);
    dbus_message_iter_append_basic(&values, DBUS_TYPE_UINT32, &replaces);
    dbus_message_iter_append_basic(&values, DBUS_TYPE_STRING, &icon);
    dbus_message_iter_append_basic(&values, DBUS_TYPE_STRING, &header);
    dbus_message_iter_append_basic(&values, DBUS_TYPE_STRING, &body);
    AppendArray(values, "s", {"default", "Halcyra"}); // a click on it opens the game
    AppendArray(values, "{sv}");
    dbus_message_iter_append_basic(&values, DBUS_TYPE_INT32, &timeout);

    constexpr int k_milliseconds = 5000;
    DBusError error = DBUS_ERROR_INIT;
    const Message answer(dbus_connection_send_with_reply_and_block(m_bus, call.get(), k_milliseconds, &error),
                         &dbus_message_unref);
    dbus_uint32_t id = 0;
    if (answer && dbus_message_get_args(answer.get(), nullptr, DBUS_TYPE_UINT32, &id, DBUS_TYPE_INVALID))
        m_shown[id] = tag;
    else
        engine::Log::Warning("A reminder wasn't shown");
    dbus_error_free(&error);
}

bool DesktopNotifications::Read(DBusMessage& signal) {
    dbus_uint32_t id = 0;
    if (!dbus_message_get_args(&signal, nullptr, DBUS_TYPE_UINT32, &id, DBUS_TYPE_INVALID)) return false;
    const auto shown = m_shown.find(id);
    if (shown == m_shown.end()) return false;
    const bool isClick = dbus_message_is_signal(&signal, k_service, "ActionInvoked");
    if (!isClick && !dbus_message_is_signal(&signal, k_service, "NotificationClosed")) return false;
    const std::string tag = shown->second;
    m_shown.erase(shown);
    if (isClick && whenClicked) whenClicked(tag);
    return isClick;
}

void DesktopNotifications::Listen(int seconds) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::seconds(seconds);
    if (!m_bus) return std::this_thread::sleep_until(end);
    while (Clock::now() < end) {
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now());
        if (!dbus_connection_read_write(m_bus, int(left.count()))) return std::this_thread::sleep_until(end);
        while (const Message signal{dbus_connection_pop_message(m_bus), &dbus_message_unref})
            if (Read(*signal)) return;
    }
}

void DesktopNotifications::ListenUntilClosed(int mostSeconds) {
    for (; m_bus && !m_shown.empty() && mostSeconds > 0; --mostSeconds) Listen(1);
}

} // namespace platform
