#pragma once

#include "engine/base/Enum.h"
#include "engine/net/WebRequest.h"
#include "engine/object/Promise.h"

namespace game {

ENUM(HttpError, int, None = 0, Unknown, Client, Timeout,
     Network) // Client: the server answered with an HTTP error

struct ResponseData {
    std::string Body;
    engine::WebHeaders Headers;
    int StatusCode = 0; // 0 when no answer came
    HttpError ErrorType = HttpError::None;
    std::string ErrorMessage; // "" on success
};

// Sends the requests of one service. Every outcome is an answer: the promises are never rejected.
class IHttpAdapter {
public:
    virtual ~IHttpAdapter() = default;
    virtual engine::Promise<ResponseData> Get(const std::string& url,
                                              const engine::WebHeaders& headers = {}) = 0;
    virtual engine::Promise<ResponseData> Post(const std::string& url, const std::string& payload,
                                               const engine::WebHeaders& headers = {}) = 0;
    virtual engine::Promise<ResponseData> Put(const std::string& url, const std::string& payload,
                                              const engine::WebHeaders& headers = {}) = 0;
};

} // namespace game
