#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

namespace game {

class Component_BaseAnimTween;

ENUM(MassRemovalTypeID, int, UNSET = 0, MiscParticles, ChestParticles, OrbFloatingAnim)

// On what only decorates: where more than fifteen of a kind have come to a scene, they go, and so do all
// later ones. Of chests the first sixteen keep theirs.
class CriticalMassRemoval : public engine::Component {
    COMPONENT(CriticalMassRemoval, engine::Component)
public:
    MassRemovalTypeID m_removalType = MassRemovalTypeID::UNSET;
    engine::Ref<engine::Object> m_objectToRemoveForOptimization;
    engine::Ref<Component_BaseAnimTween> m_componentToRemoveForOptimization; // of orbs: they lie still then
    FIELDS(CriticalMassRemoval, m_removalType, m_objectToRemoveForOptimization,
           m_componentToRemoveForOptimization)

    void BeginOnFirstFrame() override;

private:
    bool IsComplete() const;
    void Remove();
};

} // namespace game
