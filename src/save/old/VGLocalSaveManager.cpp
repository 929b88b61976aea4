/*
 * Finds, loads and removes the old save files of one folder. Files() lists the folder afresh on
 * each call and splits each name into an id and two marks, temporary and backup. The other methods
 * choose by these, so a file and its temporary one are handled under the same id.
 */
#include "save/old/VGLocalSaveManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"
#include "framework/logging/ErrorReporting.h"

namespace game {

namespace Files = engine::Files;

VGLocalSaveManager::VGLocalSaveManager(const std::string& saveDirectory)
    : m_folder(saveDirectory.empty() ? Files::DataFolder() : Files::DataFolder() / saveDirectory) {}

bool VGLocalSaveManager::HasFolder() const {
    return std::filesystem::is_directory(m_folder);
}

// The extension is compared in lower case. "Map_TEMP.TXT" gives the id "Map" and is temporary,
// while "Map_BACKUP.txt" keeps its ending in the id.
std::vector<VGLocalSaveManager::SaveFile> VGLocalSaveManager::Files() const {
    std::vector<SaveFile> files;
    for (const Files::Path& path : Files::List(m_folder)) {
        const std::string name = path.stem().string();
        if (engine::ToLower(path.extension().string()) != EXTENSION) continue;
        files.push_back({path, engine::ReplaceAll(name, SUFFIX_TEMP, ""), name.ends_with(SUFFIX_TEMP),
                         name.ends_with(SUFFIX_BACKUP)});
    }
    return files;
}

std::map<std::string, std::string> VGLocalSaveManager::LoadAllBinaryData() const {
    std::map<std::string, std::string> saves;
    // Finished files go first, so a temporary one is taken only if its id has no entry yet.
    for (const bool temporary : {false, true})
        for (const SaveFile& file : Files()) {
            if (file.isBackup || file.isTemporary != temporary || saves.contains(file.id)) continue;
            // The entry is made before reading, so a file that fails stays in the result with
            // empty bytes, and its temporary one doesn't take its place.
            std::string& bytes = saves[file.id]; // none when it can't be read
            try {
                bytes = Files::Read(file.path);
            } catch (const engine::Error& error) {
                ErrorReporting::RecordException(error);
            }
        }
    return saves;
}

int VGLocalSaveManager::GetBinaryFileCount() const {
    try {
        return HasFolder() ? static_cast<int>(Files().size()) : 0;
    } catch (const std::exception&) { // who counts them can go on without
        return 0;
    }
}

// Takes the temporary file along; left behind, it would count as the save at the next load.
void VGLocalSaveManager::DeleteBinaryFile(const std::string& id) const {
    for (const SaveFile& file : Files())
        if (file.id == id && !file.isBackup) Files::Delete(file.path);
}

void VGLocalSaveManager::SetAside(const std::string& id) const {
    for (const SaveFile& file : Files()) {
        if (file.id != id || file.isBackup) continue;
        // The number goes before the ending: "Map.txt" becomes "Map_BACKUP.txt", then
        // "Map_2_BACKUP.txt". The name must end in the suffix, or Files() wouldn't mark it as a
        // backup and it would be loaded again.
        const auto named = [&](const std::string& number) {
            return m_folder / (file.path.stem().string() + number + SUFFIX_BACKUP + EXTENSION);
        };
        Files::Path aside = named("");
        for (int i = 2; Files::Exists(aside); ++i) aside = named("_" + std::to_string(i));
        Files::Move(file.path, aside);
        engine::Log::Warning("An old save can't be read, and stays as " + aside.string());
    }
}

// Unlike DeleteBinaryFile, this takes the backups too.
void VGLocalSaveManager::DeleteAllBinaryFiles() const {
    engine::Log::Warning("[Local Save] Deleting all saves.");
    if (HasFolder())
        for (const SaveFile& file : Files()) Files::Delete(file.path);
    VGAnalyticsHelper::SendSaveEvent("delete_binary");
}

} // namespace game
