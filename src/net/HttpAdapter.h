/*
 * Turns each Get, Post and Put into one engine::WebRequest and passes it to the private Send,
 * whose promise goes straight back to the caller. The three differ only in the method and in
 * whether there is a body, so what should hold for all requests belongs in Send.
 */
#pragma once

#include "net/IHttpAdapter.h"

namespace game {

namespace HttpAdapterConsts {
inline constexpr float DefaultRequestTimeout = 5; // seconds
}

class HttpAdapter : public IHttpAdapter {
public:
    explicit HttpAdapter(float timeoutSeconds = HttpAdapterConsts::DefaultRequestTimeout)
        : m_timeout(timeoutSeconds) {}

    engine::Promise<ResponseData> Get(const std::string& url,
                                      const engine::WebHeaders& headers = {}) override {
        // Neither method nor body is named here, so the defaults of WebRequest apply.
        return Send({.url = url, .headers = headers});
    }
    engine::Promise<ResponseData> Post(const std::string& url, const std::string& payload,
                                       const engine::WebHeaders& headers = {}) override {
        return Send({.url = url, .method = "POST", .headers = headers, .body = payload});
    }
    engine::Promise<ResponseData> Put(const std::string& url, const std::string& payload,
                                      const engine::WebHeaders& headers = {}) override {
        return Send({.url = url, .method = "PUT", .headers = headers, .body = payload});
    }

private:
    engine::Promise<ResponseData> Send(engine::WebRequest request) const;

    // In seconds. Set once by the constructor: no call takes a timeout of its own.
    float m_timeout;
};

namespace NetExtensions {
// The address with these as its query, in their order.
std::string AppendQueryParams(const std::string& url,
                              const engine::OrderedMap<std::string, std::string>& parameters);
} // namespace NetExtensions

} // namespace game
