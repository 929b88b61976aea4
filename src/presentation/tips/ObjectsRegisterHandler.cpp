/*
 * Keeps a table from id to the interface piece that is enabled under it, so that tips can find a
 * piece and its position. Pieces enter and leave the table as they are enabled and disabled; the
 * table holds plain pointers and owns nothing.
 */
#include "presentation/tips/ObjectsRegisterHandler.h"

#include "engine/base/Log.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/GuiManager.h"

#include <unordered_map>

namespace game {

REGISTER_COMPONENT(Component_RegisterObject)
REGISTER_COMPONENT(Component_CustomTomeTip_IconHighlight)

static std::unordered_map<std::string, Component_RegisterObject*> s_registeredObjects;

engine::Vec3 Component_RegisterObject::Position() const {
    return (_pivot ? _pivot.Get() : Owner())->Position();
}

void Component_RegisterObject::OnEnabled() {
    if (_registerID.empty()) engine::Log::Error(Name() + " doesn't have _registerID defined.");
    // The first holder of an id keeps it; a second one is only logged.
    if (!s_registeredObjects.try_emplace(_registerID, this).second)
        engine::Log::Error(_registerID + " already registered.");
}
void Component_RegisterObject::OnDisabled() {
    const auto found = s_registeredObjects.find(_registerID);
    // A duplicate that never got into the table must not remove the entry of the one that did.
    if (found != s_registeredObjects.end() && found->second == this) s_registeredObjects.erase(found);
}

Component_RegisterObject* ObjectsRegisterHandler::GetObject(const std::string& id) {
    const auto found = s_registeredObjects.find(id);
    if (found != s_registeredObjects.end()) return found->second;
    engine::Log::Error(id + " not registered.");
    return nullptr;
}

void Component_CustomTomeTip_IconHighlight::ExecuteOnStartStep() {
    constexpr int k_abovePopups = 15;
    auto* canvas = Owner()->GetOrAdd<engine::Canvas>();
    canvas->sortingLayer = GuiManager::k_SortingLayer_UI;
    canvas->sortingOrder = k_abovePopups;
    Owner()->GetOrAdd<engine::CanvasGroup>()->interactable = false;
}
void Component_CustomTomeTip_IconHighlight::ExecuteOnEndStep() {
    Destroy(Get<engine::Canvas>());
    // The canvas goes, but the group stays on the object and only takes touches again.
    if (auto* group = Get<engine::CanvasGroup>()) group->interactable = true;
}

} // namespace game
