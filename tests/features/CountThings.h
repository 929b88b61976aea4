#pragma once

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <algorithm>
#include <string>

namespace game {

// How many of a kind the player has on the board. Those in bubbles count, too.
inline int CountThings(const std::string& kind) {
    int count = DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    for (const DrawnObject* object : DrawnObject::All())
        if (const auto* orb = object->Get<LootOrb>()) count += int(std::ranges::count(orb->Inside(), kind));
    return count;
}

} // namespace game
