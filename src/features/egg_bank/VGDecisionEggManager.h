#pragma once

#include "features/egg_bank/EggContent.h"

#include <array>
#include <string>

namespace game {

// What decision eggs offer. It stays the same for an egg, however often the player looks, until he has
// chosen.
class VGDecisionEggManager {
public:
    using Choices = std::array<std::string, 3>; // different kinds; "" where nothing was found

    static const Choices& ChoicesOf(const std::string& eggId, const EggContent& content);
    static void ClearCache(const std::string& eggId);
};

} // namespace game
