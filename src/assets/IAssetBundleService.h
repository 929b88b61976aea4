#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "framework/services/IService.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class AssetBundle;
}

namespace game {

ENUM(BundlePriority, int, Low = 0, Medium, High)

struct AssetBundleProgressEventData {
    float progress = 0; // of all that was asked for, 0 to 1
    std::uint64_t bytes = 0;
    std::string bundleName;
    int numCachedRemaining = 0; // still to be read from this device
};
using AssetBundleProgressEvent = std::function<void(const AssetBundleProgressEventData&)>;

using LoadedBundles = engine::OrderedMap<std::string, std::shared_ptr<engine::AssetBundle>>;
// With those that are loaded, and what went wrong with the others or "".
using AssetBundlesLoadedEvent =
    std::function<void(const LoadedBundles& bundles, const std::string& errorMessage)>;

// Loads the content that doesn't ship with the game, in bundles. What is in a loaded one is found by its
// name, like the shipped.
class IAssetBundleService : public IService {
public:
    virtual bool IsReady() const { return true; }
    // The bundle in which the asset is delivered; none when it ships with the game.
    virtual std::optional<std::string> GetBundleForAsset(const std::string& assetName) const = 0;
    virtual bool IsAssetBundleLoaded(const std::string& bundleName) const = 0;

    // Bundles that these need are loaded with them. Names that the map doesn't list are passed over. Calls
    // `loaded` once, at once when nothing has to be loaded.
    virtual void LoadAssetBundlesAsync(const std::vector<std::string>& bundleNames,
                                       AssetBundleProgressEvent progress, AssetBundlesLoadedEvent loaded,
                                       BundlePriority priority) = 0;
    using LoadedCallback = std::function<void(const std::optional<std::string>& error)>;
    void LoadAssetBundleAsync(const std::string& bundleName, LoadedCallback loaded) {
        LoadAssetBundlesAsync(
            {bundleName}, {},
            [loaded](const LoadedBundles&, const std::string& error) {
                loaded(error.empty() ? std::nullopt : std::optional(error));
            },
            BundlePriority::Medium);
    }

    // For each time that it was loaded. With the last one it goes.
    virtual void ReleaseAssetBundle(const std::string& /*bundleName*/) {}
    virtual void UnloadAllAssetBundles() {}
};

} // namespace game
