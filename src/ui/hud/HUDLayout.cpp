/*
 * Switches the containers of the heads-up display to suit the current place, through a list of
 * living layouts that the static calls walk.
 */
#include "ui/hud/HUDLayout.h"

#include "engine/object/Register.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(HUDLayout)

static std::vector<HUDLayout*> s_layouts; // hidden ones too
static bool s_areVisible = true;

void HUDLayout::SetUpOnCreate() {
    s_layouts.push_back(this);
    // A layout created late catches up with the state and visibility set before it existed.
    ShowFor(UIPanelManager::CurrentState());
    if (!s_areVisible) Owner()->SetActive(false);
}
void HUDLayout::OnDestroyed() {
    std::erase(s_layouts, this);
}

void HUDLayout::ShowFor(UIPanelManager::State state) {
    // An object listed under several places gets the same answer each time, as only the shown
    // place's list decides.
    const auto* shown = containers.Find(EnumName(state));
    for (const auto& [place, objects] : containers)
        for (const Ref<Object>& object : objects)
            if (object) object->SetActive(shown && std::ranges::find(*shown, object) != shown->end());
}

void HUDLayout::ShowAllFor(UIPanelManager::State state) {
    // Walks a copy, because switching objects may create or destroy layouts and so change the
    // list.
    for (HUDLayout* layout : std::vector(s_layouts)) layout->ShowFor(state);
}
void HUDLayout::SetAllVisible(bool visible) {
    s_areVisible = visible;
    for (HUDLayout* layout : std::vector(s_layouts)) layout->Owner()->SetActive(visible);
}

} // namespace game
