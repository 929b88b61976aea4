#pragma once

#include <functional>
#include <map>
#include <string>

struct DBusConnection;
struct DBusMessage;

namespace platform {

// Speaks with the desktop's notification service over the user's message bus.
class DesktopNotifications {
public:
    static bool CanBeReached();

    DesktopNotifications(); // without a bus it shows nothing
    ~DesktopNotifications();
    DesktopNotifications(const DesktopNotifications&) = delete;

    void Show(const std::string& title, const std::string& text, const std::string& tag);
    std::function<void(const std::string& tag)> whenClicked;

    void Listen(int seconds); // returns earlier when something was clicked
    void ListenUntilClosed(int mostSeconds);

private:
    bool Read(DBusMessage& signal); // whether one was clicked

    DBusConnection* m_bus = nullptr;
    std::map<unsigned, std::string> m_shown; // their tags, by the service's numbers
};

} // namespace platform
