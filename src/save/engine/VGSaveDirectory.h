#pragma once

#include <string>

namespace game {

// The folder, below the data folder, in which old versions kept their files. "" for most players.
class VGSaveDirectory {
public:
    static constexpr const char* SAVE_CURRENT_FOLDER_KEY = "vg_save_folder_path";
    static constexpr const char* SAVE_PREVIOUS_FOLDER_KEY = "vg_save_previous_folder_path";

    static std::string Current();
    static void Clear();
    // Some versions stored whole paths, which change when the game is installed anew.
    static void FixPersistedSaveDirectoryFullPaths();
};

} // namespace game
