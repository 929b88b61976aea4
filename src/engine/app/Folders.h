#pragma once

#include <filesystem>

// Where things lie on this machine.
namespace engine::Folders {

const std::filesystem::path& Content(); // shipped with the game; read only
const std::filesystem::path& Data();    // the player's: settings, saves, downloads

void SetContent(std::filesystem::path folder);
void SetData(std::filesystem::path folder); // made if missing

} // namespace engine::Folders
