#pragma once

#include <memory>
#include <string>

namespace game {

class Level;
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

    static void SaveSettings();
    // The wallet and what features keep; and all that belongs to the player and not to one level. While a
    // level is being played it is saved with both.
    static void SavePlayerData();
    static void SaveEssentials(bool syncToCloud);
    // The file of one feature.
    template <class Record> static void Save(const Record& record);
    template <class Record> static std::unique_ptr<Record> Load(); // null when there is none

    static void SaveLevel(const Level& level); // with the essentials: what the board gave is in the wallet
    // The same, once all that waited for the player is on the board: it waits no longer.
    static void SaveLevelWithBringHomeItems(const Level& level);
    static void SaveLevelData(const SaveData_Level& level, const std::string& levelID);
    // Null when none was saved. One that can't be read is set aside, and the level begins afresh; for the
    // camp it throws SaveError.
    static std::unique_ptr<SaveData_Level> LoadLevelData(const std::string& levelID);
    static void ClearLevelData(const std::string& levelID);
    // What the player achieved there over all tries. It is saved with the level; null when there is nothing.
    static void SaveLevelStats(const SaveData_LevelStats& stats, const std::string& levelID);
    static std::unique_ptr<SaveData_LevelStats> LoadLevelStats(const std::string& levelID);

    static void ClearTutorialData(); // all tips count as unseen after the next start

    // What waits for the player in that level.
    static void SaveBringHomeData(const SaveData_BringHome& waiting, const std::string& levelID);
    static std::unique_ptr<SaveData_BringHome> LoadBringHomeData(const std::string& levelID); // or null
};

} // namespace game
