#pragma once

#include "assets/AssetBundleDownloader.h"
#include "engine/object/Component.h"

#include <list>

namespace game {

// Loads bundles several at a time, by priority. One that ships with the game but can't be read is downloaded.
class AssetBundleDownloaderQueue : public engine::Component {
    COMPONENT(AssetBundleDownloaderQueue, engine::Component)
public:
    void RequestAssetBundles(const std::vector<AssetMapBundle>& bundleDefs, AssetBundlesLoadedEvent loaded,
                             BundlePriority priority);
    bool IsEmpty() const { return m_downloaders.empty(); }

    void Tick() override;

private:
    struct Downloader {
        AssetMapBundle bundle;
        BundlePriority priority;
        int queueRetries; // tries that are left
        bool forceDownload = false;
        std::optional<BundlePromise> attempt = {}; // while it runs
        BundlePromise result = {};
    };
    BundlePromise Queue(const AssetMapBundle& bundle, BundlePriority priority);
    static void Start(Downloader& downloader);
    static bool Finish(Downloader& downloader); // false: it tries again

    std::list<Downloader> m_downloaders; // in the order in which they were asked for
};

} // namespace game
