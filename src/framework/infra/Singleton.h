#pragma once

#include "engine/base/Log.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Scene.h"

namespace game {

// Base of components of which a scene has one. It is looked for when first asked for, and again after its
// scene has gone.
template <class T> class Singleton : public engine::Component {
public:
    static bool Exists() {
        if (!s_instance) s_instance = engine::Scene::FindFirst<T>();
        return bool(s_instance);
    }
    // Null, and a line in the log, when the scene has none.
    static T* Instance() {
        if (!Exists())
            engine::Log::Error("An instance of " + T::StaticType().name +
                               " is needed in the scene, but there is none.");
        return s_instance;
    }

private:
    static inline engine::Ref<T> s_instance;
};

// One that can make itself where the scene has none.
template <class T> class LazySingleton : public Singleton<T> {
public:
    static void CreateIfNotExist(bool dontDestroyOnLoad) {
        if (Singleton<T>::Exists()) return;
        engine::Object* object = engine::Object::Create(T::StaticType().name);
        object->template Add<T>();
        if (dontDestroyOnLoad) engine::Scene::KeepAcrossLoads(object);
    }
};

} // namespace game
