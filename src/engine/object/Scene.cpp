/*
 * Keeps the tops of the object tree and changes scenes. Load only notes a name; Update later
 * destroys the old scene's roots, creates the template of that name and tells the Loaded
 * listeners. Kept roots stand in a list of their own, which Update leaves alone.
 */
#include "engine/object/Scene.h"

#include "engine/base/Log.h"
#include "engine/object/Frame.h"
#include "engine/object/SceneRoots.h"
#include "engine/object/Template.h"

#include <optional>

namespace engine {

SceneRoots& SceneRoots::Instance() {
    static SceneRoots roots;
    return roots;
}

void SceneRoots::Keep(Object* object) {
    // Held first, so that the object can't lose its last Hold between leaving its old place and
    // entering kept.
    const Hold<Object> held(object);
    object->SetParent(nullptr);
    object->Detach();
    kept.push_back(held);
}

namespace Scene {
namespace {

std::optional<std::string> s_next;
std::string s_activeScene;
bool s_changing = false;

Object* FindNamed(Object* object, std::string_view name) {
    // Skips the whole branch, as nothing below an inactive object is active.
    if (!object->IsActiveInScene()) return nullptr;
    if (object->Name() == name) return object;
    for (const auto& child : object->Children())
        if (Object* found = FindNamed(child.Get(), name)) return found;
    return nullptr;
}

} // namespace

void Load(std::string name) {
    s_next = std::move(name);
}
const std::string& ActiveName() {
    return s_activeScene;
}
bool IsChanging() {
    return s_changing;
}

Event<const std::string&>& Loaded() {
    static Event<const std::string&> loaded;
    return loaded;
}

void KeepAcrossLoads(Object* object) {
    SceneRoots::Instance().Keep(object);
}

std::vector<Object*> Roots() {
    std::vector<Object*> roots;
    for (const auto& object : SceneRoots::Instance().kept) roots.push_back(object.Get());
    for (const auto& object : SceneRoots::Instance().scene) roots.push_back(object.Get());
    return roots;
}

Object* Find(std::string_view name) {
    for (Object* root : Roots())
        if (Object* found = FindNamed(root, name)) return found;
    return nullptr;
}

void Update() {
    if (!s_next) return;
    // Emptied before the work starts, so a Load called from a hook or a Loaded listener stays for
    // the next Update.
    const std::string name = *std::exchange(s_next, std::nullopt);

    s_changing = true;
    // The loop relies on Destroy taking the root out of this list at once.
    auto& scene = SceneRoots::Instance().scene;
    while (!scene.empty()) Destroy(scene.back().Get());
    RemoveDestroyed();
    s_changing = false;

    // Set before the template is created, so that hooks of the new objects already see the new
    // name.
    s_activeScene = name;
    Template::RequireSound(name); // nothing can go on in an empty place
    Template::Create(name);
    Loaded()(name);
}

} // namespace Scene
} // namespace engine
