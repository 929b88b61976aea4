#pragma once

#include <string>

namespace platform::Network {

bool IsReachable(); // a network is connected; says nothing about any server

// In the program that the player has chosen for such links: "https:", "mailto:".
void OpenLink(const std::string& url);

} // namespace platform::Network
