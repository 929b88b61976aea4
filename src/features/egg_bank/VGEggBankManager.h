#pragma once

#include "engine/base/News.h"
#include "features/egg_bank/VGEggBankExperiment.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;
class ExcelTextDataObject;

// Keeps the jeweled eggs that the player has collected. They are opened there one by one; then all that was
// in them can be bought together. What changes in the bank is saved with the board.
class VGEggBankManager {
public:
    static constexpr std::size_t MaxEggs = 6;
    static constexpr const char* k_unopenedEgg = "JeweledEggNormal";
    static constexpr const char* k_decisionEgg = "JeweledEggDecision";

    // In the order in which they came: the kind of the egg or, once it was opened, of what was in it.
    static inline std::vector<std::string> CollectedEggs;
    static engine::News<>& Updated();

    static const VGEggBankExperiment& Config();
    static bool IsFeatureActive();
    static int GetFeatureThreshold(); // the dragon power that it needs
    static EggContent ParseEggContent(const ExcelTextDataObject& table);
    static EggContent UsualContent(); // for where an answer names nothing that exists

    static bool AddEgg(); // false when it is full
    static bool IsFull() { return CollectedEggs.size() == MaxEggs; }
    static bool IsDecision(const std::string& kind); // an egg that offers a choice
    static bool CanOpen(const std::string& kind) { return kind == k_unopenedEgg || IsDecision(kind); }
    static int EggsToOpen();

    // An unopened egg shows what is in it, a decision egg becomes what was chosen. Each only once.
    static bool Open(std::size_t egg);
    static bool Decide(std::size_t egg, const std::string& chosen);

    // Everything at once, and a mystery egg besides when the bank was full. Null when it can't be had now.
    static int GetCost();
    static DrawnObject* Buy();

    // Kinds that this version of the tables lacks, and eggs beyond the last place, wait in the save.
    static void LoadEggsFromSaveData(const std::vector<std::string>& eggs);
};

} // namespace game
