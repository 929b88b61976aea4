#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

#include <string>

namespace game {

// Stands on fogged ground of the dragon house, and goes up in a little cloud once the fog has opened.
class Component_DeadFogDecoration : public engine::Component {
    COMPONENT(Component_DeadFogDecoration, engine::Component)

public:
    float DelaySeconds = 0.3f;
    std::string FogClearedEffect = "ParticleRoot_FogCleared_DH_Decor";
    FIELDS(Component_DeadFogDecoration, DelaySeconds, FogClearedEffect)

    void SetUpOnCreate() override { Show(false); }
    void Show(bool show);
    static engine::Routine PlayFxRoutine(engine::Ref<Component_DeadFogDecoration> decoration);
};

} // namespace game
