#include "net/HttpAdapter.h"

#include "engine/crypto/Encoding.h"

using namespace engine;

namespace game {

static HttpError KindOf(const WebResponse& response) {
    if (response.isTimeout) return HttpError::Timeout;
    if (response.isNetworkFailure) return HttpError::Network;
    return response.IsHttpError() ? HttpError::Client : HttpError::None;
}

Promise<ResponseData> HttpAdapter::Send(WebRequest request) const {
    // The game plays without this service.
    if (request.url.empty() || request.url.front() == '/')
        return Promise<ResponseData>::Resolved(
            ResponseData{.ErrorType = HttpError::Network, .ErrorMessage = "There is no server"});
    request.timeout = m_timeout;
    return FetchWeb(std::move(request)).Then([](WebResponse& response) { // which nobody else has
        return ResponseData{std::move(response.body), response.headers, response.status, KindOf(response),
                            response.isTimeout ? "Timeout" : response.error};
    });
}

std::string NetExtensions::AppendQueryParams(const std::string& url,
                                             const OrderedMap<std::string, std::string>& parameters) {
    std::string all = url;
    char separator = '?';
    for (const auto& [key, value] : parameters) {
        all += separator + EscapeUrl(key) + "=" + EscapeUrl(value);
        separator = '&';
    }
    return all;
}

} // namespace game
