/*
 * Keeps the attributes in a map, read from the saved JSON at Awake and written back whole with
 * every change.
 */
#include "features/crm/CRMAttributeManagementService.h"

#include "framework/infra/VGJson.h"

namespace game {

constexpr char k_crmAttributes[] = "crm_attributes";

void CRMAttributeManagementService::Awake() {
    const std::string text = m_persistency->GetString(k_crmAttributes);
    // Saved text that can't be read counts as none, and the map starts empty.
    if (!text.empty())
        m_attributes = VGJson::Deserialize<decltype(m_attributes)>(text).value_or(decltype(m_attributes)());
}

void CRMAttributeManagementService::SetAttribute(const std::string& key, const std::string& value) {
    m_attributes.Set(key, value);
    m_persistency->SetString(k_crmAttributes, engine::JsonText(engine::ToJson(m_attributes)), true);
}

} // namespace game
