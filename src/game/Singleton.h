#pragma once

#include "engine/base/Log.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Scene.h"

namespace game {

// Base of components of which a scene has one.
template <class T> class Singleton : public engine::Component {
public:
    static bool Exists() {
        if (!s_instance) s_instance = engine::Scene::FindFirst<T>();
        return bool(s_instance);
    }
    // Null, and a line in the log, when the scene has none.
    static T* Instance() {
        if (!Exists())
            engine::Log::Error("An instance of " + T::StaticType().name + " is needed in the scene, but there is none.");
        return s_instance;
    }

private:
    static inline engine::Ref<T> s_instance;
};

} // namespace game
