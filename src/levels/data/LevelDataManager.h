#pragma once

#include "save/records/SaveData_HomeStats.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

struct LevelData;

// All levels, and what the player achieved in them together.
class LevelDataManager {
public:
    static void LoadLevelData();                        // after the kinds of objects and the saves
    static LevelData* Find(const std::string& levelID); // null when there is none
    static std::shared_ptr<LevelData> Get(const std::string& levelID); // the same, to be played
    static const std::vector<std::shared_ptr<LevelData>>& All();       // in the order of the table

    // An event's level once more, under an id of its own, so that it begins on fresh land. False without such
    // a level.
    static bool AddRerun(const std::string& baseLevelID, const std::string& levelID);
    static std::string MapOf(const std::string& levelID); // the name of its map

    static int GetNumLevelsWon();
    static int TotalStarsEarned();
    static int TotalStarsPossible();

    // What may be taken home from a won level: nothing at first; later more with every few stars.
    static constexpr const char* k_firstWithRewards = "Level_Grasslands_3";
    static bool UnlockedRewardsYet();
    static int GetNumPickAndChooseRewardsAllowed();

    // The camp as it was saved last: what is known of it elsewhere.
    static inline SaveData_HomeStats HomeStats;
};

} // namespace game
