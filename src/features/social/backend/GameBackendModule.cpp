/*
 * Carries a backend module through its life and gives it the common way to ask. Awake hands it the
 * client, Start marks it as started, and Destroy lets the client go. Ask and AskAsPlayer use the
 * client unchecked, so CanAsk or a like check must come before them. Replies with errors become
 * exceptions for onError, the others go to onReply.
 */
#include "features/social/backend/GameBackendModule.h"

#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"

namespace game {

Logger& AbstractGameBackendServiceModule::Log() const {
    // The class is polymorphic, so typeid names the derived module and each one logs under its own
    // name.
    return Logger::Factory::Create(engine::TypeName(typeid(*this)));
}

void AbstractGameBackendServiceModule::Awake(std::shared_ptr<GameBackendClient> client) {
    m_client = std::move(client);
    m_status = ModuleStatus::Awake;
    Log().Info("GameBackendService {0} module is awake!", m_name);
}
void AbstractGameBackendServiceModule::Start() {
    m_status = ModuleStatus::Started;
    Log().Info("GameBackendService {0} module is started!", m_name);
}
void AbstractGameBackendServiceModule::Destroy() {
    m_status = ModuleStatus::Destroyed;
    m_client.reset();
    Log().Info("GameBackendService {0} module is destroyed!", m_name);
}

bool AbstractGameBackendServiceModule::CanAsk(const OnError& onError) const {
    if (m_client && m_client->IsAuthenticated()) return true;
    const std::string why = m_client ? "You must authenticate to the backend service first"
                                     : m_name + " module adapter is not set.";
    if (onError) onError(GameBackendServiceException(why));
    return false;
}

void AbstractGameBackendServiceModule::Ask(const std::string& event, const Attributes& attributes,
                                           const std::string& failure, OnReply onReply,
                                           OnError onError) const {
    // Captures copies and not this, so the handler itself doesn't need the module to be alive.
    m_client->SendEvent(event, attributes, [failure, onReply, onError](const GameBackendReply& reply) {
        if (!reply.HasErrors()) return onReply(reply);
        // The message gets the prefix, while rawAsJson keeps the errors alone, so they can still
        // be parsed.
        if (onError) onError(GameBackendServiceException(failure + reply.errors, reply.errors));
    });
}

void AbstractGameBackendServiceModule::AskAsPlayer(const std::string& event, Attributes attributes,
                                                   const std::string& failure, OnReply onReply,
                                                   OnError onError) const {
    attributes.Set("ombreviaUserID", ServiceLocator::Instance().GetService<IUserService>().GetUserId());
    Ask(event, attributes, failure, std::move(onReply), std::move(onError));
}

} // namespace game
