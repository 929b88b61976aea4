#pragma once

#include "engine/object/Promise.h"
#include "framework/services/AbstractService.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

// Reads one of the ids by which a device, or the player on it, can be told from others.
struct PersonalDataAccessProvider {
    std::string key;
    std::function<std::string()> data; // read anew each time
    // What must have come first; it may fail, or never end.
    std::function<engine::Promise<>()> initialize = {};
};

// The one place that gives such ids away.
class IOMBVPersonalDataAccessService : public IService {
public:
    virtual engine::Promise<> Ready() const = 0; // start-up waits for it, ten seconds at most
    virtual void AddDataAccessProvider(PersonalDataAccessProvider provider) = 0; // the first of a key stays
    virtual void RemoveDataAccessProvider(const std::string& key) = 0;
    virtual std::optional<std::string> GetData(const std::string& key) const = 0; // none: nobody provides it
};

class OMBVPersonalDataAccessService : public AbstractService, public IOMBVPersonalDataAccessService {
public:
    void Start() override;

    engine::Promise<> Ready() const override { return m_ready; }
    void AddDataAccessProvider(PersonalDataAccessProvider provider) override;
    void RemoveDataAccessProvider(const std::string& key) override { m_providers.Erase(key); }
    std::optional<std::string> GetData(const std::string& key) const override;

private:
    engine::OrderedMap<std::string, PersonalDataAccessProvider> m_providers;
    engine::Promise<> m_ready;
};

// "" where nobody provides them.
namespace DataAccessLinks {
inline constexpr char k_deviceId[] = "device-id", k_advertisingId[] = "platform-advertising-id",
                      k_vendorId[] = "platform-vendor-id";
std::string DeviceId();              // of this machine
std::string PlatformAdvertisingId(); // "": this system has none, so nobody is followed by it
std::string PlatformVendorId();      // of this installation
} // namespace DataAccessLinks

} // namespace game
