#include "engine/app/Folders.h"

#include <cstdlib>

namespace engine::Folders {
namespace {

std::filesystem::path Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// Where the desktop's conventions want it.
std::filesystem::path UsualData() {
    const std::filesystem::path shared = Variable("XDG_DATA_HOME");
    return (shared.is_absolute() ? shared : Variable("HOME") / ".local/share") / "halcyra";
}

std::filesystem::path& ContentFolder() {
    static std::filesystem::path folder = "content";
    return folder;
}
std::filesystem::path& DataFolder() {
    static std::filesystem::path folder;
    return folder;
}

} // namespace

const std::filesystem::path& Content() {
    return ContentFolder();
}
const std::filesystem::path& Data() {
    if (DataFolder().empty()) SetData(UsualData());
    return DataFolder();
}

void SetContent(std::filesystem::path folder) {
    ContentFolder() = std::move(folder);
}
void SetData(std::filesystem::path folder) {
    std::filesystem::create_directories(folder);
    DataFolder() = std::move(folder);
}

} // namespace engine::Folders
