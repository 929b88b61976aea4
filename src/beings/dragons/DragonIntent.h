#pragma once

#include "beings/dragons/MonsterStateID.h"
#include "engine/object/Ref.h"

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// The last order that the player gave a dragon. In the camp it goes on with that kind of object by itself.
struct DragonIntent {
    engine::Ref<DrawnObject> Target;
    const MatchObjectDefinition* TargetDef = nullptr;
    MonsterStateID ActionType = MonsterStateID::Idle;

    void Set(DrawnObject& target, MonsterStateID actionType);
    bool ItemsAvailableForIntent(MonsterStateID type) const; // here and now
};

} // namespace game
