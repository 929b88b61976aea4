#pragma once

#include <string>
#include <vector>

namespace game {

// Keeps the jeweled eggs that the player has collected, until they are opened and the bank is bought.
class VGEggBankManager {
public:
    static constexpr std::size_t MaxEggs = 6;
    static inline std::vector<std::string> CollectedEggs; // their kinds, in the order in which they came

    static bool IsFeatureActive();

    // Kinds that no longer exist are left out.
    static void LoadEggsFromSaveData(const std::vector<std::string>& eggs);
};

} // namespace game
