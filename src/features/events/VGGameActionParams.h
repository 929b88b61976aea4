#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "data/Rarity.h"
#include "engine/base/Fields.h"

#include <optional>
#include <string>

namespace game {

class MatchObjectDefinition;

// Which objects an action must concern. What it doesn't name may be anything.
struct VGGameActionParams {
    std::optional<std::string> PrefabName;
    CategoryID Category = CategoryID::ANY;
    RarityID BreedRarity = RarityID::NONE;
    int Level = 0;
    int ActionStep = 0;
    std::string Chain;
    FIELDS(VGGameActionParams, PrefabName, Category, BreedRarity, Level, ActionStep, Chain)

    bool ApplyFilter(const MatchObjectDefinition* target, int actionCount, bool moreIsFine = false) const;
};

} // namespace game
