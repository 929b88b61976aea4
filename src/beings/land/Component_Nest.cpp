/*
 * Keeps the eggs shown in a nest in step with its remaining taps, on the first frame and at each
 * tap call.
 */
#include "beings/land/Component_Nest.h"

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_Nest)

static const bool s_nestTap = CustomCalls::OnObject("CustomCall_EggNestTapped", [](DrawnObject* object) {
    if (auto* nest = object->Get<Component_Nest>()) nest->UpdateEggVisibility(object->m_tapsLeft);
});

// Icons have no taps, and show all.
void Component_Nest::BeginOnFirstFrame() {
    const auto* object = Get<DrawnObject>();
    if (object->m_tapsLeft > 0) UpdateEggVisibility(object->m_tapsLeft);
}

void Component_Nest::UpdateEggVisibility(int eggsLeftInNest) {
    // With three eggs and two taps left, the first two are shown and the third is hidden. Empty
    // references use up no tap.
    for (const auto& egg : m_eggGameObjectRenderers)
        if (egg) egg->SetActive(eggsLeftInNest-- > 0);
}

} // namespace game
