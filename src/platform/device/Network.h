#pragma once

#include <string>

namespace platform::Network {

bool IsReachable();                        // a network is connected; says nothing about any server
bool CanReach(const std::string& address); // the same, but this machine itself can always be reached

// In the program that the player has chosen for such links: "https:", "mailto:".
void OpenLink(const std::string& url);

} // namespace platform::Network
