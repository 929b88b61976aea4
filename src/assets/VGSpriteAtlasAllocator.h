#pragma once

#include <string>

namespace game {

// Brings drawings that don't ship with the game once something shows them.
class VGSpriteAtlasAllocator {
public:
    static void Initialise();

private:
    static bool OnAtlasRequested(const std::string& drawing); // false: no bundle has it
};

} // namespace game
