#pragma once

#include <string>

namespace game {

class MatchObjectDefinition;

// Which nest, chest and vault belong to an egg, from their table.
class EggNestChestMap {
public:
    static void Load();
    // Null when the egg has none.
    static MatchObjectDefinition* TryGetChestDefinition(const std::string& egg);
    static MatchObjectDefinition* TryGetVaultDefinition(const std::string& egg);
};

} // namespace game
