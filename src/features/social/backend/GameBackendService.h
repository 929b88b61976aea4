/*
 * Owns the client that talks to the game backend and the modules that work over it, filed by their
 * type. Whether the backend can be reached and whether the player is signed in are asked of that
 * client each time, so the service keeps no copy of either state.
 */
#pragma once

#include "features/social/backend/IGameBackendService.h"
#include "framework/services/AbstractService.h"

namespace game {

class GameBackendService : public AbstractService, public IGameBackendService {
public:
    void Start() override;
    void Destroy() override;

    bool IsAvailable() const override { return m_client->IsAvailable(); }
    bool IsAuthenticated() const override { return m_client->IsAuthenticated(); }

private:
    AbstractGameBackendServiceModule* Find(std::type_index type) override;
    void Add(std::type_index type, std::unique_ptr<AbstractGameBackendServiceModule> module) override;

    // Made together with the service, since both queries above use it without a null check.
    std::shared_ptr<GameBackendClient> m_client = std::make_shared<GameBackendClient>();
    engine::OrderedMap<std::type_index, std::unique_ptr<AbstractGameBackendServiceModule>> m_modules;
};

// The modules by short names. Null until the service has started.
class AuthenticationGBSModule;
class CommonGBSModule;
class PersistencyGBSModule;
namespace GameBackendModules {
AuthenticationGBSModule* AuthenticationModule();
CommonGBSModule* CommonModule();
PersistencyGBSModule* PersistencyModule();
} // namespace GameBackendModules

} // namespace game
