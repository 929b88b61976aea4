/*
 * Builds request envelopes, sends them and turns failed answers into RestError. Ask does the
 * sending for the Get and Post templates of the header, which read the body it returns through
 * Read. Read in turn checks signed answers with CreateHeaderHash. ParseErrorResponse also serves
 * the adapter with callbacks, so both report errors alike.
 */
#include "net/rest/RestAdapter.h"

#include "framework/infra/ApplicationInfo.h"
#include "framework/infra/CryptoExtensions.h"
#include "framework/infra/DateTimeUtils.h"

using namespace engine;

namespace game {

// m_http takes its timeout from the member, as the parameter has been moved from by then.
RestAdapter::RestAdapter(RestAdapterData data)
    : m_data(std::move(data)), m_http(m_data.Timeout), m_log(Logger::Factory::Create<RestAdapter>()) {}

Json RestAdapter::NewRequest(const std::string& userId) const {
    return {{"requestTimestamp", DateTimeUtils::GetCurrentEpochSeconds()},
            {"appId", ApplicationInfo::ApplicationId()},
            {"appVersion", ApplicationInfo::Version()},
            {"userId", userId},
            {"platform", "android"},
            {"sdkVersion", m_data.SdkVersion}};
}

Promise<std::string> RestAdapter::Ask(const std::string& method, const std::string& path,
                                      const Parameters& parameters, const Json& request) {
    const std::string url = m_data.ApiUrl.empty() ? "" : m_data.ApiUrl + path;
    // GET uses only the parameters and POST only the request. A method other than "GET" is sent as
    // POST.
    const Promise<ResponseData> answer =
        method == "GET" ? m_http.Get(NetExtensions::AppendQueryParams(url, parameters))
                        : m_http.Post(url, JsonText(request), {{"Content-Type", "application/json"}});
    return answer.Then(
        [&log = m_log, name = m_data.ServiceModuleName, method, path](const ResponseData& response) {
            log.Info("{0} {1} {2}: {3} {4}, {5} bytes", name, method, path, response.StatusCode,
                     response.ErrorType, int(response.Body.size()));
            // The throw inside Then is what rejects the promise that the caller holds.
            if (response.ErrorType != HttpError::None) throw RestUtils::ParseErrorResponse(response);
            return response.Body;
        });
}

namespace RestUtils {

std::string CreateHeaderHash(const std::string& sharedSecret, const std::vector<std::string>& arguments) {
    std::string text;
    // A dash follows each argument, the last one too: "17" and "ab" with the secret "s" give the
    // text "17-ab-s", whose MD5 is returned as Base64. Without arguments the result is "".
    for (const std::string& argument : arguments) text += argument + "-";
    return arguments.empty() ? "" : ToBase64(CryptoExtensions::ToMD5(text + sharedSecret));
}

RestError ParseErrorResponse(const ResponseData& response) {
    RestError::Body body;
    try {
        FillFromJson(ParseJson(response.Body), body);
    } catch (const JsonError&) {
        // Drops members that were filled before the error, so errorCode is k_madeHere again.
        body = {}; // no such body: a proxy's page, half an answer
    }
    // The service's own message goes first, then that of the HTTP layer, then a fixed text, so the
    // message is never empty.
    if (body.errorMessage.empty()) body.errorMessage = response.ErrorMessage;
    if (body.errorMessage.empty()) body.errorMessage = "Cannot parse error response";
    return RestError(std::move(body), response.ErrorType);
}

} // namespace RestUtils
} // namespace game
