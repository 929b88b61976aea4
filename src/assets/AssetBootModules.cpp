/*
 * Prepares the asset map and the core bundles for the start of the game and discards cached data
 * that no longer counts. BeginAssetMap does the discarding and starts loading the map,
 * LoadAssetMap waits until the bundle service is ready, and MustDownload and LoadCoreBundles then
 * work from the map's entries. Two stored values carry state from one run to the next: the flush
 * number in Preferences and the last played version in the persistency service. LoadCoreBundles
 * changes the global switch that forces downloads off and lifts it on its way out.
 */
#include "assets/AssetBootModules.h"

#include "analytics/VGAnalyticsHelper.h"
#include "assets/AssetBundleLogger.h"
#include "assets/AssetBundleUtility.h"
#include "assets/IAssetBundleService.h"
#include "assets/PrefabDB.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/NumberText.h"
#include "engine/store/Preferences.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/infra/VGUtils.h"
#include "framework/logging/Logger.h"
#include "framework/services/VGServices.h"
#include "game/PromiseGameModuleLoader.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <fmt/ranges.h>

#include <algorithm>

using namespace engine;

namespace game::AssetBootModules {

// --- What no longer counts ---

void TryForceAssetFlush() {
    constexpr char k_key[] = "assetmap_force_cache_flush";
    const int current = HalcyraAppConfig::Settings.AssetMapForceCacheFlush;
    const bool hasStored = Preferences::Has(k_key);
    const int stored = Preferences::GetInt(k_key, -1);
    // With 3 stored and 4 in the settings the cache is cleared and 4 is stored; the next call
    // finds 4 >= 4 and returns. That makes it cheap to call again before each try in
    // TryCoreBundles. With nothing stored there is no earlier number to outdate, so the number is
    // written and nothing is cleared.
    if (hasStored && stored >= current) return;
    if (hasStored) {
        VGAnalyticsHelper::SendEvent("clear_asset_cache", {{"previous_version", std::to_string(stored)},
                                                           {"current_version", std::to_string(current)}});
        AssetBundleUtility::ClearCache();
    }
    Preferences::SetInt(k_key, current);
    Preferences::Save(); // after a kill all would be loaded once more
}

static bool IsNewer(const std::string& version, const std::string& before) {
    try {
        return VGUtils::CompareAppVersions(version, before) > 0;
    } catch (const FormatError&) {
        // A version that can't be parsed counts as newer: loading the map once more costs less
        // than keeping one that may not fit.
        return true;
    }
}

static Logger& s_assetMapCacheLog = Logger::Factory::Create("AssetMapCacheVersionChecker");

static bool IsUpdated(const std::string& version, const std::string& before, bool isFirstInstallSession) {
    // Has to come before the check for an empty version: a first session has no last version
    // either and would be taken for an update.
    if (isFirstInstallSession) {
        s_assetMapCacheLog.Info("First install session, we won't have problem with cached assetmap");
        return false;
    }
    s_assetMapCacheLog.Info("Last Played Version : {0}", before);
    if (before.empty()) {
        s_assetMapCacheLog.Info("No previously played version key found. Assuming it's update");
        return true;
    }
    // The same version or an older one keeps the map.
    if (!IsNewer(version, before)) return false;
    s_assetMapCacheLog.Info("Detected version update");
    return true;
}

void TryClearAssetmapCacheIfAppVersionUpdated(bool isFirstInstallSession) {
    constexpr char k_lastPlayedVersion[] = "LAST_PLAYED_VERSION";
    IPersistencyService* store = VGServices::GetDB();
    // Without the store the last version can't be known or written, so the map is left alone.
    if (!store) return;
    const std::string current = ApplicationInfo::Version(), before = store->GetString(k_lastPlayedVersion);
    if (!HalcyraAppConfig::Settings.ClearAssetMapCacheOnUpdate) {
        s_assetMapCacheLog.Info("Assetmap cache clearing is disabled");
    } else {
        if (IsUpdated(current, before, isFirstInstallSession)) {
            s_assetMapCacheLog.Info("Clearing assetmap cache");
            ErrorReporting::RecordLog("Clear Cached Assetmap");
            AssetMap::ClearCache();
        }
        s_assetMapCacheLog.Info("Set last played version : {0}", current);
    }
    // Written even when clearing is switched off, so that the comparison is right once the setting
    // is turned on. It is also written after a step back: going from 1.3 to 1.2 stores 1.2, and a
    // return to 1.3 counts as an update again.
    if (before != current) store->SetString(k_lastPlayedVersion, current, true);
}

// --- The steps ---

static Until ServiceIsReady() {
    return {[] {
        const IAssetBundleService* service = VGServices::GetAssetBundleService();
        // A missing service counts as ready, or the routines that wait for this would never go on.
        // The service is looked up anew at each check, so no pointer is kept across a wait.
        return !service || service->IsReady();
    }};
}

void BeginAssetMap(bool isFirstInstallSession) {
    // The two clearing steps come before AssetMap::Load, which could otherwise take up the very
    // data they are about to discard.
    TryForceAssetFlush();
    ErrorReporting::RecordKey("ab_download", ToText(AssetBundleUtility::IsAssetBundleDownloadEnabled()));
    TryClearAssetmapCacheIfAppVersionUpdated(isFirstInstallSession);
    AssetMap::Load();
}

Routine LoadAssetMap() {
    const Until isReady = ServiceIsReady();
    // Checked first, so that a service that is ready costs no suspension.
    if (!isReady.condition()) co_await isReady;
}

bool MustDownload() {
    return std::ranges::any_of(PrefabDB::CoreAssetBundleNames, [](const std::string& name) {
        const AssetMapBundle* bundle = AssetMap::TryGetBundleInfo(name);
        // A name the map doesn't list is passed over, so it can't ask for a download by itself.
        return bundle && !AssetBundleUtility::IsAssetBundleBaked(*bundle) &&
               !AssetBundleUtility::IsAssetBundleCached(name);
    });
}

// One request for all core bundles. The outcome is empty while the request runs, holds "" after
// success and the error text after a failure. It is shared because the callback may write it after
// this routine has been suspended.
static Routine TryCoreBundles(std::shared_ptr<std::optional<std::string>> outcome) {
    TryForceAssetFlush();
    VGServices::GetAssetBundleService()->LoadAssetBundlesAsync(
        PrefabDB::CoreAssetBundleNames,
        [](const AssetBundleProgressEventData& event) {
            PromiseGameModuleLoader::ShowProgress(event.progress);
        },
        [outcome](const LoadedBundles&, const std::string& error) { *outcome = error; },
        BundlePriority::High);
    const Until hasEnded{[outcome] { return outcome->has_value(); }};
    if (!hasEnded.condition()) co_await hasEnded;
    if (!(*outcome)->empty())
        ErrorReporting::RecordException("CoreBundleFail", "Failed to load core asset bundles",
                                        {{"error_detail", **outcome}});
}

static void ReportRound(const char* message) {
    ErrorReporting::RecordException("AssetBundleCoreFail", message);
    AssetBundleLoggerWrapper::Instance().LogError(message);
}

// For the player.
static std::string MissingCoreBundles() {
    std::vector<std::string> missing = PrefabDB::CoreAssetBundleNames;
    std::erase_if(missing, [](const std::string& name) {
        return !AssetMap::TryGetBundleInfo(name) ||
               VGServices::GetAssetBundleService()->IsAssetBundleLoaded(name);
    });
    return fmt::format("{}", fmt::join(missing, ", "));
}

// Up to three rounds of three tries, nine in all, with a second's pause between the tries of a
// round. The text of each round is what gets reported if it fails; the empty one marks the last.
Routine LoadCoreBundles() {
    constexpr int k_triesInARound = 3;
    constexpr float k_secondsBetweenTries = 1;
    if (!VGServices::GetAssetBundleService()) co_return;
    for (const char* beforeNextRound : {"Failed too many times while trying to load core asset bundles. "
                                        "Disabling downloads and starting over.",
                                        "Failed too many times while trying to load core asset bundles after "
                                        "disabling downloads. Clear cache and "
                                        "try again.",
                                        ""}) {
        for (int tried = 0; tried < k_triesInARound; ++tried) {
            if (tried > 0) co_await RealSeconds{k_secondsBetweenTries};
            const auto outcome = std::make_shared<std::optional<std::string>>();
            co_await TryCoreBundles(outcome);
            if (!(*outcome)->empty()) continue;
            AssetBundleUtility::ForceDisableDownloads(false);
            co_return;
        }
        // The last round has no further remedy, so it leaves before the switch, the cache or the
        // map is touched again.
        if (!*beforeNextRound) break;
        ReportRound(beforeNextRound);
        // After the first round downloads are normally not forced off yet, so they are switched
        // off. After the second they are, so the cache is cleared, and the switch stays on during
        // the third. If they were already forced off on entry, the first failure clears the cache.
        if (!AssetBundleUtility::AreDownloadsForcedOff())
            AssetBundleUtility::ForceDisableDownloads(true);
        else
            AssetBundleUtility::ClearCache();
        AssetMap::Reload();
        const Until isReady = ServiceIsReady();
        if (!isReady.condition()) co_await isReady;
    }
    ReportRound("Completely failed to load core asset bundles.");
    // Lifted here as after a success, so that the switch doesn't outlast this routine and block
    // later requests.
    AssetBundleUtility::ForceDisableDownloads(false);
    throw InvalidOperation(MissingCoreBundles());
}

void PreloadEssentialDragons() {
    IAssetBundleService* service = VGServices::GetAssetBundleService();
    if (!service) return;
    service->LoadAssetBundlesAsync(
        {"dragon_crimson", "dragon_leaf"}, {},
        [](const LoadedBundles&, const std::string& error) {
            // A failure is only recorded; nothing is retried or thrown, and the start goes on
            // without these bundles.
            if (error.empty()) return;
            ErrorReporting::RecordLog(error);
            ErrorReporting::RecordException("AssetPreloadFail",
                                            "Failed to preload one or more essential dragon bundles");
        },
        BundlePriority::Medium);
}

} // namespace game::AssetBootModules
