#pragma once

#include "features/egg_bank/VGEggBankExperiment.h"

#include <string>
#include <vector>

namespace game {

// What the egg bank leaves to chance.
class VGEggBankItemDropManager {
public:
    // The kinds of the eggs that come with such a gift: none while the bank is off or dragon power is
    // missing.
    static std::vector<std::string> TrySpawnEggBankItems(VGEggBankItemDropEvent event);
    static int GetSpawnedEggCount(VGEggBankItemDropEvent event);

    // What a slot gives this time; "" when there is nothing for it.
    static std::string DrawContent(EggContentSlot slot, const EggContent& content);

    static std::vector<std::string> GetRandomMysteryEggLoot(); // so many of one kind
};

} // namespace game
