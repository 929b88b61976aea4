/*
 * Keeps providers by key, each with a function that reads one id of the device or player. Start
 * adds the built-in ones, waits for those that need initializing and then settles m_ready.
 * DataAccessLinks reads the ids through the service locator. GetData calls the provider anew each
 * time, so nothing is cached here.
 */
#include "features/compliance/OMBVPersonalDataAccessService.h"

#include "engine/crypto/RandomBytes.h"
#include "engine/object/Task.h"
#include "engine/store/Preferences.h"
#include "framework/services/ServiceLocator.h"
#include "platform/device/Device.h"

using namespace engine;

namespace game {

// Random, and gone with the player's data.
static std::string VendorId() {
    constexpr char k_key[] = "vendor_id";
    // Made at the first reading and stored, so later readings give the same id.
    if (!Preferences::Has(k_key)) Preferences::SetText(k_key, NewGuid());
    return Preferences::GetText(k_key);
}

void OMBVPersonalDataAccessService::Start() {
    AddDataAccessProvider({DataAccessLinks::k_deviceId, platform::Device::UniqueId});
    // The key is known, but its provider has no id to give and returns an empty text.
    AddDataAccessProvider({DataAccessLinks::k_advertisingId, [] { return std::string(); }});
    AddDataAccessProvider({DataAccessLinks::k_vendorId, VendorId});
    constexpr float k_longestSeconds = 10;
    std::vector<Promise<>> initialized;
    for (const auto& [key, provider] : m_providers) {
        if (!provider.initialize) continue;
        // The reference holds until the next emplace_back, which may move the elements; the
        // callback therefore captures a copy.
        Promise<>& isOver = initialized.emplace_back();
        const auto goOn = [isOver]() mutable { isOver.Resolve(); }; // a failure counts as an end, too
        provider.initialize().OnSettled(goOn);
        // Whichever comes first settles the promise, so Resolve must bear a second call. The
        // delays run side by side: three stuck providers take 10 seconds together, not 30.
        Delay(k_longestSeconds).OnSettled(goOn);
    }
    All(initialized).OnSettled([ready = m_ready]() mutable { ready.Resolve(); });
}

void OMBVPersonalDataAccessService::AddDataAccessProvider(PersonalDataAccessProvider provider) {
    // Copied first, because the provider is moved in the same call that needs its key. A provider
    // without a key is dropped silently.
    const std::string key = provider.key;
    if (!key.empty()) m_providers.Add(key, std::move(provider));
}

std::optional<std::string> OMBVPersonalDataAccessService::GetData(const std::string& key) const {
    const PersonalDataAccessProvider* provider = m_providers.Find(key);
    // An unknown key gives nullopt, which differs from a provider that returns an empty text.
    return provider ? std::optional(provider->data()) : std::nullopt;
}

static std::string ReadPersonalData(const char* key) {
    ServiceLocator& services = ServiceLocator::Instance();
    // A missing service and an unknown key end alike, so callers of DataAccessLinks can't tell
    // them apart.
    if (!services.HasService<IOMBVPersonalDataAccessService>()) return "";
    return services.GetService<IOMBVPersonalDataAccessService>().GetData(key).value_or("");
}
std::string DataAccessLinks::DeviceId() {
    return ReadPersonalData(k_deviceId);
}
std::string DataAccessLinks::PlatformAdvertisingId() {
    return ReadPersonalData(k_advertisingId);
}
std::string DataAccessLinks::PlatformVendorId() {
    return ReadPersonalData(k_vendorId);
}

} // namespace game
