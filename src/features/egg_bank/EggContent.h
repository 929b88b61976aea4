#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "framework/infra/VGJson.h"

#include <string>
#include <vector>

namespace game {

// An egg that is opened gives something from Unopened. A decision egg offers one thing from each of the
// others.
ENUM(EggContentSlot, int, None = 0, Unopened, Decision1, Decision2, Decision3)

ENUM(SpecialSelector, int, None = 0,
     Dupe,       // another of what the bank holds
     Unweighted, // one of those that the player has bought before
     Weighted,   // the same, the more likely the more often he did
     CampDupe)   // another of what stands in the camp

struct VGEggContentData {
    std::string Type; // a kind of objects, or categories with commas between them
    SpecialSelector Selector = SpecialSelector::None;
    float Chance = 0; // in proportion to the slot's others
    FIELDS(VGEggContentData, Type, Selector, Chance)
};
using EggContent = ReadableMembers<EggContentSlot, ReadableEntries<VGEggContentData>>;

} // namespace game
