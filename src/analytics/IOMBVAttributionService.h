#pragma once

#include "framework/services/IService.h"

#include <cstdint>

namespace game {

// Remembers when the app was first installed here.
class IOMBVAttributionService : public IService {
public:
    virtual bool IsFirstInstallSession() const = 0;
    virtual std::int64_t
    GetFirstInstallTimestamp() const = 0; // Unix seconds; -1 before the service has started
};

} // namespace game
