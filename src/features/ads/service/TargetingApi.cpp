#include "features/ads/service/TargetingApi.h"

#include "config/HalcyraAppConfig.h"
#include "features/compliance/IComplianceService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/ads/AdSdk.h"

using engine::Json;

namespace game {

static bool MayKnowThePlayer() {
    if (HalcyraAppConfig::CHILD_MODE_ON()) return false;
    const auto& compliance = ServiceLocator::Instance().GetService<IComplianceService>();
    return !compliance.IsCCPADenied() && (!IComplianceService::IsGDPRApplies() ||
                                          compliance.GetGDPRConsentStatus() == ConsentStatus::Accept);
}

const Json& TargetingApi::Context() {
    if (m_context.is_null()) {
        m_context = platform::AdSdk::Instance().Call("UserContext");
        Update();
    }
    return m_context;
}

void TargetingApi::Update() {
    for (const auto& [method, texts] : m_facts) Tell(method, texts);
    for (const auto& [key, value] : m_parameters) TellParameter(key, value);
}

void TargetingApi::Set(const std::string& method, const Texts& texts) {
    m_facts.Set(method, texts);
    Tell(method, texts);
}
void TargetingApi::Tell(const std::string& method, const Texts& texts) const {
    if (m_context.is_null()) return;
    const bool mayKnow = MayKnowThePlayer();
    std::vector<Json> arguments{m_context};
    for (const std::string& text : texts) arguments.push_back(mayKnow && !text.empty() ? Json(text) : Json());
    platform::AdSdk::Instance().Call(method, arguments);
}

void TargetingApi::SetFacebookInfo(const std::string& id, const std::string& token) {
    Set("setFacebookId", {id});
    Set("setFacebookToken", {token});
}
void TargetingApi::SetPqlInfo(const std::string& id, const std::string& token) {
    Set("setPlqId", {id});
    Set("setPlqToken", {token});
}
void TargetingApi::SetOvLiveInfo(const std::string& id, const std::string& token) {
    Set("setOvLiveId", {id});
    Set("setOvLiveToken", {token});
}

void TargetingApi::AddCustomTargetingParameter(const std::string& key, const std::string& value) {
    m_parameters.Set(key, value);
    TellParameter(key, value);
}
void TargetingApi::TellParameter(const std::string& key, const std::string& value) const {
    if (m_context.is_null()) return;
    platform::AdSdk& sdk = platform::AdSdk::Instance();
    if (MayKnowThePlayer())
        sdk.Call("addCustomTargetingParameterToUserContext", {m_context, key, value});
    else
        sdk.Call("removeCustomTargetingParameter", {m_context, key});
}
void TargetingApi::RemoveCustomTargetingParameter(const std::string& key) {
    m_parameters.Erase(key);
    if (!m_context.is_null())
        platform::AdSdk::Instance().Call("removeCustomTargetingParameter", {m_context, key});
}
void TargetingApi::RemoveAllCustomTargetingParameters() {
    while (!m_parameters.IsEmpty()) RemoveCustomTargetingParameter(std::string(m_parameters.begin()->first));
}

} // namespace game
