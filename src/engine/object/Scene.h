#pragma once

#include "engine/base/Event.h"
#include "engine/object/Object.h"

#include <string>
#include <string_view>
#include <vector>

// The tree of all objects. A scene is a template; loading one replaces all objects but the kept ones.
namespace engine::Scene {

// Takes effect at the start of a later frame, never inside the call.
void Load(std::string name);
const std::string& ActiveName();
bool IsChanging(); // true while the old scene's objects go
Event<const std::string&>& Loaded();

void KeepAcrossLoads(Object* object); // moves it to the top of the tree

std::vector<Object*> Roots();        // in order; kept objects first
Object* Find(std::string_view name); // the first active object of that name

// Among active objects, in scene order.
template <class T> T* FindFirst() {
    for (Object* root : Roots())
        if (T* found = root->GetInChildren<T>()) return found;
    return nullptr;
}
template <class T> std::vector<T*> FindAll() {
    std::vector<T*> all;
    for (Object* root : Roots()) {
        const std::vector<T*> found = root->GetAllInChildren<T>();
        all.insert(all.end(), found.begin(), found.end());
    }
    return all;
}

void Update(); // called by the frame loop

} // namespace engine::Scene
