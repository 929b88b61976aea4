#pragma once

#include "engine/ui/CanvasPart.h"

#include <string>

namespace game {

// Shows a board object inside a piece of the interface.
class Component_UGUI_DrawnObjectIcon : public engine::CanvasPart {
    COMPONENT(Component_UGUI_DrawnObjectIcon, engine::CanvasPart)
public:
    // By the name of its template; the same name again changes nothing.
    void CreateLayeredObject(const std::string& prefabName, bool removeParticleSystems = false);
    void Unload();
};

} // namespace game
