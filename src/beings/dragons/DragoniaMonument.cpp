/*
 * Sets at the start how much work the monument needs, and replaces it with the next of its chain
 * once WorkableOn says that this is done. The work comes from dragons, which the player sends from
 * a dialog after a tap.
 */
#include "beings/dragons/DragoniaMonument.h"

#include "beings/WorkableOn.h"
#include "beings/dragons/Monster.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DragoniaMonument)

void DragoniaMonument::BeginOnFirstFrame() {
    static constexpr float k_workRequiredPerLevel[] = {0,    10,   100,  200,   400,   1000,  2000,
                                                       3500, 5000, 7500, 10000, 15000, 25000, 50000};
    const int last = int(std::size(k_workRequiredPerLevel)) - 1;
    // The table ends at level 13: level 15 needs 50000 as well, and a negative level counts as 0.
    const int level = std::clamp(Get<DrawnObject>()->Definition->ItemLevel, 0, last);
    Get<WorkableOn>()->Init(k_workRequiredPerLevel[level]);
}

void DragoniaMonument::Tick() {
    if (!Get<WorkableOn>()->Done()) return;
    auto& monument = *Get<DrawnObject>();
    const DiscoveryChain* chain = monument.Definition->ChainObj;
    // Without a chain, or when the chain gives no next one, the finished monument stays as it is.
    if (MatchObjectDefinition* next = chain ? chain->GetNextAfter(*monument.Definition) : nullptr)
        monument.DestroyAndReplaceWith(*next, false, ItemSource::FromLoot(monument.GetOriginalPrefabName()),
                                       true);
}

void DragoniaMonument::Tapped() {
    // The monument may go while the dialog is open, so the button holds a Ref and checks it
    // instead of capturing this.
    const auto send = [monument = engine::Ref<DrawnObject>(Get<DrawnObject>())] {
        if (monument) Monster::SendAllAvailableToWorkOn(*monument);
    };
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Dialog_Monument_Title", "Script/Dialog_Monument_Body",
                           "Script/Button_SendDragons", true, send),
                       PopupAdditionMode::STACK);
}

static const bool s_monumentTap = CustomCalls::OnObject("CustomCall_TapMonument", [](DrawnObject* object) {
    if (auto* monument = object->Get<DragoniaMonument>()) monument->Tapped();
});

} // namespace game
