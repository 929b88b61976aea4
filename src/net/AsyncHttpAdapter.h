#pragma once

#include "net/HttpAdapter.h"

namespace game {

// The whole answer of a request, whatever its status. The promise is only rejected when none came.
class IHttpAdapterAsync {
public:
    virtual ~IHttpAdapterAsync() = default;
    virtual void SetDefaultRequestHeaders(engine::WebHeaders headers) = 0; // of every request from now on
    virtual engine::Promise<engine::WebResponse> Send(const std::string& method, const std::string& url,
                                                      const std::string& payload = {},
                                                      const engine::WebHeaders& headers = {}) = 0;

    engine::Promise<engine::WebResponse> Get(const std::string& url) { return Send("GET", url); }
    engine::Promise<engine::WebResponse> Post(const std::string& url, const std::string& payload,
                                              const engine::WebHeaders& headers = {}) {
        return Send("POST", url, payload, headers);
    }
    engine::Promise<engine::WebResponse> Put(const std::string& url, const std::string& payload,
                                             const engine::WebHeaders& headers = {}) {
        return Send("PUT", url, payload, headers);
    }
};

class AsyncHttpAdapter : public IHttpAdapterAsync {
public:
    explicit AsyncHttpAdapter(float timeoutSeconds = HttpAdapterConsts::DefaultRequestTimeout)
        : m_timeout(timeoutSeconds) {}

    void SetDefaultRequestHeaders(engine::WebHeaders headers) override { m_headers = std::move(headers); }
    engine::Promise<engine::WebResponse> Send(const std::string& method, const std::string& url,
                                              const std::string& payload = {},
                                              const engine::WebHeaders& headers = {}) override;

private:
    float m_timeout;
    engine::WebHeaders m_headers;
};

} // namespace game
