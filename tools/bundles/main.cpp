// Packs what the game loads as bundles, and writes the map that lists them.
//
//   pack_bundles VERSION FOLDERS CONTENT
//
// Each folder in FOLDERS/shipped becomes a bundle beside the program, each one in FOLDERS/delivered one that
// the local server hands out. VERSION is the map's own.
#include "engine/content/AssetBundle.h"
#include "engine/crypto/Gzip.h"
#include "engine/json/Json.h"

#include <cstdio>
#include <set>

using engine::Json;
namespace Files = engine::Files;
using Path = Files::Path;

static std::vector<Path> FilesBelow(const Path& folder, const std::string& ending) {
    std::vector<Path> files;
    std::error_code missing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, missing))
        if (entry.path().string().ends_with(ending)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

static bool Mentions(const Json& json, const std::set<std::string>& names) {
    if (json.is_string()) return names.contains(json.get<std::string>());
    return json.is_structured() &&
           std::any_of(json.begin(), json.end(), [&](const Json& part) { return Mentions(part, names); });
}

// Its drawings and maps, and the shipped templates that can't be shown without these drawings.
static std::set<std::string> AssetsOf(const Path& bundle, const Path& content) {
    std::set<std::string> drawings, assets;
    for (const Path& atlas : FilesBelow(bundle / "atlases", ".json")) {
        const Json json = engine::ReadJsonFile(atlas);
        for (const auto& [name, place] : json.at("sprites").items()) drawings.insert(name);
    }
    for (const Path& map : FilesBelow(bundle / "maps", ".tmx"))
        assets.insert("Levels/" + map.stem().string());
    for (const Path& file : FilesBelow(content / "templates", ".templates.json")) {
        const Json templates = engine::ReadJsonFile(file);
        for (const auto& [name, description] : templates.items())
            if (Mentions(description, drawings)) assets.insert(name);
    }
    assets.merge(drawings);
    return assets;
}

static Json Pack(const Path& folder, const Path& target, const std::set<std::string>& assets) {
    const std::string bytes = engine::AssetBundle::Pack(folder);
    Files::Write(target / folder.filename(), bytes);
    const std::uint32_t crc = engine::Crc32(bytes);
    // With the sum as version, whatever changes is fetched anew.
    return {{"name", folder.filename().string()},
            {"version", crc},
            {"crc", crc},
            {"bytes", bytes.size()},
            {"assets", assets},
            {"deps", Json::array()}};
}

static std::vector<Path> FoldersIn(const Path& folder) {
    std::vector<Path> folders;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_directory()) folders.push_back(entry.path());
    std::sort(folders.begin(), folders.end());
    return folders;
}

int main(int count, char** arguments) try {
    if (count != 4) throw engine::ArgumentError("pack_bundles wants VERSION FOLDERS CONTENT");
    const std::string version = arguments[1];
    const Path folders = arguments[2], content = arguments[3];
    const Path served = content / "server/assets/Android" / version;
    std::filesystem::remove_all(content / "bundles");
    std::filesystem::remove_all(content / "server/assets");

    Json bundles = Json::array();
    std::string shipped = "# What lies beside the program\n";
    for (const Path& folder : FoldersIn(folders / "shipped")) {
        bundles.push_back(Pack(folder, content / "bundles/Android", {}));
        shipped += folder.filename().string() + "\n";
    }
    for (const Path& folder : FoldersIn(folders / "delivered"))
        bundles.push_back(Pack(folder, served, AssetsOf(folder, content)));

    const std::string map = engine::JsonText({{"version", std::stoll(version)}, {"bundles", bundles}});
    Files::Write(content / "bundles/assetmap_a.json", map);
    Files::Write(content / "bundles/include_bundles.txt", shipped);
    Files::Write(served / "assetmap_a.json", map);
} catch (const std::exception& error) {
    std::fprintf(stderr, "pack_bundles: %s\n", error.what());
    return 1;
}
