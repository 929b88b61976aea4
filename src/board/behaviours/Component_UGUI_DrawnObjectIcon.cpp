#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_DrawnObjectIcon)

void Component_UGUI_DrawnObjectIcon::CreateLayeredObject(const std::string& prefabName,
                                                         bool removeParticleSystems) {
    const DrawnObject* icon = DrawnObject::CreateIcon_ForNGUI(
        prefabName, {.container = Owner()->GetOrAdd<Component_NGUI_DrawnObjectIcon>(),
                     .anchorToBottomOfBounds = false,
                     .removeParticleSystems = removeParticleSystems});
    if (icon) Globals::RemoveShadows(*icon->Root());
}

void Component_UGUI_DrawnObjectIcon::Unload() {
    if (auto* icon = Get<Component_NGUI_DrawnObjectIcon>()) icon->ClearDrawnObject();
}

} // namespace game
