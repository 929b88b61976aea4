#pragma once

#include "framework/services/IService.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

// Public address, location and server time. Each call asks anew, and calls back once.
class IInstrumentsService : public IService {
public:
    using OnError = std::function<void()>;
    virtual void GetPublicIp(std::function<void(const std::string& ip)> succeeded, OnError failed) = 0;
    // "US", "CA" is California.
    virtual void GetPublicIpAndLocation(
        std::function<void(const std::string& ip, const std::string& country, const std::string& location)>
            succeeded,
        OnError failed) = 0;
    virtual void GetServerTimestamp(std::function<void(std::int64_t unixSeconds)> succeeded,
                                    OnError failed) = 0;
};

} // namespace game
