#pragma once

#include "engine/object/Object.h"

#include <typeindex>

namespace game {

// A component that lives for the whole session and is found by its class. Register it at the top of its
// source:
//
//   static const SessionSystem<ThreadQueueSystem> s_threadQueue;
class GameSystem : public engine::Component {
    COMPONENT(GameSystem, engine::Component)
public:
    virtual void OnInit() {} // once all data is loaded
};

// The root of the components that live for the whole session.
class VellHandler {
public:
    static engine::Object* SystemRoot(); // "[game systems]"

    // Makes all registered systems, in the order of their registration, and then starts them.
    static void Init();
    // Null before that, and for what isn't registered.
    template <class System> static System* GetSystem() { return static_cast<System*>(Find(typeid(System))); }

private:
    template <class System> friend class SessionSystem;
    using Make = GameSystem* (*)(engine::Object& root);
    static void Register(std::type_index type, Make make);
    static GameSystem* Find(std::type_index type);
};

template <class System> class SessionSystem {
public:
    SessionSystem() {
        VellHandler::Register(typeid(System),
                              [](engine::Object& root) -> GameSystem* { return root.Add<System>(); });
    }
};

} // namespace game
