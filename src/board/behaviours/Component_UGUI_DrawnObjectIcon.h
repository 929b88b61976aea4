#pragma once

#include "engine/draw/Material.h"
#include "engine/ui/CanvasPart.h"

#include <string>

namespace game {

class DrawnObject;

// Shows a board object inside a piece of the interface.
class Component_UGUI_DrawnObjectIcon : public engine::CanvasPart {
    COMPONENT(Component_UGUI_DrawnObjectIcon, engine::CanvasPart)
public:
    struct Look {
        bool removeParticleSystems = false, removeShadows = true;
        bool killTweens = false; // it keeps still
        float scale = 1;         // of the room that it fills
    };

    std::string PrefabName; // what it shows from the start; empty: nothing
    FIELDS(Component_UGUI_DrawnObjectIcon, PrefabName)

    // By the name of its template; the same name again changes nothing. Null when there is none.
    DrawnObject* CreateLayeredObject(const std::string& prefabName, const Look& look);
    DrawnObject* CreateLayeredObject(const std::string& prefabName, bool removeParticleSystems = false) {
        return CreateLayeredObject(prefabName, Look{.removeParticleSystems = removeParticleSystems});
    }
    void Unload();

    // Of what it shows now.
    void SetColor(engine::Color color);
    void SetAlpha(float alpha);
    void SetMaterial(const engine::MaterialPtr& material);

    void SetUpOnCreate() override;

private:
    DrawnObject* Shown() const;
};

} // namespace game
