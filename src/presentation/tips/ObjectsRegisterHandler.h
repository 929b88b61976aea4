#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <string>

namespace game {

// A piece of the interface that tips can point at, by its id.
class Component_RegisterObject : public engine::Component {
    COMPONENT(Component_RegisterObject, engine::Component)
public:
    std::string _registerID;
    engine::Ref<engine::Object> _pivot; // the point to aim at; none: its own place
    FIELDS(Component_RegisterObject, _registerID, _pivot)

    engine::Vec3 Position() const;
    virtual void ExecuteOnStartStep() {} // a page of a tip points at it
    virtual void ExecuteOnEndStep() {}

    void OnEnabled() override;
    void OnDisabled() override;
};

// Those that are on the screen now.
class ObjectsRegisterHandler {
public:
    // Null, and a line in the log, when there is none.
    static Component_RegisterObject* GetObject(const std::string& id);
};

// Stands out while a tip points at it, and takes no touches.
class Component_CustomTomeTip_IconHighlight : public Component_RegisterObject {
    COMPONENT(Component_CustomTomeTip_IconHighlight, Component_RegisterObject)
public:
    void ExecuteOnStartStep() override;
    void ExecuteOnEndStep() override;
};

} // namespace game
