#include "features/cloud_save/CloudBatches.h"

#include "features/events/VGEventManager.h"
#include "game/HalcyraAppConfig.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/PlayerFile.h"

#include <algorithm>
#include <set>

namespace game {

static bool IsCoreFile(const std::string& file) {
    static const std::set<std::string> s_coreFiles{
        "BeaconMission",      "RoyalPass",           "Assignments",     "_BringHome",      "EggBank",
        "_homeStats",         "_InnerMetrics",       "_WorldMap",       "_ObjectDefState", "_playerData",
        "PurchaseHistory",    "_Settings",           "Tutorial",        "CloudIsle",       "DragonMissions",
        "SeasonalOffers",     "RenewableCurrencies", "ExperimentState", "_ownedMonsters",  "DragonBook",
        "RoyalPassBeaconSave"};
    return s_coreFiles.contains(file) || PlayerFile::All().contains(file);
}
static bool IsLevelStats(const std::string& file) {
    return file.ends_with("_stats") && !LevelDataManager::Find(file);
}
static bool IsOutdatedEvent(const std::string& file) {
    const LevelData* level = LevelDataManager::Find(file);
    if (!level || !level->IsEventLevel()) return false;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    return !event || !HalcyraAppConfig::Settings.EnableEventLevelCloudSave || event->GetLevelId() != file;
}

CloudBatch ChooseCloudBatch(const std::vector<std::string>& waiting) {
    CloudBatch batch;
    const auto take = [&](auto isWanted, int most) {
        for (const std::string& file : waiting)
            if (isWanted(file) && static_cast<int>(batch.files.size()) < std::max(most, 1))
                batch.files.push_back(file);
        return !batch.files.empty();
    };
    const int all = static_cast<int>(waiting.size());
    const auto& settings = HalcyraAppConfig::Settings;
    if (take(IsCoreFile, all)) return batch;
    if (take([](const std::string& file) { return file == LevelData::k_homeCampID; }, all)) return batch;
    if (take(IsLevelStats, settings.CloudSaveLevelStatsChunkSize)) return batch;
    std::ranges::copy_if(waiting, std::back_inserter(batch.outdated), IsOutdatedEvent);
    take([](const std::string& file) { return !IsOutdatedEvent(file); },
         settings.CloudSaveLevelDataChunkSize);
    return batch;
}

} // namespace game
