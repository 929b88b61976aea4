#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

class Level;
struct LevelData;
struct SaveData_BringHome;
struct SaveData_Level;
struct SaveData_LevelStats;

// Where the game saves itself. What was saved is stored when the call returns; what can't be stored ends the
// game in its error scene.
class VGSaveLoad {
public:
    // Puts the game into the state in which it was last saved, or a new player into the first one. Throws
    // SaveError when it can't be read.
    static void LoadEssentials();

    // All that belongs to the player, with the level that is being played: what was paid and what was given
    // for it are stored together.
    static void SavePlayerData();
    static void SaveEssentials(bool syncToCloud);
    static void SaveSettings();
    // What the work changes is stored at its end in one transaction, with all that was saved meanwhile. When
    // it answers false, it has changed nothing. Goods and prices change hands so: see levels/Goods.h. True
    // only when all of it is stored: nobody outside may hear of anything else.
    static bool InOneStep(const std::function<bool()>& work);
    // The file of one feature. Null when there is none; one that can't be read is set aside and counts as
    // none.
    template <class Record> static void Save(const Record& record);
    template <class Record> static std::unique_ptr<Record> Load();

    static void SaveLevelData(const SaveData_Level& level, const std::string& levelID);
    // Null when none was saved. One that can't be read is set aside, and the level begins afresh; for the
    // camp it throws SaveError.
    static std::unique_ptr<SaveData_Level> LoadLevelData(const std::string& levelID);
    static void ClearLevelData(const std::string& levelID);
    // In one step: what the player has now and has achieved there, and that the level begins afresh.
    static void SaveEndOfLevel(const Level& level);
    // A save of another map can't go on: true when it was cleared. The camp is never given up.
    static bool TryDropOutdatedLevel(const LevelData& level);
    static std::optional<int> LevelSaveVersion(const std::string& levelID); // of its map; none without a save
    // What the player achieved there over all tries. It is saved with the level; null when there is nothing.
    static void SaveLevelStats(const SaveData_LevelStats& stats, const std::string& levelID);
    static std::unique_ptr<SaveData_LevelStats> LoadLevelStats(const std::string& levelID);

    static void ClearTutorialData(); // all tips count as unseen after the next start

    // What waits for the player in that level. These save the player, too.
    static void SaveBringHomeData(const SaveData_BringHome& waiting, const std::string& levelID);
    static void ClearBringHomeData(const std::string& levelID);
    static std::unique_ptr<SaveData_BringHome> LoadBringHomeData(const std::string& levelID); // or null
};

} // namespace game
