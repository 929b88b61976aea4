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
    return whole.substr(whole.rfind('.') + 1);
}

std::string HCSocialGBSModule::WhyNot(bool isComplete) const {
    if (!Client()) return "Adapter is not set on module. [module:";
    if (!Client()->IsAuthenticated()) return "You must authenticate to the backend service first. [module:";
    return isComplete ? ""
                      : "Request cannot be valdiated. [module:"; // spelled so, as logs are searched for it
}

void HCSocialGBSModule::SendText(const std::string& event, const std::string& operation, const Json& request,
                                 std::function<void(const GameBackendReply&)> onReply, OnError onError) {
    Ask(event, {{"requestData", engine::JsonText(request)}},
        "Finished calling " + operation + " with error! Error details: ", std::move(onReply),
        std::move(onError));
}

const Json& HCSocialGBSModule::ResponseData(const GameBackendReply& reply) {
    const Json& data = reply.Data();
    if (!data.is_object() || !data.contains("responseData") || !data["responseData"].is_object())
        throw engine::JsonError("it has no data");
    return data["responseData"];
}

} // namespace game
