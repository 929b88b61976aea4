/*
 * Tells where bundles and maps lie, whether they may be downloaded and which ship with the game.
 * The addresses build on EndPointUrl, which is "" without a usable server, and then
 * IsAssetBundleDownloadEnabled says no. IsAssetBundleBaked decides between file and download by
 * comparing with the shipped map. Most settings are asked for at each call, but the endpoint, the
 * shipped map and the list of names stay as first read.
 */
#include "assets/AssetBundleUtility.h"

#include "assets/AssetBundleLogger.h"
#include "assets/IAssetBundleService.h"
#include "assets/PrefabDB.h"
#include "engine/content/AssetBundle.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/services/Context.h"
#include "framework/services/VGServices.h"
#include "platform/device/Network.h"
#include "platform/server/LocalServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

namespace game::AssetBundleUtility {

// Outranks the settings until ForceDisableDownloads(false).
static bool s_forceDisableDownloads = false;

template <class T> static T Setting(const char* key, T otherwise) {
    const engine::Value value = Context::GetInstance().GetData(k_context, key);
    return value ? value.AsOr<T>(otherwise) : otherwise;
}

// What is loaded from it is shown unseen, so nobody on the way may change it.
static bool IsSafe(const std::string& address) {
    const std::string own = platform::LocalServer::Address();
    // The slash stops a longer port with the same first digits: without it, 8080 would also admit
    // 80801. An empty own address is ruled out first, or anything that begins with a slash would
    // match.
    return address.starts_with("https://") || (!own.empty() && address.starts_with(own + "/"));
}

std::string EndPointUrl() {
    // Fixed at the first call, so the settings must be in place before it. A refused address is
    // logged just once and then counts as no server.
    static const std::string address = [] {
        std::string base = Setting<std::string>("endpointurl", "");
        if (base.empty()) base = platform::LocalServer::AddressOf("ASSETS", "/assets");
        if (base.empty() || IsSafe(base)) return base.empty() ? "" : base + "/" + GetPlatformName();
        AssetBundleLoggerWrapper::Instance().LogError("Bundles are only loaded over HTTPS, not from " + base);
        return std::string();
    }();
    return address;
}

std::string BuildBranch() {
    return Setting<std::string>("buildbranch", "");
}
std::string AssetVersionOverride() {
    return Setting<std::string>("assetVersionOverride", "");
}
std::string GetVersionUrl() {
    const std::string branch = BuildBranch();
    // Branch "beta" and version 1.2 end in "/version/beta/1.2"; without a branch it is
    // "/version/1.2".
    return EndPointUrl() + "/version/" + (branch.empty() ? "" : branch + "/") + ApplicationInfo::Version();
}
std::string GetMapUrl(std::int64_t version) {
    return fmt::format("{}/{}/{}", EndPointUrl(), version, GetAssetMapFilename());
}
std::string GetBundleUrl(const std::string& bundleName) {
    // The folder is named by the map's version, not by the bundle's own.
    return fmt::format("{}/{}/{}", EndPointUrl(), AssetMap::GetVersion(), bundleName);
}

bool IsAssetBundleDownloadEnabled() {
    if (s_forceDisableDownloads || !Setting("downloadEnabledByProject", true) || EndPointUrl().empty())
        return false;
    // A server on this machine needs no network, so it works offline too.
    const bool isOnThisMachine = EndPointUrl().starts_with("http://127.0.0.1:");
    return isOnThisMachine || platform::Network::IsReachable();
}
void ForceDisableDownloads(bool force) {
    s_forceDisableDownloads = force;
}
bool AreDownloadsForcedOff() {
    return s_forceDisableDownloads;
}
bool UseBundleQueue() {
    return Setting("useBundleQueue", false);
}
int MaxConcurrentDownloads() {
    // With 0 the queue would start nothing and its callers would wait forever.
    return std::max(1, Setting<std::int32_t>("maxConcurrentDownloads", 3));
}
int MaxBundleRetries() {
    // Includes the first try: 5 means five attempts in one place, not six.
    return std::max(1, Setting<std::int32_t>("maxBundleRetries", 5));
}

const std::vector<std::string>& GetBakedAssetBundleNames() {
    static const std::vector<std::string> names = [] {
        const engine::Files::Path file = engine::Files::FindContent("bundles/include_bundles.txt");
        auto lines = file.empty() ? PrefabDB::CoreAssetBundleNames : engine::Files::ReadLines(file);
        // Blank lines and those that start with # are no names.
        std::erase_if(lines, [](const std::string& line) { return line.empty() || line[0] == '#'; });
        return lines;
    }();
    return names;
}

engine::Files::Path GetPathToStreamingAssetsBundle(const std::string& bundleName) {
    return engine::Files::ContentFolder() / "bundles" / GetPlatformName() / bundleName;
}

bool IsAssetBundleBaked(const AssetMapBundle& bundleInfo) {
    // Without a shipped map this is empty, and then no bundle counts as shipped.
    static const auto shipped = AssetMap::GetAssetMapFromResources().value_or(AssetMapObject());
    const AssetMapBundle* same = shipped.TryGetBundleInfo(bundleInfo.name);
    // Being listed isn't enough: if the shipped map has version 3 and the current one 4, the file
    // is out of date and the bundle must be downloaded.
    return same && same->version == bundleInfo.version && same->crc == bundleInfo.crc &&
           std::ranges::count(GetBakedAssetBundleNames(), bundleInfo.name) > 0;
}

bool IsAssetBundleCached(const std::string& bundleName) {
    const AssetMapBundle* info = AssetMap::TryGetBundleInfo(bundleName);
    // Shipped bundles give false, as they are read from their file. A copy of another version
    // doesn't count either.
    return info && !IsAssetBundleBaked(*info) &&
           engine::IsBundleCached(info->name, std::to_string(info->version));
}

void ClearCache() {
    // There may be no service yet. The map in use also stays; only its kept text goes.
    if (IAssetBundleService* service = VGServices::GetAssetBundleService()) service->UnloadAllAssetBundles();
    engine::ClearBundleCache();
    AssetMap::ClearCache();
}

std::uint64_t GetTotalBytes(const std::vector<AssetMapBundle>& bundleDefs) {
    // The sum has the type of the start value: a plain 0 would add up in an int, too small for
    // 3,000,000,000 bytes.
    return std::accumulate(
        bundleDefs.begin(), bundleDefs.end(), std::uint64_t(0),
        [](std::uint64_t sum, const AssetMapBundle& bundle) { return sum + bundle.bytes; });
}

} // namespace game::AssetBundleUtility
