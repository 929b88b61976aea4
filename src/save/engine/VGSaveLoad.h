#pragma once

#include <memory>
#include <string>

namespace game {

struct SaveData_Level;

// Where the game saves itself.
class VGSaveLoad {
public:
    static void SavePlayerData();
    static void SaveSettings();
    static void SaveEssentials(bool syncToCloud);

    static void SaveLevelData(const SaveData_Level& level, const std::string& levelID);
    static std::unique_ptr<SaveData_Level> LoadLevelData(const std::string& levelID); // null: none was saved
    static void ClearLevelData(const std::string& levelID);
};

} // namespace game
