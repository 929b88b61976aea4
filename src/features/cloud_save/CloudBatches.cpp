/*
 * Sorts the files waiting for the cloud into those that go next and those that needn't go. Player
 * files and the camp go whole and first, then a limited number of level stats and levels. Files
 * left over by a limit are in neither list.
 */
#include "features/cloud_save/CloudBatches.h"

#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "features/events/VGEventManager.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/PlayerFile.h"

#include <algorithm>
#include <set>

namespace game {

static bool IsCoreFile(const std::string& file) {
    // Besides those that features keep.
    static const std::set<std::string> s_coreFiles{
        "Assignments",     "_BringHome",     "_homeStats", "_WorldMap",      "_ObjectDefState",
        "_playerData",     "_Settings",      "Tutorial",   "SeasonalOffers", "RenewableCurrencies",
        "ExperimentState", "_ownedMonsters", "DragonBook"};
    return s_coreFiles.contains(file) || PlayerFile::All().contains(file);
}
// A level whose own name ends in _stats counts as a level, not as stats.
static bool IsLevelStats(const std::string& file) {
    return file.ends_with("_stats") && !LevelDataManager::Find(file);
}
static bool IsOutdatedEvent(const std::string& file) {
    const LevelData* level = LevelDataManager::Find(file);
    if (!level || !level->IsEventLevel()) return false;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // With the setting off, every event level is outdated, even that of the running event.
    return !event || !HalcyraAppConfig::Settings.EnableEventLevelCloudSave || event->GetLevelId() != file;
}

CloudBatch ChooseCloudBatch(const std::vector<std::string>& waiting) {
    CloudBatch batch;
    // Takes matching files in their waiting order until the limit is used up: with five matches
    // and a limit of 2, the first two go.
    const auto take = [&](auto isWanted, int most) {
        for (const std::string& file : waiting)
            if (most > 0 && isWanted(file)) {
                batch.files.push_back(file);
                --most;
            }
    };
    // Things go from the board of the dragon house to its shelves, which are the player's: they must not
    // part.
    const auto isCamp = [](const std::string& file) {
        const LevelData* level = LevelDataManager::Find(file);
        return file == Globals::k_homeLevelID || (level && level->IsDragonHouseLevel());
    };
    // Whatever fits no other group counts as a level, unknown names included.
    const auto isLevel = [&](const std::string& file) {
        return !IsCoreFile(file) && !isCamp(file) && !IsLevelStats(file);
    };
    const int all = static_cast<int>(waiting.size());
    const auto& settings = HalcyraAppConfig::Settings;
    take(IsCoreFile, all);
    take(isCamp, all);
    // At least one goes even if the setting is zero or less; otherwise these files would wait
    // forever.
    take(IsLevelStats, std::max(settings.CloudSaveLevelStatsChunkSize, 1));
    take([&](const std::string& file) { return isLevel(file) && !IsOutdatedEvent(file); },
         std::max(settings.CloudSaveLevelDataChunkSize, 1));
    // No limit here, as these aren't sent.
    std::ranges::copy_if(waiting, std::back_inserter(batch.outdated),
                         [&](const std::string& file) { return isLevel(file) && IsOutdatedEvent(file); });
    return batch;
}

} // namespace game
