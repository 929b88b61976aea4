/*
 * Holds the part of the social module that doesn't depend on the request's type. The header's Send
 * asks here for the player's id, the request's class name and the reason it can't go out, then
 * gives its JSON to SendText. That logs the outcome and hands the reply back to Send, which reads
 * it through ResponseData.
 */
#include "features/social/backend/HCSocialGBSModule.h"

#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"

using engine::Json;

namespace game {

std::string HCSocialGBSModule::PlayerId() {
    return ServiceLocator::Instance().GetService<IUserService>().GetUserId();
}

std::string HCSocialGBSModule::ClassName(const std::type_info& type) {
    const std::string whole = engine::TypeName(type);
    // Without a dot rfind gives npos, and npos + 1 wraps to 0, so "game.BlockPlayerRequest" and a
    // bare "BlockPlayerRequest" both give "BlockPlayerRequest".
    return whole.substr(whole.rfind('.') + 1);
}

// The texts end open: Send adds the module, the request's name and the closing bracket.
std::string HCSocialGBSModule::WhyNot(bool isComplete) const {
    if (!Client()) return "Adapter is not set on module. [module:";
    if (!Client()->IsAuthenticated()) return "You must authenticate to the backend service first. [module:";
    return isComplete ? ""
                      : "Request cannot be valdiated. [module:"; // spelled so, as logs are searched for it
}

void HCSocialGBSModule::SendText(const std::string& event, const std::string& operation, const Json& request,
                                 std::function<void(const GameBackendReply&)> onReply, OnError onError) {
    Logger& log = Log();
    const auto hear = [&log, operation, onReply = std::move(onReply)](const GameBackendReply& reply) {
        if (operation != "GetPlayerCampData") // a whole camp
            log.Info("Finished calling {0}: \n\t- Response: {1}", operation,
                     engine::JsonText(reply.Result()));
        onReply(reply);
    };
    const auto fail = [&log, operation, onError = std::move(onError)](const auto& error) {
        log.Info("Finished calling {0} with error: \n\t- Error Response: {1}", operation, error.rawAsJson);
        onError(error);
    };
    // The request travels as text inside requestData, not as nested JSON.
    Ask(event, {{"requestData", engine::JsonText(request)}},
        "Finished calling " + operation + " with error! Error details: ", hear, fail);
}

const Json& HCSocialGBSModule::ResponseData(const GameBackendReply& reply) {
    const Json& data = reply.Data();
    // Send catches this and turns it into a call of the request's ErrorCallback.
    if (!data.is_object() || !data.contains("responseData") || !data["responseData"].is_object())
        throw engine::JsonError("it has no data");
    return data["responseData"];
}

} // namespace game
