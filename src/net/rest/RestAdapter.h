#pragma once

#include "engine/json/JsonMapping.h"
#include "framework/logging/Logger.h"
#include "net/HttpAdapter.h"
#include "platform/RestSecrets.h"

#include <vector>

namespace game {

// What every answer of the maker's services carries beside its own members.
struct RestBaseResponse {
    std::int64_t responseTimestamp = 0; // Unix seconds there
    std::string header, status;         // the proof that the service wrote it; "ok", or "" for the same
    FIELDS(RestBaseResponse, responseTimestamp, header, status)
};

// Why a request failed, as the service or this device says.
struct RestError : engine::Error {
    static constexpr int k_madeHere = 10000; // on this device: the service itself said nothing
    struct Body {
        int errorCode = k_madeHere;
        std::string errorMessage, additionalPayload;
        FIELDS(Body, errorCode, errorMessage, additionalPayload)
    };
    RestError(Body body, HttpError kind)
        : Error("RestError", body.errorMessage),
          errorCode(body.errorCode),
          additionalPayload(std::move(body.additionalPayload)),
          errorType(kind) {}
    bool IsMadeHere() const { return errorCode == k_madeHere; }
    int errorCode;
    std::string additionalPayload;
    HttpError errorType;
};

struct RestAdapterData {
    std::string ServiceModuleName, SdkVersion; // "CRM-API", "4.0.0"
    std::string ApiUrl; // without a slash at its end; "": there is no such service here
    float Timeout = HttpAdapterConsts::DefaultRequestTimeout;
    std::string (*Secret)() = platform::RestSecret; // that answers are proven by
};

// Speaks with one of the maker's services, whose requests and answers share an envelope.
//
//   struct CodeResponse : RestBaseResponse {
//       int amount = 0;
//       FIELDS_WITH_BASE(CodeResponse, RestBaseResponse, amount)
//       std::vector<std::string> SignedTexts() const { return {ToText(responseTimestamp), ToText(amount)}; }
//   };
//   engine::Json request = m_rest.NewRequest(userId);
//   request["value"] = code;
//   const auto answer = co_await m_rest.Post<CodeResponse>("/redeem/code", request); // throws RestError
//
// An answer type with SignedTexts is only believed when its header proves them, where a secret is configured.
// Bodies are never logged.
class RestAdapter {
public:
    explicit RestAdapter(RestAdapterData data);
    bool HasServer() const { return !m_data.ApiUrl.empty(); }

    // The members that every request carries; add your own.
    engine::Json NewRequest(const std::string& userId) const;

    using Parameters = engine::OrderedMap<std::string, std::string>;
    template <class Response>
    engine::Promise<Response> Get(const std::string& path, const Parameters& parameters = {}) {
        return ReadLater<Response>(Ask("GET", path, parameters, {}));
    }
    template <class Response>
    engine::Promise<Response> Post(const std::string& path, const engine::Json& request) {
        return ReadLater<Response>(Ask("POST", path, {}, request));
    }

    // What a good answer says. Throws RestError when it can't be read or isn't proven.
    template <class Response> static Response Read(const std::string& body, const std::string& secret);

private:
    template <class Response>
    engine::Promise<Response> ReadLater(const engine::Promise<std::string>& answer) {
        return answer.Then(
            [secret = m_data.Secret](const std::string& body) { return Read<Response>(body, secret()); });
    }
    // The body of a good answer; else rejected with RestError.
    engine::Promise<std::string> Ask(const std::string& method, const std::string& path,
                                     const Parameters& parameters, const engine::Json& request);

    RestAdapterData m_data;
    HttpAdapter m_http;
    Logger& m_log;
};

namespace RestUtils {
// Proves these texts, in this order, to whoever shares the secret.
std::string CreateHeaderHash(const std::string& sharedSecret, const std::vector<std::string>& arguments);
RestError ParseErrorResponse(const ResponseData& response);
} // namespace RestUtils

template <class Response> Response RestAdapter::Read(const std::string& body, const std::string& secret) {
    Response response;
    try {
        const engine::Json answer = engine::ParseJson(body, "the answer");
        if (answer.is_null()) throw engine::JsonError("the answer is null");
        response = engine::FromJson<Response>(answer);
    } catch (const engine::JsonError& error) {
        throw RestError({.errorMessage = error.what()}, HttpError::Unknown);
    }
    if constexpr (requires { response.SignedTexts(); })
        if (!secret.empty() && response.header != RestUtils::CreateHeaderHash(secret, response.SignedTexts()))
            throw RestError({.errorMessage = "response validation has failed"}, HttpError::Unknown);
    if (response.status.empty()) response.status = "ok";
    return response;
}

} // namespace game
