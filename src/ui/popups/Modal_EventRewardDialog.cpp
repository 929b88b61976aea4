/*
 * Fills the reward popup for one kind of object: the picture and both forms of the name come from
 * the kind's definition, the amount from the popup's own.
 */
#include "ui/popups/Modal_EventRewardDialog.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Modal_EventRewardDialog)

void Modal_EventRewardDialog::Fill(const Modal_EventRewardDefinition& definition) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(definition.Kind);
    // An unknown kind ends the filling before any widget has been touched.
    if (!kind) return Refuse();
    if (RewardImage) RewardImage->CreateLayeredObject(kind->PrefabName, true);
    // A count of 1 gives Name() and "x1", a count of 3 gives NamePlural() and "x3".
    UIUtils::SafeSetText(RewardNameText, definition.RewardCount > 1 ? kind->NamePlural() : kind->Name());
    UIUtils::SafeSetText(RewardAmountText, "x" + std::to_string(definition.RewardCount));
    UIUtils::SafeSetActive(InCamp.Get(), !Game::InHomeCampArea());
}

} // namespace game
