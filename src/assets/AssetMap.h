#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

// One bundle in the map.
struct AssetMapBundle {
    std::string name;          // also of its file
    std::uint32_t version = 0; // with the name, of the copy on this device
    std::uint32_t crc = 0;
    std::uint64_t bytes = 0;
    std::vector<std::string> assets; // what can't be shown without it
    std::vector<std::string> deps;   // bundles that are loaded with it
    FIELDS(AssetMapBundle, name, version, crc, bytes, assets, deps)
};

struct AssetMapObject {
    std::int64_t version = 0;
    std::vector<AssetMapBundle> bundles; // of two that hold the same asset, the first counts
    FIELDS(AssetMapObject, version, bundles)

    const AssetMapBundle* TryGetBundleInfo(const std::string& bundleName) const; // or null
};

// The catalogue of all bundles. One ships with the game; newer ones come from the server and are kept.
class AssetMap {
public:
    ENUM_IN_CLASS(State, int, NotLoaded = 0, Loading, Loaded)
    ENUM_IN_CLASS(AssetSourceId, int, L = 0, R, C,
                  O) // shipped, remote, kept from then, remote as it was asked for

    // Returns at once. The server gets a moment to answer; a newer map that comes later counts from the next
    // start.
    static void Load();
    static void Reload();
    static bool IsLoaded() { return _loadState == State::Loaded; }
    static std::int64_t GetVersion() { return _assetMap.version; }
    static inline AssetSourceId VersionSource = AssetSourceId::L;

    // Null while there is no map, and for what it doesn't list.
    static const AssetMapBundle* TryGetBundleInfo(const std::string& bundleName) {
        return _assetMap.TryGetBundleInfo(bundleName);
    }
    static const AssetMapBundle* TryGetBundleInfoForAsset(const std::string& assetName);
    static std::vector<std::string> GetAllAssetBundleNames();

    static void ClearCache();                                        // forgets the map from the server
    static std::optional<AssetMapObject> GetAssetMapFromResources(); // the shipped one

private:
    struct Loading; // how it is done

    static inline State _loadState = State::NotLoaded;
    static inline AssetMapObject _assetMap;
};

} // namespace game
