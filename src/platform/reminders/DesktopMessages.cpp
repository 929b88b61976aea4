#include "platform/reminders/DesktopMessages.h"

#include "engine/base/MainThread.h"
#include "platform/reminders/DesktopNotifications.h"

#include <mutex>
#include <thread>
#include <vector>

namespace platform::DesktopMessages {
namespace {

struct Message {
    std::string title, text;
    std::function<void()> whenClicked;
};

// Its thread ends with the program, whatever the desktop does.
class Desk {
public:
    void Add(Message message) {
        const std::lock_guard lock(m_mutex);
        m_waiting.push_back(std::move(message));
        if (!std::exchange(m_runs, true)) std::thread([this] { Work(); }).detach();
    }

private:
    std::vector<Message> Take() {
        const std::lock_guard lock(m_mutex);
        return std::exchange(m_waiting, {});
    }
    void Work() {
        std::map<std::string, std::function<void()>> actions;
        DesktopNotifications desktop;
        desktop.whenClicked = [&](const std::string& tag) { engine::MainThread::Post(actions[tag]); };
        for (;;) {
            for (Message& message : Take()) {
                const std::string tag = std::to_string(actions.size());
                actions[tag] = std::move(message.whenClicked);
                desktop.Show(message.title, message.text, tag);
            }
            desktop.Listen(1);
        }
    }

    std::mutex m_mutex;
    std::vector<Message> m_waiting;
    bool m_runs = false;
};

} // namespace

void Show(const std::string& title, const std::string& text, std::function<void()> whenClicked) {
    static Desk& s_desk = *new Desk;
    s_desk.Add({title, text, std::move(whenClicked)});
}

} // namespace platform::DesktopMessages
