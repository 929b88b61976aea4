/*
 * Declares the service that hands out asset bundles and counts their uses. A request raises the
 * counts at once, arrivals fill _loadedBundleMap, and releases lower the counts until the bundle
 * is dropped.
 */
#pragma once

#include "assets/AssetMap.h"
#include "assets/IAssetBundleService.h"
#include "engine/object/Ref.h"
#include "framework/services/AbstractService.h"

namespace game {

class AssetBundleDownloaderQueue;

class AssetBundleService : public AbstractService, public IAssetBundleService {
public:
    AssetBundleService();
    ~AssetBundleService() override;

    // Hears of each bundle that comes while it wasn't loaded.
    void
    SetSuccessfulPostBundleDownloadCallback(std::function<void(const std::string& bundleName)> callback) {
        _successfulDownloadCallback = std::move(callback);
    }

    // Requests made before the map is there find no bundles, so wait for this first.
    bool IsReady() const override { return AssetMap::IsLoaded(); }
    std::optional<std::string> GetBundleForAsset(const std::string& assetName) const override;
    bool IsAssetBundleLoaded(const std::string& bundleName) const override {
        return _loadedBundleMap.Contains(bundleName);
    }
    void LoadAssetBundlesAsync(const std::vector<std::string>& bundleNames, AssetBundleProgressEvent progress,
                               AssetBundlesLoadedEvent loaded, BundlePriority priority) override;
    void ReleaseAssetBundle(const std::string& bundleName) override;
    void UnloadAssetBundle(const std::string& bundleName); // however many use it
    // The counts stay, so bundles still on their way are kept when they arrive, and later releases
    // still match.
    void UnloadAllAssetBundles() override { _loadedBundleMap.Clear(); }

private:
    std::vector<std::string> CountUses(const std::vector<std::string>& bundleNames);
    void Keep(const std::string& bundleName, const std::shared_ptr<engine::AssetBundle>& bundle);
    void DropUse(const std::string& bundleName);

    engine::Ref<AssetBundleDownloaderQueue> DownloaderQueue; // null: one after the other
    LoadedBundles _loadedBundleMap;
    // Counted from the request, not from the arrival: an entry doesn't mean that the bundle is
    // loaded, and no entry means that nobody needs it.
    engine::OrderedMap<std::string, int> _bundleReferenceCount;
    std::function<void(const std::string&)> _successfulDownloadCallback;
};

} // namespace game
