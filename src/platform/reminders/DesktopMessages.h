#pragma once

#include <functional>
#include <string>

// Notifications of the desktop while the game runs.
namespace platform::DesktopMessages {

// The desktop may take its time; nobody waits for it. The action runs on the main thread.
void Show(const std::string& title, const std::string& text, std::function<void()> whenClicked);

} // namespace platform::DesktopMessages
