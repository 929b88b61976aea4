#include "levels/data/LevelDataManager.h"

#include "config/HalcyraAppConfig.h"
#include "config/VGABTestUtils.h"
#include "data/ExcelTextDataObject.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"

#include <algorithm>
#include <map>

namespace game {

static std::vector<std::shared_ptr<LevelData>> s_levels;
static std::map<std::string, std::string> s_mapsOfReruns; // by the level's id

void LevelDataManager::LoadLevelData() {
    s_levels.clear();
    ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Levels>();
    if (!table) return;
    const OverrideData overrides =
        VGABTestUtils::LoadOverrideData<Data_Levels>(HalcyraAppConfig::LEVEL_DATA_OVERRIDE());
    for (ExcelRowData& row : table->Rows) {
        const std::string id = row[Data_Levels::Level_ID].String();
        if (id.empty()) continue;
        if (Find(id)) {
            row[Data_Levels::Level_ID].Report("is there already, so this one is left out");
            continue;
        }
        VGABTestUtils::ApplyOverrideData(overrides, id, row);
        s_levels.push_back(std::make_shared<LevelData>(row));
    }
    for (const auto& level : s_levels) level->PostLoadProcess();
}

std::shared_ptr<LevelData> LevelDataManager::Get(const std::string& levelID) {
    const auto level = std::ranges::find(s_levels, levelID, [](const auto& each) { return each->LevelID; });
    return level == s_levels.end() ? nullptr : *level;
}
LevelData* LevelDataManager::Find(const std::string& levelID) {
    return Get(levelID).get();
}
const std::vector<std::shared_ptr<LevelData>>& LevelDataManager::All() {
    return s_levels;
}

bool LevelDataManager::AddRerun(const std::string& baseLevelID, const std::string& levelID) {
    if (Find(levelID)) return true;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Levels>();
    if (!table) return false;
    const auto base = std::ranges::find(table->Rows, baseLevelID, [](const ExcelRowData& row) {
        return row[Data_Levels::Level_ID].String();
    });
    if (base == table->Rows.end()) return false;
    ExcelRowData row = *base;
    row.Set(Data_Levels::Level_ID, levelID);
    s_levels.push_back(std::make_shared<LevelData>(row));
    s_mapsOfReruns[levelID] = baseLevelID;
    return true;
}
std::string LevelDataManager::MapOf(const std::string& levelID) {
    const auto rerun = s_mapsOfReruns.find(levelID);
    return rerun == s_mapsOfReruns.end() ? levelID : rerun->second;
}

int LevelDataManager::GetNumLevelsWon() {
    return int(std::ranges::count_if(s_levels, [](const auto& level) { return level->EverCompleted(); }));
}

int LevelDataManager::TotalStarsEarned() {
    int stars = Game::InHomeCampArea() ? Game::CurrentLevel()->Data->GoalsCompleteInAllChains()
                                       : HomeStats.m_starsEarned;
    for (const auto& level : s_levels)
        if (!level->IsAHomeArea) stars += level->CombinedStarTotal();
    return stars;
}

int LevelDataManager::TotalStarsPossible() {
    int stars = 0;
    for (const auto& level : s_levels)
        if (!level->IsDragonHouseLevel()) stars += level->MaxStars();
    return stars;
}

bool LevelDataManager::UnlockedRewardsYet() {
    const LevelData* unlocking = Find(k_firstWithRewards);
    return !unlocking || unlocking->EverCompleted() ||
           (Game::CurrentLevel() && Game::CurrentLevel()->ID == unlocking->LevelID);
}

int LevelDataManager::GetNumPickAndChooseRewardsAllowed() {
    constexpr int k_minimum = 2;
    constexpr int k_starsForEachMore[] = {1, 25, 50, 75, 100, 150, 200, 300};
    const int stars = TotalStarsEarned();
    return k_minimum +
           int(std::ranges::count_if(k_starsForEachMore, [=](int needed) { return stars >= needed; }));
}

} // namespace game
