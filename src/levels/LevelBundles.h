#pragma once

#include "assets/IAssetBundleService.h"

#include <set>
#include <string>

namespace game {

// The bundles without which a level can't be shown: with its map, and with all that stands on it or comes to
// it.
namespace LevelBundles {

// What a feature brings into levels. It adds names of bundles, or of assets: templates, drawings, "Levels/"
// and a map's name.
struct Needs {
    std::set<std::string> bundles, assets;
};
class Source {
public:
    explicit Source(void (*add)(const std::string& levelName, Needs& needs));
};

// What it takes to read the map at all.
std::set<std::string> GetPrerequisiteAssetBundlesForLevel(const std::string& levelName);
std::set<std::string> GetRequiredAssetsForLevel(const std::string& levelName);
std::set<std::string> GetRequiredAssetBundlesForLevel(const std::string& levelName);

// First those that are needed to find out the others. Calls `loaded` once, at once when nothing has to be
// loaded.
void LoadAllRequiredAssetBundlesForLevel(const std::string& levelName, AssetBundleProgressEvent progress,
                                         AssetBundlesLoadedEvent loaded);

} // namespace LevelBundles
} // namespace game
