/*
 * Keeps the definition beside the target, so that an order still finds objects of its kind after
 * the target itself is gone.
 */
#include "beings/dragons/DragonIntent.h"

#include "board/PlaceRules.h"
#include "board/objects/DrawnObject.h"

namespace game {

void DragonIntent::Set(DrawnObject& target, MonsterStateID actionType) {
    Target = &target;
    TargetDef = target.Definition;
    ActionType = actionType;
}

bool DragonIntent::ItemsAvailableForIntent(MonsterStateID type) const {
    return PlaceRules::Here().dragonsLiveHere && type == ActionType && TargetDef &&
           !DrawnObject::ObjectsOfKind(*TargetDef).empty();
}

} // namespace game
