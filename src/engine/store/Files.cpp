#include "engine/store/Files.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <mutex>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine::Files {
namespace {

namespace fs = std::filesystem;

struct Folders {
    Path data, content;
    std::vector<Path> laterContent; // the latest last
    std::mutex laterLock;           // servers look for files while more comes
};
// Asked for before main begins, and by threads that are still at work when it ends.
Folders& TheFolders() {
    static Folders& folders = *new Folders;
    return folders;
}

[[noreturn]] void Fail(const char* what, const Path& file, int error = errno) {
    throw FileError(std::string(what) + " " + file.string() + ": " + std::strerror(error));
}

// An open file that closes itself.
class Handle {
public:
    Handle(const Path& path, int flags) : m_path(path), m_file(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~Handle() {
        if (m_file >= 0) close(m_file);
    }
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;

    bool IsOpen() const { return m_file >= 0; }

    std::string ReadAll() const {
        struct stat info{};
        if (fstat(m_file, &info) != 0) Fail("can't read", m_path);
        std::string bytes(info.st_size + 1, '\0'); // room to see the end
        std::size_t size = 0;
        while (true) { // files below /proc tell no size
            if (size == bytes.size()) bytes.resize(size + 4096);
            const ssize_t got = read(m_file, bytes.data() + size, bytes.size() - size);
            if (got < 0 && errno == EINTR) continue;
            if (got < 0) Fail("can't read", m_path);
            if (got == 0) break;
            size += got;
        }
        bytes.resize(size);
        return bytes;
    }

    void WriteAll(std::string_view bytes) const {
        while (!bytes.empty()) {
            const ssize_t written = write(m_file, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail("can't write", m_path);
            bytes.remove_prefix(written);
        }
    }

    void Flush() const {
        if (fsync(m_file) != 0) Fail("can't write", m_path);
    }

private:
    const Path& m_path;
    int m_file;
};

void MakeFolderOf(const Path& file) {
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    if (error) Fail("can't make the folder", file.parent_path(), error.value());
}

Path FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

Path DefaultDataFolder() {
    if (const Path folder = FromEnvironment("HALCYRA_DATA"); !folder.empty()) return folder;
    if (const Path folder = FromEnvironment("XDG_DATA_HOME"); folder.is_absolute()) return folder / "halcyra";
    if (const Path home = FromEnvironment("HOME"); !home.empty()) return home / ".local/share/halcyra";
    return "halcyra-data";
}

Path DefaultContentFolder() {
    if (const Path folder = FromEnvironment("HALCYRA_CONTENT"); !folder.empty()) return folder;
    std::error_code error;
    const Path program = fs::read_symlink("/proc/self/exe", error).parent_path();
    return Exists(program / "content") ? program / "content" : program.parent_path() / "content";
}

} // namespace

const Path& DataFolder() {
    if (TheFolders().data.empty()) SetDataFolder(DefaultDataFolder());
    return TheFolders().data;
}

// What lies there is the player's alone. A folder that somebody chose and that was there already may hold
// other things, too.
void SetDataFolder(const Path& folder) {
    const bool isOurs = !Exists(folder) || FromEnvironment("HALCYRA_DATA").empty();
    MakeFolderOf(folder / "file");
    std::error_code ignored;
    if (isOurs) fs::permissions(folder, fs::perms::owner_all, ignored);
    TheFolders().data = folder;
}

bool ClaimDataFolder() {
    static const int file = open((DataFolder() / "in_use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    constexpr int k_tries = 20; // for a second: a program that was closed just now takes a moment to end
    for (int i = 0; i < k_tries; ++i) {
        if (flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
            return true; // some disks know no locks
        usleep(50'000);
    }
    return false;
}

const Path& ContentFolder() {
    if (TheFolders().content.empty()) TheFolders().content = DefaultContentFolder();
    return TheFolders().content;
}

void SetContentFolder(const Path& folder) {
    TheFolders().content = folder;
}

void AddContentFolder(const Path& folder) {
    const std::lock_guard lock(TheFolders().laterLock);
    TheFolders().laterContent.push_back(folder);
}
void RemoveContentFolder(const Path& folder) {
    const std::lock_guard lock(TheFolders().laterLock);
    std::erase(TheFolders().laterContent, folder);
}

Path FindContent(const Path& relative) {
    {
        const std::lock_guard lock(TheFolders().laterLock);
        const std::vector<Path>& later = TheFolders().laterContent;
        for (auto folder = later.rbegin(); folder != later.rend(); ++folder)
            if (Exists(*folder / relative)) return *folder / relative;
    }
    return Exists(ContentFolder() / relative) ? ContentFolder() / relative : Path();
}

std::string Read(const Path& file) {
    const Handle handle(file, O_RDONLY);
    if (!handle.IsOpen()) Fail("can't open", file);
    return handle.ReadAll();
}

std::optional<std::string> ReadIfThere(const Path& file) {
    const Handle handle(file, O_RDONLY);
    if (handle.IsOpen()) return handle.ReadAll();
    if (errno != ENOENT && errno != ENOTDIR) Fail("can't open", file);
    return std::nullopt;
}

std::vector<std::string> ReadLines(const Path& file) {
    const std::string text = Read(file);
    std::vector<std::string> lines;
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        lines.push_back(text.substr(start, end - start));
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

void Write(const Path& file, std::string_view bytes) {
    MakeFolderOf(file);
    const Handle handle(file, O_WRONLY | O_CREAT | O_TRUNC);
    if (!handle.IsOpen()) Fail("can't write", file);
    handle.WriteAll(bytes);
}

void WriteSafely(const Path& file, std::string_view bytes) {
    const Path unfinished = file.string() + ".new";
    Write(unfinished, bytes);
    Handle(unfinished, O_RDONLY).Flush();
    if (rename(unfinished.c_str(), file.c_str()) != 0) Fail("can't replace", file);
    // The new name is on the disk only once its folder is.
    const Path folder = file.has_parent_path() ? file.parent_path() : Path(".");
    Handle(folder, O_RDONLY | O_DIRECTORY).Flush();
}

bool Exists(const Path& file) {
    std::error_code ignored;
    return fs::exists(file, ignored);
}

void Delete(const Path& file) {
    std::error_code error;
    fs::remove(file, error);
    if (error) Fail("can't delete", file, error.value());
}

void Move(const Path& from, const Path& to) {
    if (Exists(to)) Fail("can't move onto", to, EEXIST);
    std::error_code error;
    fs::rename(from, to, error);
    if (error) Fail("can't move", from, error.value());
}

Path SetAside(const Path& file) {
    Path aside = file.string() + ".damaged";
    for (int i = 2; Exists(aside); ++i) aside = file.string() + ".damaged" + std::to_string(i);
    Move(file, aside);
    return aside;
}

std::vector<Path> List(const Path& folder, std::string_view nameStart, std::string_view nameEnd) {
    std::error_code error, ignored;
    std::vector<Path> files;
    for (const auto& entry : fs::directory_iterator(folder, error)) {
        const std::string name = entry.path().filename().string();
        if (entry.is_regular_file(ignored) && name.starts_with(nameStart) && name.ends_with(nameEnd))
            files.push_back(entry.path());
    }
    if (error) Fail("can't list", folder, error.value());
    std::sort(files.begin(), files.end());
    return files;
}

} // namespace engine::Files
