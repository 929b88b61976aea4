#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Notifications of the desktop that come while the game is closed. A small process waits for them, and ends
// after the last.
namespace platform::Reminders {

struct Reminder {
    int id = 0;
    std::int64_t time = 0; // Unix seconds
    std::string title, text;
    std::string category, key; // handed back when it opens the game
    FIELDS(Reminder, id, time, title, text, category, key)
};

bool AreAvailable(); // a desktop that shows notifications can be reached

void Schedule(const std::vector<Reminder>& reminders); // in place of all from before
void Clear();

struct Opened {
    std::string category, key;
};
std::optional<Opened> OpenedGame(); // the one that was clicked to start this program

void WaitAndShow(); // the work of that process, until it ends

} // namespace platform::Reminders
