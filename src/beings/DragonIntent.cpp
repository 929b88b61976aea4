/*
 * Remembers what a dragon was last set to do, and tells whether objects of that kind are still
 * there, whichever one was the target.
 */
#include "beings/DragonIntent.h"

#include "board/objects/DrawnObject.h"
#include "game/Game.h"

namespace game {

void DragonIntent::Set(DrawnObject& target, MonsterStateID actionType) {
    Target = &target;
    TargetDef = target.Definition;
    ActionType = actionType;
}

bool DragonIntent::ItemsAvailableForIntent(MonsterStateID type) const {
    return Game::InAHomeArea() && type == ActionType && TargetDef &&
           !DrawnObject::ObjectsOfKind(*TargetDef).empty();
}

} // namespace game
