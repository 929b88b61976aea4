#pragma once

#include "engine/json/JsonMapping.h"
#include "features/social/backend/GameBackendModule.h"
#include "features/social/backend/HCSocialRecords.h"

namespace game {

// The older way to friends and gifts, over the game backend. The kind of request says what is done:
//
//   BlockPlayerRequest request;
//   request.VGClientIDToBlock = id;
//   request.SuccessCallback = ...;
//   module.Send(request);
class HCSocialGBSModule : public AbstractGameBackendServiceModule {
public:
    HCSocialGBSModule() : AbstractGameBackendServiceModule("Halcyra Social GameBackendService") {}

    // One of the request's callbacks hears what came of it. What can't be sent fails at once.
    template <class Request> void Send(Request request);

private:
    std::string WhyNot(bool isComplete) const; // "" when it can be sent
    static std::string PlayerId();
    static std::string ClassName(const std::type_info& type);
    void SendText(const std::string& event, const std::string& operation, const engine::Json& request,
                  std::function<void(const GameBackendReply&)> onReply, OnError onError);
    static const engine::Json& ResponseData(const GameBackendReply& reply); // throws JsonError
};

template <class Request> void HCSocialGBSModule::Send(Request request) {
    using Response = typename Request::Response;
    request.RequesterVGClientID = PlayerId();
    const std::string name = ClassName(typeid(Request));
    const auto fail = [onError = request.ErrorCallback](const GameBackendServiceException& error) {
        if (onError) onError(error);
    };
    const bool isSigned = !request.RequesterVGClientID.empty() && request.RequestTimestamp > 0;
    if (const std::string why = WhyNot(request.IsComplete() && isSigned); !why.empty())
        return fail(GameBackendServiceException(why + "HCSocialGBSModule][request:" + name + "]"));
    std::string operation = name.substr(0, name.size() - (name.ends_with("GBSRequest") ? 10 : 7));
    if (operation == "RespondGiftRequestBulk") operation = Request::k_event; // as logs are searched for it
    SendText(
        Request::k_event, operation, engine::ToJson(request),
        [onSuccess = request.SuccessCallback, fail, operation](const GameBackendReply& reply) {
            Response response;
            try {
                engine::FillFromJson(ResponseData(reply), response);
                engine::FillFromJson(reply.Result().value("status", engine::Json()), response.Status);
                engine::FillFromJson(reply.Result().value("type", engine::Json()), response.Type);
            } catch (const engine::JsonError& error) {
                return fail(GameBackendServiceException("The reply to " + operation +
                                                        " can't be read: " + error.what()));
            }
            if (onSuccess) onSuccess(response);
        },
        fail);
}

} // namespace game
