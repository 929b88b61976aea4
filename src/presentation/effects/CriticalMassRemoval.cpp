#include "presentation/effects/CriticalMassRemoval.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/anim/Component_BaseAnimTween.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "ui/GuiManager.h"

#include <map>
#include <vector>

namespace game {

REGISTER_COMPONENT(CriticalMassRemoval)

struct Decorations {
    std::vector<engine::Ref<CriticalMassRemoval>> seen; // also those that have gone meanwhile
    bool areTooMany = false;
};
static std::map<MassRemovalTypeID, Decorations> s_decorations;
[[maybe_unused]] static const bool s_decorationsAreCountedByScene =
    (engine::Scene::Loaded() += [](const std::string&) { s_decorations.clear(); }, true);

bool CriticalMassRemoval::IsComplete() const {
    if (m_removalType == MassRemovalTypeID::UNSET)
        GuiManager::ErrorMessage("Found a CriticalMassRemoval component on " + Name() +
                                 " without having a removal type set on it.");
    else if (m_removalType == MassRemovalTypeID::OrbFloatingAnim ? !m_componentToRemoveForOptimization
                                                                 : !m_objectToRemoveForOptimization)
        GuiManager::ErrorMessage("The CriticalMassRemoval component on " + Name() + " has nothing to remove");
    else
        return true;
    return false;
}

void CriticalMassRemoval::Remove() {
    if (m_removalType == MassRemovalTypeID::OrbFloatingAnim) {
        if (m_componentToRemoveForOptimization) m_componentToRemoveForOptimization->DisableAnim();
    } else
        Destroy(m_objectToRemoveForOptimization);
}

void CriticalMassRemoval::BeginOnFirstFrame() {
    constexpr std::size_t K_REMOVE_AT_COUNT = 15;
    const auto* object = Get<DrawnObject>();
    if ((object && object->IsIcon) || !IsComplete()) return;
    Decorations& decorations = s_decorations[m_removalType];
    if (decorations.areTooMany) return Remove();
    decorations.seen.emplace_back(this);
    decorations.areTooMany = decorations.seen.size() > K_REMOVE_AT_COUNT;
    if (!decorations.areTooMany || m_removalType == MassRemovalTypeID::ChestParticles) return;
    for (const auto& decoration : std::exchange(decorations.seen, {}))
        if (decoration) decoration->Remove();
}

} // namespace game
