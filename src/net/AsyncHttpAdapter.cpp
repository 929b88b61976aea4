#include "net/AsyncHttpAdapter.h"

#include "framework/services/VGException.h"

namespace game {

engine::Promise<engine::WebResponse> AsyncHttpAdapter::Send(const std::string& method, const std::string& url,
                                                            const std::string& payload,
                                                            const engine::WebHeaders& headers) {
    engine::WebRequest request{.url = url, .method = method, .headers = m_headers, .body = payload};
    for (const auto& [name, value] : headers) request.headers.Set(name, value);
    request.timeout = m_timeout;
    return engine::FetchWeb(std::move(request)).Then([](const engine::WebResponse& response) {
        if (response.isTimeout || response.isNetworkFailure)
            throw VGExceptionHelper::CreateException(VGCoreErrors::HttpAdapterException, "{0}",
                                                     response.isTimeout ? "Timeout" : response.error);
        return response;
    });
}

} // namespace game
