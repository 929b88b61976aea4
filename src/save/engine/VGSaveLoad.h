#pragma once

namespace game {

// Where the game saves itself.
class VGSaveLoad {
public:
    static void SavePlayerData();
    static void SaveSettings();
    static void SaveEssentials(bool syncToCloud);
};

} // namespace game
