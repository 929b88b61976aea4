#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

// Knows by which advertisement or link a player came. The local server stands in for the service that does.
namespace platform::InstallAttribution {

// Texts of JSON; none where there is no news.
struct News {
    std::optional<std::string> conversion; // where the installation came from
    std::optional<std::string> appOpen;    // the link that opened the game now
};
void Start(const std::string& key, const std::string& userId, std::function<void(const News&)> onNews);

// Who doesn't want that it knows him isn't told of any more, also after the next start.
void SetAllowed(bool isAllowed);

std::string DeviceId(); // by which it knows this device; empty before it has answered

void SendEvent(const std::string& name, const std::map<std::string, std::string>& values);

} // namespace platform::InstallAttribution
