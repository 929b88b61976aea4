#pragma once

#include "framework/services/IService.h"

#include <cstdint>
#include <string>

namespace game {

// Remembers when the app was first installed here.
class IOMBVAttributionService : public IService {
public:
    virtual bool IsFirstInstallSession() const = 0;
    // Unix seconds; -1 before the service has started.
    virtual std::int64_t GetFirstInstallTimestamp() const = 0;
    // For providers of other platforms; none here listens.
    virtual void SendAttributionEvent(const std::string& key) = 0;
};

} // namespace game
