#pragma once

#include "assets/AssetMap.h"
#include "assets/IAssetBundleService.h"
#include "engine/object/Promise.h"
#include "engine/object/Routine.h"

namespace game {

using BundlePromise = engine::Promise<std::shared_ptr<engine::AssetBundle>>;

namespace BundleSources {
// One try to get a bundle: from the file that ships with the game; or from the copy on this device, else from
// the server, which is refused while downloads are off. Settled on a later frame, but for those on this
// device.
BundlePromise Load(const AssetMapBundle& bundle, bool fromFile,
                   std::function<void(float done, std::int64_t bytes)> onProgress = {});
std::string WhatWentWrong(const BundlePromise& rejected);
} // namespace BundleSources

// Gets one bundle by trying again and again: from where it should be, then from the other place. All who need
// it meanwhile share it.
class AssetBundleDownloader : public std::enable_shared_from_this<AssetBundleDownloader> {
public:
    static std::shared_ptr<AssetBundleDownloader> For(const AssetMapBundle& bundle);

    const BundlePromise& Result() const { return m_result; }
    void AddProgressListener(AssetBundleProgressEvent listener) {
        m_listeners.push_back(std::move(listener));
    }
    void Run(); // once; later calls do nothing

private:
    explicit AssetBundleDownloader(AssetMapBundle bundle) : m_bundle(std::move(bundle)) {}
    engine::Routine TryEverywhere(std::shared_ptr<AssetBundleDownloader> keepsAlive);
    engine::Routine TryAt(bool fromFile);
    int MostTries(bool fromFile) const;
    void TellOutcome(bool isHere) const;
    void TellProgress(float progress, std::uint64_t bytes) const;

    AssetMapBundle m_bundle;
    BundlePromise m_result;
    std::vector<AssetBundleProgressEvent> m_listeners;
    bool m_isRunning = false;
    int m_tries = 0;
    std::string m_problem; // of the last one
};

// Loads the bundles one after the other, those on this device first.
namespace AssetBundleDownloaderFactory {
void RequestAssetBundles(std::vector<AssetMapBundle> bundleDefs, AssetBundleProgressEvent progress,
                         AssetBundlesLoadedEvent loaded);
} // namespace AssetBundleDownloaderFactory

inline constexpr char k_someBundlesFailed[] = "failed to download one or more asset bundles";

} // namespace game
