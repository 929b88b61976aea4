/*
 * Sends signed requests to the legal service and turns its typed answers into plain values. Each
 * call builds its request with NewRequest, which adds language and signature, and posts it through
 * one of two adapters that differ only in their timeout. The response types with SignedTexts list,
 * in order, the texts that their signature covers.
 */
#include "features/compliance/VellGamesComplianceAdapter.h"

#include "engine/base/Text.h"
#include "engine/json/PlainText.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"
#include "texts/Localization.h"

using namespace engine;

namespace game {

static RestAdapterData LegalApi(float timeout) {
    return {"LEGAL-API", "4.3.0", platform::LocalServer::AddressOf("LEGAL", "/legal/v2"), timeout,
            platform::LegalSecret};
}
VellGamesComplianceAdapter::VellGamesComplianceAdapter() : m_rest(LegalApi(20)), m_shortRest(LegalApi(3)) {}

std::string VellGamesComplianceAdapter::Sign(const Json& request, const std::string& secret) {
    std::vector<std::string> texts;
    // The order is part of the signature and must stay as it is. All seven must be in the request,
    // as at() throws for a missing one.
    for (const char* name :
         {"appId", "appVersion", "language", "platform", "requestTimestamp", "sdkVersion", "userId"})
        texts.push_back(PlainText(request.at(name)));
    return RestUtils::CreateHeaderHash(secret, texts);
}

Json VellGamesComplianceAdapter::NewRequest(const std::string& userId, const Json& members) const {
    Json request = m_rest.NewRequest(userId);
    request["language"] = EnumName(platform::Device::Language());
    // Members come after the defaults and replace them, which GetLanguageContent uses to set
    // another language. The signature must come last, since it covers the language: signed
    // earlier, it would belong to the old one.
    request.update(members);
    request["header"] = Sign(request, platform::LegalSecret());
    return request;
}

struct LegalUserResponse : RestBaseResponse {
    Json userdata = Json::object();
    FIELDS_WITH_BASE(LegalUserResponse, RestBaseResponse, userdata)
    std::vector<std::string> SignedTexts() const {
        const auto text = [this](const char* name) {
            // An answer that lacks a signed member is rejected as a RestError instead of being
            // checked with a gap.
            if (!userdata.contains(name))
                throw RestError({.errorMessage = "half an answer"}, HttpError::Unknown);
            return PlainText(userdata[name]);
        };
        // The same order as in Sign, with the time of the response in place of that of the
        // request.
        return {text("appId"),    text("appVersion"),        text("language"),
                text("platform"), ToText(responseTimestamp), text("sdkVersion"),
                text("userId")};
    }
};

Promise<Json> VellGamesComplianceAdapter::Tell(const std::string& userId, const std::string& path,
                                               const Json& members) {
    return m_rest.Post<LegalUserResponse>(path, NewRequest(userId, members))
        .Then([](const LegalUserResponse& answer) { return answer.userdata; });
}

struct AmendedLegalResponse : RestBaseResponse {
    std::string version;
    FIELDS_WITH_BASE(AmendedLegalResponse, RestBaseResponse, version)
    std::vector<std::string> SignedTexts() const { return {version}; }
};

Promise<std::string> VellGamesComplianceAdapter::GetLastAmendedLegal(const std::string& userId) {
    // Uses the adapter with the timeout of 3 instead of 20, because start-up waits for this.
    return m_shortRest.Post<AmendedLegalResponse>("/legal/amended", NewRequest(userId, Json::object()))
        .Then([](const AmendedLegalResponse& answer) { return answer.version; });
}

struct LegalTextResponse : RestBaseResponse {
    std::string language, textKey, textValue;
    FIELDS_WITH_BASE(LegalTextResponse, RestBaseResponse, language, textKey, textValue)
    std::vector<std::string> SignedTexts() const {
        return {language, textKey, textValue, ToText(responseTimestamp)};
    }
};

Promise<std::string> VellGamesComplianceAdapter::GetText(const std::string& userId, const std::string& term) {
    return m_rest.Post<LegalTextResponse>("/get-text", NewRequest(userId, {{"textKey", term}}))
        .Then([](const LegalTextResponse& answer) { return answer.textValue; });
}

struct LanguageContentResponse : RestBaseResponse {
    Json languageText;
    FIELDS_WITH_BASE(LanguageContentResponse, RestBaseResponse, languageText)
};

Promise<Json> VellGamesComplianceAdapter::GetLanguageContent(const std::string& userId) {
    // The game writes "pt-BR" where the device's languages are looked up with "pt_BR".
    const std::string locale = ReplaceAll(Localization::CurrentLanguageCode(), "-", "_");
    const Json members{{"language", EnumName(platform::Device::Language(locale))}};
    return m_rest.Post<LanguageContentResponse>("/get-language-content", NewRequest(userId, members))
        .Then([](const LanguageContentResponse& answer) {
            // The texts may come as an object or as a text that holds JSON; only the latter has to
            // be parsed first.
            return answer.languageText.is_string() ? ReadableJson(PlainText(answer.languageText))
                                                   : answer.languageText;
        });
}

} // namespace game
