/*
 * Loads bundles together with what they depend on, and keeps each until its last use is released.
 * LoadAssetBundlesAsync counts the uses first, answers from _loadedBundleMap where it can and
 * passes the rest to the queue, or to the factory when there is no queue. What arrives goes
 * through Keep. ReleaseAssetBundle takes the same counts back. Names are looked up in AssetMap, so
 * that has to be loaded before the first request.
 */
#include "assets/AssetBundleService.h"

#include "assets/AssetBundleDownloaderQueue.h"
#include "assets/AssetBundleLogger.h"
#include "assets/AssetBundleUtility.h"
#include "engine/content/AssetBundle.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"

#include <algorithm>

namespace game {

AssetBundleService::AssetBundleService() {
    // Read only here: changing the setting later neither brings nor removes the queue.
    if (!AssetBundleUtility::UseBundleQueue()) return;
    engine::Object* object = engine::Object::Create("AssetBundleService");
    // The queue lives on this object, so a change of scene mustn't destroy it while downloads run.
    engine::Scene::KeepAcrossLoads(object);
    DownloaderQueue = object->Add<AssetBundleDownloaderQueue>();
    AssetBundleLoggerWrapper::Instance().LogWarning("Asset Bundle Downloader Queue enabled");
}
AssetBundleService::~AssetBundleService() = default;

std::optional<std::string> AssetBundleService::GetBundleForAsset(const std::string& assetName) const {
    const AssetMapBundle* bundle = AssetMap::TryGetBundleInfoForAsset(assetName);
    return bundle ? std::optional(bundle->name) : std::nullopt;
}

// --- Loading ---

// Each asked one and what it needs, once.
std::vector<std::string> AssetBundleService::CountUses(const std::vector<std::string>& bundleNames) {
    // If A and B both need C, the result is C, A, B, with a count of 2 for C and 1 for the others.
    // Asked names that the map lacks are neither counted nor returned.
    std::vector<std::string> all;
    const auto add = [&](const std::string& name) {
        if (std::ranges::find(all, name) == all.end()) all.push_back(name);
        ++_bundleReferenceCount[name];
    };
    for (const std::string& name : bundleNames)
        if (const AssetMapBundle* bundle = AssetMap::TryGetBundleInfo(name)) {
            for (const std::string& needed : bundle->deps) add(needed);
            add(name);
        }
    return all;
}

void AssetBundleService::LoadAssetBundlesAsync(const std::vector<std::string>& bundleNames,
                                               AssetBundleProgressEvent progress,
                                               AssetBundlesLoadedEvent loaded, BundlePriority priority) {
    LoadedBundles result;
    std::vector<AssetMapBundle> missing;
    std::string fault;
    // Counted before loading starts, so that onLoaded can tell what was released meanwhile.
    for (const std::string& name : CountUses(bundleNames)) {
        if (const auto* bundle = _loadedBundleMap.Find(name))
            result.Set(name, *bundle);
        else if (const AssetMapBundle* info = AssetMap::TryGetBundleInfo(name))
            missing.push_back(*info);
        else {
            AssetBundleLoggerWrapper::Instance().SendErrorEvent(
                "LoadAssetBundlesAsync", "Requested unknown asset bundle", {{"bundle_unknown", name}});
            fault = "requested unknown bundles";
        }
    }
    // With nothing left to load, loaded is called before this method returns.
    if (missing.empty()) {
        if (loaded) loaded(result, fault);
        return;
    }
    // Holds this, so the service has to outlive the loads it starts.
    const auto onLoaded = [this, result, fault, loaded](const LoadedBundles& bundles,
                                                        const std::string& error) {
        LoadedBundles all = result;
        for (const auto& [name, bundle] : bundles) {
            if (!_bundleReferenceCount.Contains(name)) continue; // nobody needs it any more
            Keep(name, bundle);
            all.Set(name, bundle);
        }
        if (loaded) loaded(all, error + (error.empty() || fault.empty() ? "" : ", ") + fault);
    };
    // The queue takes no progress listener, so progress is used only without it.
    if (DownloaderQueue)
        DownloaderQueue->RequestAssetBundles(missing, onLoaded, priority);
    else
        AssetBundleDownloaderFactory::RequestAssetBundles(missing, std::move(progress), onLoaded);
}

void AssetBundleService::Keep(const std::string& bundleName,
                              const std::shared_ptr<engine::AssetBundle>& bundle) {
    // Asked before Set, which would make it false every time. When two overlapping requests bring
    // the same bundle, only the first calls back, and by then the bundle counts as loaded.
    const bool isNew = !_loadedBundleMap.Contains(bundleName);
    _loadedBundleMap.Set(bundleName, bundle);
    if (isNew && _successfulDownloadCallback) _successfulDownloadCallback(bundleName);
}

// --- Letting go ---

void AssetBundleService::DropUse(const std::string& bundleName) {
    int* uses = _bundleReferenceCount.Find(bundleName);
    // Unloading erases the entry that uses points to, so don't read it afterwards.
    if (uses && --*uses <= 0) UnloadAssetBundle(bundleName);
}

void AssetBundleService::ReleaseAssetBundle(const std::string& bundleName) {
    // A release without a counted use stops here, or it would take uses of the dependencies that
    // belong to others.
    if (!_bundleReferenceCount.Contains(bundleName)) return;
    DropUse(bundleName);
    // Mirrors CountUses: if A and B need C, releasing A brings C from 2 to 1, and C stays.
    if (const AssetMapBundle* bundle = AssetMap::TryGetBundleInfo(bundleName))
        for (const std::string& needed : bundle->deps) DropUse(needed);
}

void AssetBundleService::UnloadAssetBundle(const std::string& bundleName) {
    // With the count gone, a load still under way is discarded on arrival.
    _bundleReferenceCount.Erase(bundleName);
    _loadedBundleMap.Erase(bundleName);
}

} // namespace game
