#include "framework/services/VellHandler.h"

#include "engine/base/OrderedMap.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"

namespace game {

REGISTER_COMPONENT(GameSystem)

namespace {

struct SystemEntry {
    GameSystem* (*make)(engine::Object& root);
    engine::Ref<GameSystem> system;
    bool isInitialized = false;
};
engine::OrderedMap<std::type_index, SystemEntry>& AllSystems() {
    static engine::OrderedMap<std::type_index, SystemEntry> all;
    return all;
}

} // namespace

engine::Object* VellHandler::SystemRoot() {
    static engine::Ref<engine::Object> systems;
    if (!systems) {
        engine::Object* root = engine::Object::Create("VellHandler");
        engine::Scene::KeepAcrossLoads(root);
        systems = engine::Object::Create("[game systems]", root);
    }
    return systems;
}

void VellHandler::Register(std::type_index type, Make make) {
    AllSystems().Set(type, {make});
}

void VellHandler::Init() {
    for (auto& [type, entry] : AllSystems())
        if (!entry.system) entry = {entry.make, entry.make(*SystemRoot())};
    for (auto& [type, entry] : AllSystems()) {
        if (entry.isInitialized) continue;
        entry.system->OnInit();
        entry.isInitialized = true; // after a failure the player tries again, which starts the others
    }
}

GameSystem* VellHandler::Find(std::type_index type) {
    const SystemEntry* entry = AllSystems().Find(type);
    return entry ? entry->system.Get() : nullptr;
}

} // namespace game
