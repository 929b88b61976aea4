/*
 * Loads bundles from the shipped files or the server, with retries, and reports progress and
 * outcome to those who asked. RequestAssetBundles starts LoadAll, which takes the bundles one
 * after the other and gets a downloader for each from AssetBundleDownloader::For. The downloader
 * tries the expected place first, then the other, through BundleSources::Load, and settles its
 * result once. Requests for the same bundle share a running downloader, and a bundle still in use
 * is handed out again. Both registries hold weak pointers, so they keep neither downloads nor
 * bundles alive.
 */
#include "assets/AssetBundleDownloader.h"

#include "assets/AssetBundleLogger.h"
#include "assets/AssetBundleUtility.h"
#include "engine/content/AssetBundle.h"
#include "framework/services/SceneAttachment.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace game {

// --- One try ---

static BundlePromise FromShippedFile(const AssetMapBundle& bundle) {
    try {
        const std::string bytes =
            Files::Read(AssetBundleUtility::GetPathToStreamingAssetsBundle(bundle.name));
        return BundlePromise::Resolved(std::make_shared<AssetBundle>(bundle.name, bytes));
    } catch (const std::exception&) {
        // A read error becomes a rejected promise, so that TryAt can treat files and the server
        // alike.
        return BundlePromise::Rejected(std::current_exception());
    }
}

static BundlePromise FromServer(const AssetMapBundle& bundle,
                                std::function<void(float, std::int64_t)> onProgress) {
    // Switched-off downloads stop only bundles that aren't cached; a cached one still goes on to
    // FetchBundle.
    if (!AssetBundleUtility::IsAssetBundleCached(bundle.name) &&
        !AssetBundleUtility::IsAssetBundleDownloadEnabled())
        return BundlePromise::Rejected(std::make_exception_ptr(InvalidOperation("downloads are disabled")));
    return FetchBundle({.name = bundle.name,
                        .version = std::to_string(bundle.version),
                        .url = AssetBundleUtility::GetBundleUrl(bundle.name),
                        .crc = bundle.crc},
                       std::move(onProgress));
}

BundlePromise BundleSources::Load(const AssetMapBundle& bundle, bool fromFile,
                                  std::function<void(float, std::int64_t)> onProgress) {
    // One that has come may still be kept for a request that waits for others. A second of its name would use
    // the same folder, and whichever went first would take the content from both.
    static std::map<std::string, std::weak_ptr<AssetBundle>> s_loaded;
    // In this case fromFile is ignored and onProgress isn't called. Once the last owner has let
    // go, lock() gives null and the bundle is loaded afresh.
    if (const auto loaded = s_loaded[bundle.name].lock()) return BundlePromise::Resolved(loaded);
    const BundlePromise attempt =
        fromFile ? FromShippedFile(bundle) : FromServer(bundle, std::move(onProgress));
    attempt.OnSettled([attempt, name = bundle.name] {
        // Only a success is remembered; after a failure the next call makes a new attempt.
        if (!attempt.IsRejected()) s_loaded[name] = attempt.Value();
    });
    return attempt;
}

// Call it only with a promise that has been rejected.
std::string BundleSources::WhatWentWrong(const BundlePromise& rejected) {
    try {
        std::rethrow_exception(rejected.Error());
    } catch (const std::exception& error) {
        return error.what();
    }
}

// --- One bundle ---

static std::map<std::string, std::weak_ptr<AssetBundleDownloader>>& ActiveDownloads() {
    static std::map<std::string, std::weak_ptr<AssetBundleDownloader>> active;
    return active;
}

// Joins a download that is still running. A settled one is replaced, so a bundle that failed can
// be asked for again with a new count of tries.
std::shared_ptr<AssetBundleDownloader> AssetBundleDownloader::For(const AssetMapBundle& bundle) {
    auto& active = ActiveDownloads()[bundle.name];
    auto downloader = active.lock();
    if (!downloader || downloader->m_result.IsSettled())
        active = downloader = std::shared_ptr<AssetBundleDownloader>(new AssetBundleDownloader(bundle));
    return downloader;
}

void AssetBundleDownloader::Run() {
    // Later calls join the running coroutine. Handing over shared_from_this() keeps the downloader
    // alive until it ends, even if the requester lets go, as ActiveDownloads holds only a weak
    // pointer.
    if (!std::exchange(m_isRunning, true))
        SceneAttachment::AttachCoroutine(TryEverywhere(shared_from_this()));
}

void AssetBundleDownloader::TellProgress(float progress, std::uint64_t bytes) const {
    for (const auto& listener : m_listeners) listener({progress, bytes, m_bundle.name});
}

// The source tells whether the bundle is shipped, not where it was found: a shipped one that came
// from the server in the end is still "file". The tries in both places are added up.
void AssetBundleDownloader::TellOutcome(bool isHere) const {
    const char* source = AssetBundleUtility::IsAssetBundleBaked(m_bundle) ? "file" : "remote";
    AssetBundleLoggerWrapper::Instance().SendAnalyticsEvent(m_bundle.name, source, isHere, m_tries);
}

int AssetBundleDownloader::MostTries(bool fromFile) const {
    constexpr int k_onDevice = 5, k_onServer = 10;
    // No file means no tries, so TryAt returns at once and TryEverywhere moves on to the server.
    if (fromFile)
        return Files::Exists(AssetBundleUtility::GetPathToStreamingAssetsBundle(m_bundle.name)) ? k_onDevice
                                                                                                : 0;
    const bool isOnDevice = AssetBundleUtility::IsAssetBundleBaked(m_bundle) ||
                            AssetBundleUtility::IsAssetBundleCached(m_bundle.name);
    // Five tries apply on the server only if nothing was tried before and the bundle should be on
    // the device. A cached one gets 5, an unknown one 10. A shipped one whose file failed five
    // times gets 10 more, 15 in all.
    return m_tries == 0 && isOnDevice ? k_onDevice : k_onServer;
}

// Settles m_result on success only. After a failure it just returns with the last error in
// m_problem, so that TryEverywhere can still turn to the other place.
Routine AssetBundleDownloader::TryAt(bool fromFile) {
    constexpr float k_secondsBetweenTries = 0.3141f;
    const int most = MostTries(fromFile);
    for (int tried = 0; tried < most; ++tried) {
        ++m_tries;
        const BundlePromise attempt =
            BundleSources::Load(m_bundle, fromFile, [this](float done, std::int64_t bytes) {
                TellProgress(done, std::uint64_t(bytes));
            });
        const Until isSettled{[attempt] { return attempt.IsSettled(); }};
        if (!attempt.IsSettled()) co_await isSettled;
        if (!attempt.IsRejected()) {
            TellOutcome(true);
            m_result.Resolve(attempt.Value());
            co_return;
        }
        m_problem = BundleSources::WhatWentWrong(attempt);
        // Takes back what the failed try had reported, or the bar would count bytes that have to
        // come again.
        TellProgress(0, 0);
        const bool mayComeLater = fromFile || AssetBundleUtility::IsAssetBundleDownloadEnabled();
        if (!mayComeLater) co_return;
        // On the server the pause grows with all tries so far: 0.3141 s after the first, 0.6282 s
        // after the second. After five failed file tries it starts at 6 * 0.3141 = 1.8846 s. Files
        // keep the short pause, and none follows the last try.
        if (tried + 1 < most) co_await RealSeconds{k_secondsBetweenTries * (fromFile ? 1.f : float(m_tries))};
    }
}

Routine AssetBundleDownloader::TryEverywhere(std::shared_ptr<AssetBundleDownloader>) {
    const bool isShipped = AssetBundleUtility::IsAssetBundleBaked(m_bundle);
    co_await TryAt(isShipped);
    if (m_result.IsSettled()) co_return;
    // Sent before the second place is tried, so one download can report a failure and then a
    // success.
    TellOutcome(false); // it should have been there
    co_await TryAt(!isShipped);
    // m_problem is set by then: the server is one of the two places and gets at least five tries,
    // and each failed try stores its error.
    if (!m_result.IsSettled()) m_result.Reject(InvalidOperation(m_problem));
}

// --- All that somebody needs ---

namespace {

// What one request has got so far.
struct RequestProgress {
    std::uint64_t doneBytes = 0, allBytes = 0;
    int numCached = 0;
    AssetBundleProgressEvent tell;

    void Tell(const std::string& bundle, std::uint64_t bytes) const {
        // With 100 of 200 bytes done and 50 reported for the current bundle this tells 0.75.
        // Without any bytes to load it tells 1, which avoids dividing by zero, and the cap holds
        // if more bytes arrive than announced.
        const std::uint64_t now = doneBytes + bytes;
        if (tell)
            tell({allBytes ? std::min(1.f, float(double(now) / double(allBytes))) : 1, now, bundle,
                  numCached});
    }
};

Routine LoadAll(std::vector<AssetMapBundle> bundles, std::shared_ptr<RequestProgress> progress,
                AssetBundlesLoadedEvent loaded) {
    const auto isCached = [](const AssetMapBundle& bundle) {
        return AssetBundleUtility::IsAssetBundleCached(bundle.name);
    };
    const auto isHere = [&](const AssetMapBundle& bundle) {
        return AssetBundleUtility::IsAssetBundleBaked(bundle) || isCached(bundle);
    };
    // What is on the device comes first, in its given order, so it isn't held up by slow
    // downloads.
    std::ranges::stable_partition(bundles, isHere);
    progress->numCached = int(std::ranges::count_if(bundles, isCached));
    progress->allBytes = AssetBundleUtility::GetTotalBytes(bundles);
    LoadedBundles result;
    std::string error;
    for (const AssetMapBundle& bundle : bundles) {
        // Asked before the download, which may itself put the bundle into the cache. Asked
        // afterwards, the subtraction below could take off bundles that were never counted.
        const bool wasCached = isCached(bundle);
        const auto downloader = AssetBundleDownloader::For(bundle);
        // Added before Run so that no progress is missed. The listener shares ownership of the
        // record because the downloader may outlive this request.
        downloader->AddProgressListener([progress](const AssetBundleProgressEventData& event) {
            progress->Tell(event.bundleName, event.bytes);
        });
        downloader->Run();
        const Until isSettled{[downloader] { return downloader->Result().IsSettled(); }};
        if (!downloader->Result().IsSettled()) co_await isSettled;
        // One failure doesn't end the request: the others are still loaded, and the callback gets
        // them together with the error.
        if (downloader->Result().IsRejected())
            error = k_someBundlesFailed;
        else
            result.Set(bundle.name, downloader->Result().Value());
        progress->numCached -= wasCached;
        // Failed bundles are counted too, so that the bar moves on.
        progress->doneBytes += bundle.bytes;
        progress->Tell(bundle.name, 0);
    }
    loaded(result, error);
}

} // namespace

void AssetBundleDownloaderFactory::RequestAssetBundles(std::vector<AssetMapBundle> bundleDefs,
                                                       AssetBundleProgressEvent progress,
                                                       AssetBundlesLoadedEvent loaded) {
    // Shared between the coroutine and the listeners, which still use it after this method has
    // returned.
    const auto record = std::make_shared<RequestProgress>();
    record->tell = std::move(progress);
    SceneAttachment::AttachCoroutine(LoadAll(std::move(bundleDefs), record, std::move(loaded)));
}

} // namespace game
