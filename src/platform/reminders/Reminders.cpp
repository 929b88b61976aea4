#include "platform/reminders/Reminders.h"

#include "engine/base/Log.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Files.h"
#include "platform/reminders/DesktopNotifications.h"

#include <csignal>
#include <cstdlib>
#include <ctime>
#include <fcntl.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

using namespace engine;

namespace platform::Reminders {
namespace {

constexpr char k_openedBy[] = "HALCYRA_OPENED_BY"; // category and key, a blank between them

Files::Path PlanFile() {
    return Files::DataFolder() / "reminders.json";
}

std::vector<Reminder> ReadPlan() {
    const auto text = Files::ReadIfThere(PlanFile());
    return text ? FromJson<std::vector<Reminder>>(ParseJson(*text, "reminders.json"))
                : std::vector<Reminder>();
}

pid_t s_waiting = 0; // for what this game has planned

// This program once more, on its own: it outlives us, and our end isn't its.
pid_t Start(const char* option) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe"), data = Files::DataFolder();
    setenv("HALCYRA_DATA", data.c_str(), 1);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    char* arguments[]{const_cast<char*>(program.c_str()), const_cast<char*>(option), nullptr};
    pid_t process = 0;
    if (posix_spawn(&process, program.c_str(), nullptr, &attributes, arguments, environ) != 0)
        Log::Warning("The program can't be started once more");
    posix_spawnattr_destroy(&attributes);
    return process;
}

void EndWaiting() {
    if (s_waiting <= 0) return;
    kill(s_waiting, SIGTERM);
    waitpid(std::exchange(s_waiting, 0), nullptr, 0);
}

// Ends early when the plan changes: another process waits for the new one.
bool IsSame(const Reminder& one, const Reminder& other) {
    return one.id == other.id && one.time == other.time;
}
bool IsStillPlanned(const Reminder& reminder) {
    const std::vector<Reminder> plan = ReadPlan();
    return !plan.empty() && IsSame(plan.front(), reminder);
}

bool WaitFor(const Reminder& reminder, DesktopNotifications& desktop) {
    constexpr int k_longestNap = 60; // the clock may be changed, the machine may sleep, the game may start
    while (IsStillPlanned(reminder)) {
        const std::int64_t left = reminder.time - std::time(nullptr);
        if (left <= 0) return true;
        desktop.Listen(int(std::min<std::int64_t>(left, k_longestNap)));
    }
    return false;
}

} // namespace

bool AreAvailable() {
    return DesktopNotifications::CanBeReached();
}

void Schedule(const std::vector<Reminder>& reminders) {
    EndWaiting();
    if (reminders.empty()) return Clear();
    Files::WriteSafely(PlanFile(), JsonText(ToJson(reminders)));
    if (AreAvailable()) s_waiting = Start("--remind");
}

void Clear() {
    EndWaiting();
    Files::Delete(PlanFile());
}

std::optional<Opened> OpenedGame() {
    const char* text = std::getenv(k_openedBy);
    if (!text) return {};
    const std::string opened = text;
    const std::size_t blank = opened.find(' ');
    unsetenv(k_openedBy);
    if (blank == std::string::npos) return {};
    return Opened{opened.substr(0, blank), opened.substr(blank + 1)};
}

void WaitAndShow() {
    // One waits for each folder; who comes later takes over when the plan has changed.
    const int lock =
        open((Files::DataFolder() / "reminders.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0 || flock(lock, LOCK_EX) != 0) return;
    DesktopNotifications desktop;
    desktop.whenClicked = [](const std::string& tag) {
        setenv(k_openedBy, tag.c_str(), 1);
        Start(nullptr);
    };
    std::vector<Reminder> plan = ReadPlan();
    while (!plan.empty()) {
        const Reminder next = plan.front();
        if (!WaitFor(next, desktop)) return;
        // Of those that came due while the machine slept only the last is shown.
        constexpr int k_late = 300;
        const std::time_t now = std::time(nullptr);
        const bool isOutdated = now - next.time > k_late && plan.size() > 1 && plan[1].time <= now;
        if (!isOutdated) desktop.Show(next.title, next.text, next.category + " " + next.key);
        plan = ReadPlan(); // the game may have run meanwhile, and planned others behind this one
        std::erase_if(plan, [&](const Reminder& one) { return IsSame(one, next); });
        if (plan.empty())
            Clear();
        else
            Files::WriteSafely(PlanFile(), JsonText(ToJson(plan)));
    }
    constexpr int k_secondsForLastClick = 600;
    desktop.ListenUntilClosed(k_secondsForLastClick);
}

} // namespace platform::Reminders
