#include "engine/anim/StateSwitch.h"

#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(StateSwitch)

void StateSwitch::SetUpOnCreate() {
    if (!m_state && !start.empty()) SetState(start);
}

void StateSwitch::SetState(const std::string& name) {
    if (m_state == name) return;
    if (states.IsEmpty())
        for (const auto& child : Owner()->Children()) states[child->Name()].push_back(child.Get());
    // One without any states only remembers. All others may be told to show nothing.
    if (!states.IsEmpty() && !name.empty() && !states.Contains(name)) {
        Log::Warning("\"" + Name() + "\" has no state \"" + name + "\"");
        return;
    }
    m_state = name;
    // First hidden, then shown: an object may belong to several states.
    for (const auto& [state, objects] : states)
        for (const Ref<Object>& object : objects)
            if (state != name && object) object->SetActive(false);
    if (const auto* shown = states.Find(name))
        for (const Ref<Object>& object : *shown)
            if (object) object->SetActive(true);
}

} // namespace engine
