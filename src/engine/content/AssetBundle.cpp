/*
 * Packs a folder into one gzipped file, unpacks such a file into a folder of its own, and fetches
 * bundles through a cache on the device. FetchBundle first tries the cached file, and otherwise
 * downloads it, checks its CRC, stores it and only then builds the AssetBundle. Building one
 * writes its files below the cache folder and registers that folder with the content, template and
 * sprite lookups; destroying it ends the lookup of its content and templates. A cut download
 * leaves a ".part" file, from which the next fetch goes on.
 */
#include "engine/content/AssetBundle.h"

#include "engine/crypto/Gzip.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/json/Json.h"
#include "engine/net/WebRequest.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// A packed bundle: this line, a line of JSON with each file's path and size, then the files. All of it
// gzipped.
constexpr std::string_view k_heading = "halcyra bundle 1\n";
// 512 MiB, the most that a bundle may unpack to; Gunzip stops when it gets beyond this.
constexpr std::size_t k_largest = 512u << 20;

// Paths come from outside: none may lead out of the bundle's folder.
bool IsPlainPath(const fs::path& path) {
    if (path.empty() || path.is_absolute()) return false;
    // Whole parts are compared, so "a/../b" is refused while "a/..b" passes.
    return std::none_of(path.begin(), path.end(),
                        [](const fs::path& part) { return part == ".." || part == "."; });
}

fs::path CacheFolder() {
    return Files::DataFolder() / "bundles";
}
fs::path CacheFile(const std::string& name, const std::string& version) {
    const fs::path file = name + "-" + version + ".bundle";
    // The check is made on the joined name, so a slash in the name or in the version is refused.
    // "forest" and "3" give "forest-3.bundle".
    if (!IsPlainPath(file) || file.has_parent_path())
        throw ArgumentError("\"" + name + "\" is no name for a bundle");
    return CacheFolder() / file;
}

// From this device; null when it isn't there whole.
AssetBundlePtr OpenCached(const BundleSource& source, const fs::path& file) {
    const auto cached = Files::ReadIfThere(file);
    if (!cached) return nullptr;
    // The CRC is that of the packed file, so it is checked before anything is unpacked. A file
    // that matches but can't be unpacked throws, and stays where it is.
    if (Crc32(*cached) == source.crc) return std::make_shared<AssetBundle>(source.name, *cached);
    Files::Delete(file); // damaged: it is fetched anew
    return nullptr;
}

// The parameters are taken by value because the coroutine uses them again in later frames, when
// FetchBundle has long returned. Nothing is told once the promise is settled, so the last report
// needn't show the full size.
Routine ReportProgress(WebCall call, Promise<AssetBundlePtr> loaded,
                       std::function<void(float, std::int64_t)> tell) {
    while (!loaded.IsSettled()) {
        tell(call.Progress(), call.BytesReceived());
        co_await NextFrame{};
    }
}

} // namespace

std::string AssetBundle::Pack(const Files::Path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    // Directories are walked in no fixed order; sorting puts the same files in the same order each
    // time.
    std::sort(files.begin(), files.end());
    Json index = Json::array();
    std::string content;
    for (const fs::path& file : files) {
        const std::string bytes = Files::Read(file);
        // Only sizes are stored, no positions: the constructor finds each file by adding up the
        // sizes before it, so index and content must keep the same order.
        index.push_back({file.lexically_relative(folder).generic_string(), bytes.size()});
        content += bytes;
    }
    // The index must stay on one line, as the constructor takes the first line break after the
    // heading for its end.
    return Gzip(std::string(k_heading) + JsonText(index) + "\n" + content);
}

AssetBundle::AssetBundle(std::string name, std::string_view bytes) : m_name(std::move(name)) {
    std::string unpacked;
    try {
        unpacked = Gunzip(bytes, k_largest);
    } catch (const GzipError& error) {
        throw FormatError("Bundle " + m_name + ": " + error.what());
    }
    const std::string_view text = unpacked;
    // The heading ends with a line break itself, so the search begins behind it.
    const std::size_t end = text.find('\n', k_heading.size());
    if (!text.starts_with(k_heading) || end == std::string_view::npos)
        throw FormatError("Bundle " + m_name + " has no index");

    m_folder = CacheFolder() / "loaded" / fs::path(m_name).filename();
    // Files left from an earlier unpacking under this name would otherwise be found among the new
    // ones.
    fs::remove_all(m_folder);
    std::size_t place = end + 1;
    const Json index = ParseJson(text.substr(k_heading.size(), end - k_heading.size()), "bundle " + m_name);
    for (const Json& entry : index) {
        const fs::path file = entry.at(0).get<std::string>();
        const auto size = entry.at(1).get<std::size_t>();
        // The size is compared with what remains, since place + size could overflow. With 1000
        // bytes of text and place at 900, a size of 150 is refused because only 100 are left.
        if (!IsPlainPath(file) || size > text.size() - place)
            throw FormatError("Bundle " + m_name + ": its index doesn't fit, at " + file.string());
        Files::Write(m_folder / file, text.substr(place, size));
        place += size;
    }
    // Registered only after every file is written: if the constructor throws before this, the
    // destructor doesn't run and nothing has to be taken back.
    Files::AddContentFolder(m_folder);
    if (Has("templates")) Template::AddFolder(m_folder / "templates");
    if (Has("atlases")) SpriteLibrary::AddFolder(m_folder / "atlases");
}

AssetBundle::~AssetBundle() {
    // The unpacked files stay on the device until a bundle of this name is loaded again.
    Template::RemoveFolder(m_folder / "templates");
    Files::RemoveContentFolder(m_folder);
}

Promise<AssetBundlePtr> FetchBundle(const BundleSource& source,
                                    std::function<void(float done, std::int64_t bytes)> onProgress) {
    const fs::path file = CacheFile(source.name, source.version);
    try {
        if (const AssetBundlePtr cached = OpenCached(source, file))
            return Promise<AssetBundlePtr>::Resolved(cached);
    } catch (const std::exception&) { // it was packed badly, or there is no room to unpack it
        // Fetching it again wouldn't help with a badly packed file, as the CRC has already matched
        // and the same bytes would come.
        return Promise<AssetBundlePtr>::Rejected(std::current_exception());
    }
    // The version is part of this name, so pieces of two versions are never joined.
    const fs::path begun = file.string() + ".part";
    const std::string before = Files::ReadIfThere(begun).value_or("");
    WebRequest request{.url = source.url, .timeout = 0, .mostBytes = 256 << 20};
    // Asks for the rest only: with 1000 bytes already here, "bytes=1000-" starts at the first
    // missing one.
    if (!before.empty()) request.headers.Set("Range", "bytes=" + std::to_string(before.size()) + "-");
    Promise<AssetBundlePtr> loaded;
    // The lambda copies the source and what had arrived before, because it may run after the
    // caller's objects are gone. It is mutable so that it can settle its copy of the promise.
    const WebCall call = SendWebRequest(std::move(request), [=](const WebResponse& answer) mutable {
        try {
            constexpr int k_goesOn = 206;
            // Status 206 means that the server sent just the rest, which is joined to the earlier
            // part. With any other status the body stands alone, as a server may ignore the range
            // and send the whole file.
            const std::string bytes = answer.status == k_goesOn ? before + answer.body : answer.body;
            // Only a cut answer with a good status is kept for later; the body of an error page
            // must not become the start of a bundle. If nothing arrived, the earlier part stays as
            // it was.
            if (answer.isNetworkFailure && !answer.body.empty() && answer.status < 300)
                Files::Write(begun, bytes);
            if (answer.isNetworkFailure) throw InvalidOperation(answer.error);
            Files::Delete(begun); // whatever is wrong with it, the next one begins anew
            if (!answer.IsSuccess()) throw InvalidOperation(answer.error);
            // Checked over the joined bytes, so this also catches two parts that don't belong
            // together.
            if (Crc32(bytes) != source.crc) throw FormatError("it arrived damaged");
            Files::WriteSafely(file, bytes);
            loaded.Resolve(std::make_shared<AssetBundle>(source.name, bytes));
        } catch (const std::exception& error) {
            loaded.Reject(InvalidOperation("Bundle " + source.name + " can't be loaded: " + error.what()));
        }
    });
    if (onProgress) Routines::StartPersistent(ReportProgress(call, loaded, std::move(onProgress)), "bundle");
    return loaded;
}

bool IsBundleCached(const std::string& name, const std::string& version) {
    // Tells only that the file exists. FetchBundle may still download it when its CRC doesn't
    // match.
    return Files::Exists(CacheFile(name, version));
}

void ClearBundleCache() {
    for (const fs::path& file : Files::List(CacheFolder(), "", ".bundle")) Files::Delete(file);
}

} // namespace engine
