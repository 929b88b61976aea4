#include "save/engine/VGSaveLoad.h"

#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Files.h"
#include "save/records/SaveData_Level.h"

namespace game {

using namespace engine;

void VGSaveLoad::SavePlayerData() {
    PENDING("the player's data aren't saved");
}
void VGSaveLoad::SaveSettings() {
    PENDING("the player's settings aren't saved");
}
void VGSaveLoad::SaveEssentials(bool) {
    PENDING("the player's data aren't saved");
}

// Each level has a file of its own.
static Files::Path LevelFile(const std::string& levelID) {
    return Files::DataFolder() / "levels" / (levelID + ".json");
}

void VGSaveLoad::SaveLevelData(const SaveData_Level& level, const std::string& levelID) {
    try {
        Files::WriteSafely(LevelFile(levelID), JsonText(ToJson(level)));
    } catch (const FileError& error) {
        Log::Error("The level " + levelID + " can't be saved: " + error.what());
    }
}

std::unique_ptr<SaveData_Level> VGSaveLoad::LoadLevelData(const std::string& levelID) {
    const Files::Path file = LevelFile(levelID);
    if (!Files::Exists(file)) return nullptr;
    try {
        return std::make_unique<SaveData_Level>(FromJson<SaveData_Level>(ReadJsonFile(file)));
    } catch (const JsonError& error) {
        Log::Error("The save of the level " + levelID + " is damaged and was set aside as " +
                   Files::SetAside(file).string() + ": " + error.what());
        return nullptr;
    }
}

void VGSaveLoad::ClearLevelData(const std::string& levelID) {
    Files::Delete(LevelFile(levelID));
}

} // namespace game
