#pragma once

#include "features/social/backend/GameBackendModule.h"
#include "framework/services/IService.h"

#include <memory>
#include <typeindex>

namespace game {

// The game's own backend, where copies of saves lie. It has a module for each subject:
//
//   auto* saves = VGServices::GetGameBackendService()->GetModule<PersistencyGBSModule>();
class IGameBackendService : public IService {
public:
    virtual bool IsAvailable() const = 0;     // the line stands
    virtual bool IsAuthenticated() const = 0; // and this device is signed in

    template <class Module> Module* GetModule() { // null when there is none
        return static_cast<Module*>(Find(typeid(Module)));
    }
    // Wakes and starts it. There is one of each kind: a second one isn't even made.
    template <class Module> void AddModule() {
        if (!Find(typeid(Module))) Add(typeid(Module), std::make_unique<Module>());
    }

private:
    virtual AbstractGameBackendServiceModule* Find(std::type_index type) = 0;
    virtual void Add(std::type_index type, std::unique_ptr<AbstractGameBackendServiceModule> module) = 0;
};

} // namespace game
