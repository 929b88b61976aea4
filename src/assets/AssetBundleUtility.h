#pragma once

#include "assets/AssetMap.h"
#include "engine/store/Files.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// Where bundles lie, and what may be loaded. Settings come from the set "ctx/assetbundleservice".
namespace AssetBundleUtility {

inline constexpr char k_context[] = "ctx/assetbundleservice";

// This build counts as Android: there are no folders for others.
inline std::string GetPlatformName() {
    return "Android";
}
inline std::string GetPlatformSuffix() {
    return "a";
}
inline std::string GetAssetMapFilename() {
    return "assetmap_" + GetPlatformSuffix() + ".json";
}

// The server's folder for this platform; "" when there is no server. Found out once.
std::string EndPointUrl();
std::string BuildBranch();          // "" for none
std::string AssetVersionOverride(); // the map that is asked for, whatever the server says; "" for none
std::string GetVersionUrl();        // tells the latest map's version
std::string GetMapUrl(std::int64_t version);
std::string GetBundleUrl(const std::string& bundleName);

bool IsAssetBundleDownloadEnabled();
void ForceDisableDownloads(bool force);
bool AreDownloadsForcedOff();
bool UseBundleQueue();
int MaxConcurrentDownloads(); // these two for the queue alone, at least 1
int MaxBundleRetries();

// --- What is on this device ---

const std::vector<std::string>& GetBakedAssetBundleNames(); // that ship with the game
engine::Files::Path GetPathToStreamingAssetsBundle(const std::string& bundleName);
// It ships with the game, in just this version.
bool IsAssetBundleBaked(const AssetMapBundle& bundleInfo);
bool IsAssetBundleCached(const std::string& bundleName);
void ClearCache(); // unloads all, and forgets what the server sent

std::uint64_t GetTotalBytes(const std::vector<AssetMapBundle>& bundleDefs);

} // namespace AssetBundleUtility
} // namespace game
