#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class StateSwitch;
}

namespace game {

class DensEmblemContainer;

// The button that opens the dens: it wears the emblem of the player's den.
class DensHUDButton : public engine::Component {
    COMPONENT(DensHUDButton, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look; // "Emblem", "NoDen", "Banned"
    engine::Ref<DensEmblemContainer> Emblem;
    FIELDS(DensHUDButton, Look, Emblem)

    static void Refresh(); // draws it anew

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Show();
};

} // namespace game
