#pragma once

#include "data/Boosts.h"

#include <string>

namespace game {

struct SeasonQuestData;
struct SeasonQuestRewardData;

// The season's numbers and pictures, the same in all its windows.
class SeasonUIHelper {
public:
    // "+25%". Storage is the whole factor: 150 gives "x1.5".
    static std::string FormatBoostValue(SeasonQuestRewardType type, int percent);
    static std::string FormatBoost(SeasonQuestRewardType type); // as it is now
    static const char* BoostTitle(SeasonQuestRewardType type);  // terms
    static const char* BoostDescription(SeasonQuestRewardType type);

    static std::string NameOf(const SeasonQuestRewardData& reward);
    static std::string IconOf(const SeasonQuestData& quest); // a drawing for what it asks
    static void ShowSeason();                                // the season's window
};

} // namespace game
