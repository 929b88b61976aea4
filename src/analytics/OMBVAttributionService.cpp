#include "analytics/OMBVAttributionService.h"

#include "engine/base/Clock.h"
#include "engine/json/JsonMapping.h"

namespace game {
namespace {

constexpr char k_dataKey[] = "ombv-attribution-app-data";
constexpr std::int64_t k_longAgo = 1451606400; // 2016-01-01, for installs that nobody recorded

} // namespace

void OMBVAttributionService::Awake() {
    m_isFirstInstallSession = m_userService->IsFirstInstall();
}

void OMBVAttributionService::Start() {
    ReadOrCreateData();
    for (const auto& [id, provider] : m_providers) provider->Start();
}
void OMBVAttributionService::Destroy() {
    for (const auto& [id, provider] : m_providers) provider->Destroy();
    m_providers.Clear();
}

void OMBVAttributionService::ReadOrCreateData() {
    if (m_isFirstInstallSession)
        return Create(engine::Clock::UnixSeconds(), OMBVAttributionSystemVersion::Version2);
    m_data = Read();
    if (!m_data) Create(k_longAgo, OMBVAttributionSystemVersion::Version1);
}

std::optional<OMBVAppAttributionData> OMBVAttributionService::Read() {
    const std::string text = m_persistency->GetString(k_dataKey);
    if (text.empty()) return std::nullopt;
    try {
        return engine::FromJson<OMBVAppAttributionData>(engine::ParseJson(text));
    } catch (const engine::JsonError&) { // counts as lost
        return std::nullopt;
    }
}

void OMBVAttributionService::Create(std::int64_t firstInstall, OMBVAttributionSystemVersion version) {
    m_data = {firstInstall, version};
    m_persistency->SetString(k_dataKey, engine::JsonText(engine::ToJson(*m_data)), true);
}

// --- Providers ---

void OMBVAttributionService::AddProvider(std::unique_ptr<IAttributionProvider> provider) {
    const std::string id = provider->GetProviderId();
    m_providers.Add(id, std::move(provider));
}
void OMBVAttributionService::RegisterAttributionEvent(const std::string& providerId, const std::string& key,
                                                      engine::Value value) {
    if (const auto* provider = m_providers.Find(providerId))
        (*provider)->RegisterAttributionProviderEvent(key, std::move(value));
}
void OMBVAttributionService::SendAttributionEvent(const std::string& key,
                                                  const engine::ValueMap& parameters) {
    Log().Debug("Attribution event {0}", key);
    for (const auto& [id, provider] : m_providers) provider->SendAttributionProviderEvent(key, parameters);
}

} // namespace game
