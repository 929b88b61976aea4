#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace game {

// The saves of versions that had no store yet: a file for each, in a folder of their own or right in the data
// folder. Nobody writes them any more.
class VGLocalSaveManager {
public:
    static constexpr const char *EXTENSION = ".txt", *SUFFIX_TEMP = "_TEMP", *SUFFIX_BACKUP = "_BACKUP";

    // The directory lies below the data folder; "" is that itself.
    explicit VGLocalSaveManager(const std::string& saveDirectory);

    bool HasFolder() const;
    // By their names. A temporary file is what an interrupted write left; it counts where the file itself is
    // gone.
    std::map<std::string, std::string> LoadAllBinaryData() const;
    int GetBinaryFileCount() const; // with the temporary ones, and those set aside; 0 if unreadable
    void DeleteBinaryFile(const std::string& id) const;
    void SetAside(const std::string& id) const; // it stays, but is never read again
    void DeleteAllBinaryFiles() const;

private:
    struct SaveFile {
        std::filesystem::path path;
        std::string id;
        bool isTemporary, isBackup;
    };
    std::vector<SaveFile> Files() const;

    std::filesystem::path m_folder;
};

} // namespace game
