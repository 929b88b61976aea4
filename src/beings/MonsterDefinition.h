#pragma once

#include "board/objects/MatchObjectDefinition.h"

namespace game {

// A kind of dragon.
class MonsterDefinition : public MatchObjectDefinition {
public:
    MonsterDefinition() { Type = MatchObjectDefinitionTypeID::Monster; }

    int WorkCapacity = 0; // what it does before it has to sleep
};

} // namespace game
