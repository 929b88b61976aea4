#pragma once

#include "beings/dragons/DragonMissionDragonAttribute.h"
#include "beings/dragons/MonsterTypeID.h"
#include "data/Rarity.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace game {

// A family of dragons: the eggs and all levels of one merge chain.
struct DragonBreed {
    std::string id; // the term of the chain's name
    MonsterTypeID type = MonsterTypeID::NONE;
    RarityID rarity = RarityID::NONE;
    std::string shortNameKey;
    int sortOrder = 0; // in the dragon book
    std::vector<DragonMissionDragonAttribute> attributes;
};

// The breeds that there are, from their table.
struct GameData {
    static inline std::vector<DragonBreed> breeds;
    static inline std::unordered_map<std::string, DragonBreed> ChainIdToBreed; // of two with one id the later

    static void LoadBreeds();
};

} // namespace game
