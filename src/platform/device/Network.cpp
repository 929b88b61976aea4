#include "platform/device/Network.h"

#include "engine/base/Log.h"

#include <SDL_misc.h>
#include <algorithm>
#include <array>
#include <cstdlib>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace platform::Network {

bool IsReachable() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return false;
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> owner(all, freeifaddrs);
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        const bool hasAddress =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        if (hasAddress && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK)) return true;
    }
    return false;
}

bool CanReach(const std::string& address) {
    const auto isHere = [&](std::string_view host) { return address.find(host) != address.npos; };
    return isHere("//127.0.0.1") || isHere("//localhost") || isHere("//[::1]") || IsReachable();
}

void OpenLink(const std::string& url) {
    // Links also come from servers; the desktop would run what a "file:" one names.
    const auto isSafe = [&](std::string_view scheme) { return url.starts_with(scheme); };
    if (std::ranges::none_of(std::array{"https:", "http:", "mailto:", "market:"}, isSafe))
        return engine::Log::Warning("This isn't a link to open: " + url);
    engine::Log::Info("Opening " + url);
    const bool hasDesktop = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    if (hasDesktop && SDL_OpenURL(url.c_str()) != 0) engine::Log::Warning("Nothing opens " + url);
}

} // namespace platform::Network
