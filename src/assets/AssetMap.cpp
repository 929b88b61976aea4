/*
 * Picks the asset map to run with and finds the bundle that holds an asset. Load starts two
 * routines: Remote asks the server and fetches its map if that is newer than those on the device,
 * while StopWaiting settles for a local one after 1.5 seconds. Whichever is first ends in
 * Finalize, which sets _assetMap, s_bundleOfAsset and the state together; the other then finds the
 * state changed and leaves them alone. With downloads off, Local decides at once. A map from the
 * server is also kept in the preferences for later starts.
 */
#include "assets/AssetMap.h"

#include "assets/AssetBundleLogger.h"
#include "assets/AssetBundleUtility.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/json/JsonMapping.h"
#include "engine/net/WebRequest.h"
#include "engine/object/Promise.h"
#include "engine/object/Routine.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "framework/services/SceneAttachment.h"
#include "platform/device/Network.h"

#include <fmt/format.h>

#include <unordered_map>

using namespace engine;

namespace game {
namespace {

// Holds names rather than pointers, which would dangle once _assetMap is replaced. Finalize fills
// it and Reload empties it, so it matches the map in use.
std::unordered_map<std::string, std::string> s_bundleOfAsset; // their names

AssetBundleLoggerWrapper& MapLog() {
    return AssetBundleLoggerWrapper::Instance();
}

std::string CacheKey() {
    return "HC_ASSETMAP_JSON_" + AssetBundleUtility::GetPlatformSuffix();
}

// Names become paths and addresses.
bool IsPlainFileName(const std::string& name) {
    // A slash or a dot is enough to fail, so "a/b" and "a.b" are both refused. The letter is
    // unsigned because isalnum is undefined for negative values.
    return !name.empty() && std::ranges::all_of(name, [](unsigned char letter) {
        return std::isalnum(letter) || letter == '_' || letter == '-';
    });
}

// Empty text gives nullopt without a word, broken JSON gives it with a log entry. A bad bundle
// name costs only that bundle, so the map that comes back may have no bundles left.
std::optional<AssetMapObject> Parse(const std::string& text, const std::string& source) {
    if (text.empty()) return std::nullopt;
    try {
        auto map = FromJson<AssetMapObject>(ParseJson(text, source));
        std::erase_if(map.bundles, [](const AssetMapBundle& bundle) {
            if (IsPlainFileName(bundle.name)) return false;
            MapLog().LogError("The asset map names a bundle that can't be a file: " + bundle.name);
            return true;
        });
        return map;
    } catch (const Error& error) {
        Log::Error(error.what());
        return std::nullopt;
    }
}

// The preferences hold the raw text, so the names are checked again at each reading.
std::optional<AssetMapObject> Kept() {
    return Parse(Preferences::GetText(CacheKey()), "the kept asset map");
}

} // namespace

// Points into this map's own list, so the pointer is good only until the map is replaced, as by
// Finalize or Reload. Of two bundles with one name, the first is found.
const AssetMapBundle* AssetMapObject::TryGetBundleInfo(const std::string& bundleName) const {
    const auto found = std::ranges::find(bundles, bundleName, &AssetMapBundle::name);
    return found == bundles.end() ? nullptr : &*found;
}

const AssetMapBundle* AssetMap::TryGetBundleInfoForAsset(const std::string& assetName) {
    const auto found = s_bundleOfAsset.find(assetName);
    return found == s_bundleOfAsset.end() ? nullptr : TryGetBundleInfo(found->second);
}

std::vector<std::string> AssetMap::GetAllAssetBundleNames() {
    std::vector<std::string> names;
    for (const AssetMapBundle& bundle : _assetMap.bundles) names.push_back(bundle.name);
    return names;
}

void AssetMap::ClearCache() {
    // Touches only the kept text; the map in use stays.
    Preferences::Delete(CacheKey());
    Preferences::Save();
}

std::optional<AssetMapObject> AssetMap::GetAssetMapFromResources() {
    const std::string name = AssetBundleUtility::GetAssetMapFilename();
    const Files::Path file = Files::FindContent("bundles/" + name);
    const std::string text = file.empty() ? "" : Files::Read(file);
    // A file that is empty is reported like one that is missing, and both end as nullopt from
    // Parse.
    if (text.empty())
        MapLog().LogException("AssetMapException",
                              "Failed to load asset map from resources: file not found: " + name);
    return Parse(text, file.string());
}

// --- Loading ---

struct AssetMap::Loading {
    static constexpr float k_mostSeconds = 1.5f; // that the start waits for the server
    static inline int s_number = 0; // of the latest load: an answer to an earlier one only fills the cache

    static void Finalize(AssetMapObject map, AssetSourceId source) {
        MapLog().RecordKey("asset_map_version", fmt::format("{}_{}", EnumName(source), map.version));
        VersionSource = source;
        s_bundleOfAsset.clear();
        // Has to come before the move below, which empties map. emplace keeps the first entry: an
        // asset listed in bundles A and B, in this order, is found in A.
        for (const AssetMapBundle& bundle : map.bundles)
            for (const std::string& asset : bundle.assets) s_bundleOfAsset.emplace(asset, bundle.name);
        _assetMap = std::move(map);
        _loadState = State::Loaded;
    }

    static void Local() {
        auto kept = Kept(), shipped = GetAssetMapFromResources();
        // On equal versions the kept map wins: 7 against 7 takes the kept one, 6 against 7 the
        // shipped one.
        if (kept && (!shipped || kept->version >= shipped->version))
            Finalize(std::move(*kept), AssetSourceId::C);
        else // without any, all counts as shipped
            Finalize(std::move(shipped).value_or(AssetMapObject()), AssetSourceId::L);
    }

    static Promise<WebResponse> Ask(const std::string& url, float timeout) {
        return FetchWeb({.url = url, .timeout = timeout});
    }

    // -1 when the server doesn't say.
    static Routine AskVersion(std::shared_ptr<std::int64_t> version) {
        constexpr int k_tries = 3;
        ReportKeys errors;
        // Counts down, and the keys in errors carry the number: the first failure is filed under
        // 2, the last under 0, so none overwrites another.
        for (int left = k_tries - 1; left >= 0; --left) {
            const auto answer = Ask(AssetBundleUtility::GetVersionUrl(), 5);
            const Until isAnswered{[answer] { return answer.IsSettled(); }};
            co_await isAnswered;
            const WebResponse& response = answer.Value();
            const auto number = ParseNumber<std::int64_t>(std::string(Trim(response.body)));
            // A successful answer must also hold a number. Trim allows for spaces or a line break
            // around it.
            if (response.IsSuccess() && number) {
                *version = *number;
                co_return;
            }
            if (response.IsSuccess()) {
                MapLog().SendErrorEvent("InvalidAssetMapVersion", "Server returned invalid assetmap version",
                                        {{"assetmap_invalid", response.body}});
                errors.Set(fmt::format("assetmap_invalid_{}", left),
                           "Server returned invalid assetmap version: " + response.body);
            } else {
                MapLog().LogWarning("Failed to fetch assetmap version: " + response.error);
                errors.Set(fmt::format("assetmap_error_{}", left), response.error);
            }
            co_await NextFrame{};
        }
        // Reached only after three failures. The caller's number is untouched and still says -1,
        // which Remote never takes for newer.
        MapLog().LogException("AssetMapFail", "Failed to fetch assetmap version", errors);
    }

    static std::optional<AssetMapObject> ReadAnswer(const WebResponse& response) {
        constexpr std::size_t k_excerpt = 128;
        auto map = response.IsSuccess() ? Parse(response.body, "the server's asset map") : std::nullopt;
        // A map without bundles is refused too, or it would replace a local one that works.
        if (map && !map->bundles.empty()) return map;
        // Reports carry at most 128 bytes of the body; substr copes with shorter ones.
        const std::string excerpt = response.body.substr(0, k_excerpt);
        if (response.IsSuccess())
            MapLog().SendErrorEvent("InvalidAssetMap", "Invalid remote assetmap json",
                                    {{"assetmap_json", excerpt}});
        else
            MapLog().LogWarning("Failed to download remote assetmap: " + response.error);
        MapLog().LogException("AssetMapException", "Failed to download remote assetmap",
                              response.IsSuccess()
                                  ? ReportKeys{{"assetmap_json_0", "Invalid remote assetmap json"}}
                                  : ReportKeys{{"assetmap_error_0", response.error}});
        return std::nullopt;
    }

    static Routine Remote(int number) {
        const std::string wanted = AssetBundleUtility::AssetVersionOverride();
        // Text that isn't a number becomes -1, like no override at all, and the server is asked
        // instead.
        const auto remote = std::make_shared<std::int64_t>(ParseNumber<std::int64_t>(wanted).value_or(-1));
        const bool isOverride = *remote > 0;
        if (!isOverride) co_await AskVersion(remote);
        MapLog().RecordKey("remote_assetmap_version", std::to_string(*remote));

        const auto kept = Kept(), shipped = GetAssetMapFromResources();
        // Must beat both local maps: with 8 kept and 7 shipped, 9 is fetched and 8 is not. An
        // override is fetched even when it is older.
        const bool isNewer =
            *remote > 0 && (!kept || kept->version < *remote) && (!shipped || shipped->version < *remote);
        std::optional<AssetMapObject> fetched;
        if (isOverride || isNewer) {
            const auto answer = Ask(AssetBundleUtility::GetMapUrl(*remote), 0);
            const Until isAnswered{[answer] { return answer.IsSettled(); }};
            co_await isAnswered;
            fetched = ReadAnswer(answer.Value());
            if (fetched) {
                // Saved before the check below, so an answer that comes too late still serves a
                // later start.
                Preferences::SetText(CacheKey(), answer.Value().body);
                Preferences::Save();
            }
        } else {
            MapLog().LogWarning(fmt::format(
                "Choose local assetmap over remote: remote={}, cached={}, local={}", *remote,
                kept ? std::to_string(kept->version) : "", shipped ? std::to_string(shipped->version) : ""));
        }
        // The wait may have ended with a local map, or Reload may have begun a newer load.
        // Replacing the map now would pull it from under those who already use it.
        if (number != s_number || _loadState != State::Loading) co_return;
        if (fetched)
            Finalize(std::move(*fetched), isOverride ? AssetSourceId::O : AssetSourceId::R);
        else
            Local();
    }

    static Routine StopWaiting(int number) {
        co_await RealSeconds{k_mostSeconds};
        // The number matters after a Reload: with loads begun at 0 and 1 seconds, the first timer
        // fires at 1.5 and would otherwise cut the second load's wait to half a second.
        if (number == s_number && _loadState == State::Loading) Local();
    }
};

void AssetMap::Load() {
    // Only the first call gets through; while loading or once loaded, a further one is just
    // logged.
    if (_loadState != State::NotLoaded)
        return MapLog().LogError(
            "Trying to load asset map again! If this was intentional, use Reload() instead. "
            "Current state: " +
            EnumName(_loadState));
    _loadState = State::Loading;
    MapLog().RecordKey("network",
                       platform::Network::IsReachable() ? "ReachableViaLocalAreaNetwork" : "NotReachable");
    // Raised even if the map is then chosen locally, so that answers to earlier loads count as
    // old.
    const int number = ++Loading::s_number;
    // In this case the map is ready when Load returns.
    if (!AssetBundleUtility::IsAssetBundleDownloadEnabled()) return Loading::Local();
    SceneAttachment::AttachCoroutine(Loading::Remote(number));
    SceneAttachment::AttachCoroutine(Loading::StopWaiting(number));
}

void AssetMap::Reload() {
    // Load refuses any other state. Until it finishes, lookups find nothing, and pointers to
    // bundles from the old map are no longer valid. The kept text stays and may be chosen again.
    _loadState = State::NotLoaded;
    _assetMap = {};
    s_bundleOfAsset.clear();
    Load();
}

} // namespace game
