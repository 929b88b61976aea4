/*
 * Offers derived classes GET and POST with callbacks in place of promises. Both build the address,
 * send through m_http and leave the answer to Tell, which calls failed for a request that went
 * wrong or a body that Read refuses, and else succeeded. m_requests sends nothing here: it only
 * builds the envelope for NewRequest.
 */
#pragma once

#include "net/rest/RestAdapter.h"

namespace game {

// RestAdapter with callbacks, one of which is called once. Each gets the answer's text, too.
class AbstractRestAdapter {
protected:
    // The other two are built from m_data, not from the moved parameter, so m_data must stay the
    // first member declared.
    explicit AbstractRestAdapter(RestAdapterData data)
        : m_data(std::move(data)), m_http(m_data.Timeout), m_requests(m_data) {}

    template <class Response>
    using SuccessHandler = std::function<void(const Response& response, const std::string& body)>;
    using ErrorHandler = std::function<void(const RestError& error, const std::string& body)>;

    engine::Json NewRequest(const std::string& userId) const { return m_requests.NewRequest(userId); }

    template <class Response>
    void DoHttpAdapterGET(const std::string& path, SuccessHandler<Response> succeeded, ErrorHandler failed) {
        Tell(m_http.Get(AddressOf(path)), std::move(succeeded), std::move(failed));
    }
    template <class Response>
    void DoHttpAdapterPOST(engine::Json request, const std::string& path, SuccessHandler<Response> succeeded,
                           ErrorHandler failed) {
        // Set on this function's own copy of the request, over whatever platform the caller put
        // there.
        request["platform"] = "android";
        Tell(m_http.Post(AddressOf(path), engine::JsonText(request), {{"Content-Type", "application/json"}}),
             std::move(succeeded), std::move(failed));
    }

private:
    std::string AddressOf(const std::string& path) const {
        // Without a service the address is empty as a whole, not a bare path such as
        // "/redeem/code".
        return m_data.ApiUrl.empty() ? "" : m_data.ApiUrl + path;
    }

    template <class Response>
    void Tell(const engine::Promise<ResponseData>& answer, SuccessHandler<Response> succeeded,
              ErrorHandler failed) {
        // The handler owns the callbacks and the secret's function instead of pointing to this
        // adapter. The secret itself is only fetched once an answer is read.
        answer.Then([secret = m_data.Secret, succeeded = std::move(succeeded),
                     failed = std::move(failed)](const ResponseData& data) {
            if (data.ErrorType != HttpError::None)
                return failed(RestUtils::ParseErrorResponse(data), data.Body);
            Response response;
            try {
                response = RestAdapter::Read<Response>(data.Body, secret());
            } catch (const RestError& error) {
                return failed(error, data.Body);
            }
            // Outside the try block on purpose: a RestError thrown by succeeded would otherwise
            // lead to a call of failed as well.
            succeeded(response, data.Body);
        });
    }

    RestAdapterData m_data;
    HttpAdapter m_http;
    RestAdapter m_requests;
};

} // namespace game
