#include "game/VellHandler.h"

#include "engine/object/Object.h"
#include "engine/object/Scene.h"

namespace game {

engine::Object* VellHandler::SystemRoot() {
    static engine::Ref<engine::Object> systems;
    if (!systems) {
        engine::Object* root = engine::Object::Create("VellHandler");
        engine::Scene::KeepAcrossLoads(root);
        systems = engine::Object::Create("[game systems]", root);
    }
    return systems;
}

} // namespace game
