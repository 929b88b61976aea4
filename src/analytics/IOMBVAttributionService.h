#pragma once

#include "engine/base/Value.h"
#include "framework/services/IService.h"

#include <cstdint>
#include <memory>
#include <string>

namespace game {

class IAttributionProvider;

// Remembers when the app was first installed here, and passes on what attribution providers want to know.
class IOMBVAttributionService : public IService {
public:
    virtual bool IsFirstInstallSession() const = 0;
    // Unix seconds; -1 before the service has started.
    virtual std::int64_t GetFirstInstallTimestamp() const = 0;

    virtual void AddProvider(std::unique_ptr<IAttributionProvider> provider) = 0; // before the service starts
    // What an event is worth to one of them. Nothing happens when there is none of that id.
    virtual void RegisterAttributionEvent(const std::string& providerId, const std::string& key,
                                          engine::Value value) = 0;
    virtual void SendAttributionEvent(const std::string& key, const engine::ValueMap& parameters = {}) = 0;
};

} // namespace game
