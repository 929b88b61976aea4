/*
 * Shares one download among all who ask for the same bundle and limits how many run at once.
 * RequestAssetBundles files each bundle in m_downloaders through Queue and counts the results
 * down. Tick does the rest: it collects settled attempts, starts waiting ones by priority, then
 * settles the shared results. Copies of a promise stand for one result, so settling the copy that
 * Tick holds reaches those who asked.
 */
#include "assets/AssetBundleDownloaderQueue.h"

#include "assets/AssetBundleLogger.h"
#include "assets/AssetBundleUtility.h"
#include "engine/object/Register.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(AssetBundleDownloaderQueue)

BundlePromise AssetBundleDownloaderQueue::Queue(const AssetMapBundle& bundle, BundlePriority priority) {
    const auto isSame = [&](const Downloader& queued) { return queued.bundle.name == bundle.name; };
    auto place = std::ranges::find_if(m_downloaders, isSame);
    if (place == m_downloaders.end())
        place = m_downloaders.insert(place, {bundle, priority, AssetBundleUtility::MaxBundleRetries()});
    // The larger value wins, so a later request can't undo what an earlier one set. The place in
    // the list stays.
    place->priority = std::max(place->priority, priority);
    return place->result;
}

void AssetBundleDownloaderQueue::RequestAssetBundles(const std::vector<AssetMapBundle>& bundleDefs,
                                                     AssetBundlesLoadedEvent loaded,
                                                     BundlePriority priority) {
    struct Request {
        std::size_t missing;
        LoadedBundles bundles;
        std::string error;
        AssetBundlesLoadedEvent loaded;
    };
    // The count is complete before the first callback is registered, so loaded comes once, after
    // the last bundle. For an empty list it never comes.
    const auto request = std::make_shared<Request>(Request{bundleDefs.size(), {}, "", std::move(loaded)});
    for (const AssetMapBundle& bundle : bundleDefs) {
        const BundlePromise result = Queue(bundle, priority);
        result.OnSettled([request, result, name = bundle.name] {
            // A failure doesn't hold back the rest: of three bundles with one rejected, loaded
            // gets two and the error.
            if (result.IsRejected())
                request->error = k_someBundlesFailed;
            else
                request->bundles.Set(name, result.Value());
            if (--request->missing == 0 && request->loaded) request->loaded(request->bundles, request->error);
        });
    }
}

void AssetBundleDownloaderQueue::Start(Downloader& downloader) {
    const bool fromFile =
        AssetBundleUtility::IsAssetBundleBaked(downloader.bundle) && !downloader.forceDownload;
    downloader.attempt = BundleSources::Load(downloader.bundle, fromFile);
}

bool AssetBundleDownloaderQueue::Finish(Downloader& downloader) {
    // Emptying attempt frees the slot and lets Tick start this bundle again.
    const BundlePromise attempt = *std::exchange(downloader.attempt, std::nullopt);
    const bool isShipped = AssetBundleUtility::IsAssetBundleBaked(downloader.bundle);
    // With 5 retries the first attempt leaves 4 and is try 1; the fifth leaves 0 and is try 5.
    const int tries = AssetBundleUtility::MaxBundleRetries() - --downloader.queueRetries;
    if (attempt.IsRejected() && downloader.queueRetries > 0) return false;
    // The exchange lets a shipped bundle turn to the server just once, with a fresh set of tries:
    // at 5, up to 10 attempts in all.
    if (attempt.IsRejected() && isShipped && !std::exchange(downloader.forceDownload, true)) {
        downloader.queueRetries = AssetBundleUtility::MaxBundleRetries();
        return false;
    }
    AssetBundleLoggerWrapper::Instance().SendAnalyticsEvent(
        downloader.bundle.name, isShipped ? "file" : "remote", !attempt.IsRejected(), tries);
    return true;
}

void AssetBundleDownloaderQueue::Tick() {
    std::list<std::pair<BundlePromise, BundlePromise>> finished; // who waits may ask for more at once
    for (auto place = m_downloaders.begin(); place != m_downloaders.end();) {
        // Copied first, since Finish empties the original.
        const auto attempt = place->attempt;
        const bool isOver = attempt && attempt->IsSettled() && Finish(*place);
        if (isOver) finished.emplace_back(place->result, *attempt);
        place = isOver ? m_downloaders.erase(place) : std::next(place);
    }
    // Counted after the sweep, so slots that came free are filled in this same Tick, by retries
    // too.
    auto running =
        std::ranges::count_if(m_downloaders, [](const Downloader& one) { return one.attempt.has_value(); });
    for (const BundlePriority priority : {BundlePriority::High, BundlePriority::Medium, BundlePriority::Low})
        for (Downloader& downloader : m_downloaders) {
            if (running >= AssetBundleUtility::MaxConcurrentDownloads()) break;
            if (downloader.priority != priority || downloader.attempt) continue;
            Start(downloader);
            ++running;
        }
    // Settled last, when nothing walks the list any more: a callback may insert through Queue.
    // Finished entries are already erased, so asking for the same name again starts afresh.
    for (auto& [result, attempt] : finished) {
        if (attempt.IsRejected())
            result.Reject(attempt.Error());
        else
            result.Resolve(attempt.Value());
    }
}

} // namespace game
