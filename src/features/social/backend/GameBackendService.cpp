/*
 * Sets up the backend modules around one shared client, starts the connection and the sign-in, and
 * takes it all down again. Start adds the modules before it looks one up to authenticate; Add
 * wakes a module with the client and files it by type, where Find gets it. The lookups at the end
 * go through the service and give null when it or the module is missing.
 */
#include "features/social/backend/GameBackendService.h"

#include "features/social/backend/AuthenticationGBSModule.h"
#include "features/social/backend/CommonGBSModule.h"
#include "features/social/backend/HCSocialGBSModule.h"
#include "features/social/backend/PersistencyGBSModule.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"

namespace game {

static constexpr char k_sdkVersion[] = "4.0.1";

void GameBackendService::Start() {
    Log().Info("GameBackendService version {0}, its client's {1}", k_sdkVersion, ApplicationInfo::Version());
    AddModule<AuthenticationGBSModule>();
    AddModule<CommonGBSModule>();
    AddModule<PersistencyGBSModule>();
    AddModule<HCSocialGBSModule>();
    // Without a backend address Connect posts its report instead of giving it at once, so
    // Authenticate, called next, is already listening when it comes.
    m_client->Connect();
    GetModule<AuthenticationGBSModule>()->Authenticate(
        [this] { Log().Debug("GameSparks authentication succeeded."); },
        [this](const GameBackendServiceException& error) {
            Log().Warn("GameSparks authentication failed. ", error);
        });
}

void GameBackendService::Destroy() {
    // The modules must let go of the client first: its pending answers reach it through a weak
    // pointer, which expires when the last holder is gone.
    for (const auto& [type, module] : m_modules) module->Destroy();
    m_modules.Clear();
    m_client = std::make_shared<GameBackendClient>(); // the old one hands on no answer any more
}

AbstractGameBackendServiceModule* GameBackendService::Find(std::type_index type) {
    const auto* found = m_modules.Find(type);
    return found ? found->get() : nullptr;
}

void GameBackendService::Add(std::type_index type, std::unique_ptr<AbstractGameBackendServiceModule> module) {
    // Awake comes first, so that an overridden Start finds the client set. The module is stored
    // last, so Find can't see it during its own Start.
    module->Awake(m_client);
    module->Start();
    m_modules.Set(type, std::move(module));
}

template <class Module> static Module* FindBackendModule() {
    IGameBackendService* backend = VGServices::GetGameBackendService();
    return backend ? backend->GetModule<Module>() : nullptr;
}
AuthenticationGBSModule* GameBackendModules::AuthenticationModule() {
    return FindBackendModule<AuthenticationGBSModule>();
}
CommonGBSModule* GameBackendModules::CommonModule() {
    return FindBackendModule<CommonGBSModule>();
}
PersistencyGBSModule* GameBackendModules::PersistencyModule() {
    return FindBackendModule<PersistencyGBSModule>();
}

} // namespace game
