#include "levels/LevelBundles.h"

#include "assets/AssetBundleLogger.h"
#include "board/grid/TiledTile.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Template.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "levels/data/LevelDataManager.h"
#include "levels/data/MapData.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/board/SaveData_Level.h"

#include <fmt/ranges.h>

namespace game::LevelBundles {

using AddNeeds = void (*)(const std::string&, Needs&);
static std::vector<AddNeeds>& AllSources() {
    static std::vector<AddNeeds> all;
    return all;
}
Source::Source(AddNeeds add) {
    AllSources().push_back(add);
}

static std::string MapAsset(const std::string& levelName) {
    return "Levels/" + LevelDataManager::MapOf(levelName);
}

std::set<std::string> GetPrerequisiteAssetBundlesForLevel(const std::string& levelName) {
    const IAssetBundleService& service = *VGServices::GetAssetBundleService();
    Needs needs;
    for (const AddNeeds add : AllSources()) add(levelName, needs);
    std::erase_if(needs.bundles, [&](const std::string& bundle) {
        return bundle.find("_data_") == std::string::npos || service.IsAssetBundleLoaded(bundle);
    });
    const auto ofMap = service.GetBundleForAsset(MapAsset(levelName));
    if (ofMap && !service.IsAssetBundleLoaded(*ofMap)) needs.bundles.insert(*ofMap);
    return needs.bundles;
}

static void AddObject(const SaveData_DrawnObject& object, std::set<std::string>& assets) {
    assets.insert(object.m_prefabName);
    if (!object.m_customLootData) return;
    for (const std::string& kind : object.m_customLootData->m_lootPrefabNames) assets.insert(kind);
    for (const auto& inside : object.m_customLootData->m_instanceLoot) assets.insert(inside.m_prefabName);
}

static void AddTiles(const std::string& levelName, std::set<std::string>& assets) {
    const MapData map(LevelDataManager::MapOf(levelName));
    for (const auto& [name, layer] : EnumTableOf(MapTileLayerID{}).Members())
        for (int x = 0; x < map.WidthInCells(); ++x)
            for (int y = 0; y < map.HeightInCells(); ++y)
                if (const TiledTile* tile = map.GetTile(MapTileLayerID(layer), x, y)) // none in zones
                    assets.insert(tile->PrefabName(levelName));
}

static Needs AllNeedsOf(const std::string& levelName) {
    Needs needs;
    needs.assets.insert(MapAsset(levelName));
    AddTiles(levelName, needs.assets);
    if (const auto saved = VGSaveLoad::LoadLevelData(levelName))
        for (const SaveData_DrawnObject& object : saved->m_drawnObjectsData) AddObject(object, needs.assets);
    if (const auto waiting = VGSaveLoad::LoadBringHomeData(levelName))
        for (const SaveData_DrawnObject& object : waiting->m_drawnObjectsData)
            AddObject(object, needs.assets);
    for (const AddNeeds add : AllSources()) add(levelName, needs);
    needs.assets.erase("");
    return needs;
}

std::set<std::string> GetRequiredAssetsForLevel(const std::string& levelName) {
    return AllNeedsOf(levelName).assets;
}

// Things that neither ship nor lie in a bundle: the level has gaps there.
static void ReportMissing(const std::vector<std::string>& assets) {
    AssetBundleLoggerWrapper& log = AssetBundleLoggerWrapper::Instance();
    ReportKeys all;
    for (const std::string& asset : assets) {
        log.SendErrorEvent("GetAssetAsyncError", "Asset not found in the assetmap", {{"asset_name", asset}});
        all.Set(std::to_string(all.Size()), "n:" + asset);
    }
    if (!assets.empty())
        log.LogException("GetAssetAsyncException", "Asset(s) not found in the assetmap. Check keys", all);
}
static bool Ships(const std::string& asset) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(asset);
    return asset.starts_with("Levels/") || engine::Template::Exists(kind ? kind->TemplateName() : asset);
}

std::set<std::string> GetRequiredAssetBundlesForLevel(const std::string& levelName) {
    const IAssetBundleService& service = *VGServices::GetAssetBundleService();
    std::set<std::string> bundles;
    try {
        const Needs needs = AllNeedsOf(levelName);
        bundles = needs.bundles;
        std::vector<std::string> missing;
        for (const std::string& asset : needs.assets)
            if (const auto bundle = service.GetBundleForAsset(asset))
                bundles.insert(*bundle);
            else if (!Ships(asset))
                missing.push_back(asset);
        ReportMissing(missing);
    } catch (const std::exception& error) { // the level itself tells the player what is wrong
        AssetBundleLoggerWrapper::Instance().LogException(
            "GetRequiredAssetBundlesForLevel", "Failed to lookup asset bundles for level",
            {{"bundle_level", levelName}, {"bundle_error", error.what()}});
    }
    std::erase_if(bundles, [&](const std::string& bundle) { return service.IsAssetBundleLoaded(bundle); });
    return bundles;
}

static std::string Names(const LoadedBundles& bundles) {
    std::vector<std::string> names;
    for (const auto& [name, bundle] : bundles) names.push_back(name);
    return fmt::format("{}", fmt::join(names, ","));
}

// Ends at once, with a word to the one who waits, when nothing is missing.
static void Load(const std::set<std::string>& bundles, const AssetBundleProgressEvent& progress,
                 const AssetBundlesLoadedEvent& loaded) {
    if (!bundles.empty())
        return VGServices::GetAssetBundleService()->LoadAssetBundlesAsync(
            {bundles.begin(), bundles.end()}, progress, loaded, BundlePriority::Medium);
    if (progress) progress({.progress = 1});
    loaded({}, "");
}

void LoadAllRequiredAssetBundlesForLevel(const std::string& levelName, AssetBundleProgressEvent progress,
                                         AssetBundlesLoadedEvent loaded) {
    if (!VGServices::GetAssetBundleService()) return loaded({}, "");
    const auto first = GetPrerequisiteAssetBundlesForLevel(levelName);
    if (!first.empty())
        ErrorReporting::RecordLog(
            fmt::format("Loading prerequisite asset bundles for level={}, prerequisites={}", levelName,
                        fmt::join(first, ", ")));
    Load(first, progress, [=](const LoadedBundles& before, const std::string& error) {
        if (!error.empty()) {
            ErrorReporting::RecordException("AssetBundleLookupFail", error,
                                            {{"ab_pre_lookup", levelName}, {"ab_pre_fail", Names(before)}});
            return loaded(before, error);
        }
        Load(GetRequiredAssetBundlesForLevel(levelName), progress,
             [=](const LoadedBundles& after, const std::string& laterError) {
                 if (!laterError.empty())
                     ErrorReporting::RecordException(
                         "AssetBundleLookupFail", laterError,
                         {{"ab_post_lookup", levelName}, {"ab_post_fail", Names(after)}});
                 loaded(after.IsEmpty() ? before : after, laterError);
             });
    });
}

} // namespace game::LevelBundles
