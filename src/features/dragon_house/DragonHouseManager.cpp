#include "features/dragon_house/DragonHouseManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Pending.h"
#include "save/records/PlayerSection.h"
#include "ui/settings/Setting.h"

namespace game {

static const PlayerSection s_houseSection("dragon house", &SaveData_PlayerData::DragonHouseData,
                                          DragonHouseManager::SaveData);

static const Setting s_houseOverlapSetting({.name = "DragonHouse",
                                            .text = "Settings/Overlap_DragonHouse",
                                            .icon = "icon_dragon_house",
                                            .page = SettingsPage::Playing,
                                            .order = 50,
                                            .event = "DragonHouseMergeOverlapToggle",
                                            .isShown = DragonHouseManager::IsLoaded,
                                            .isOn = DragonHouseManager::MergeRequiresOverlap,
                                            .set = DragonHouseManager::SetMergeRequiresOverlap});
static const CommonEventField s_houseOverlapTold(
    "require_overlap_dh",
    []() -> std::optional<std::string> {
        if (!DragonHouseManager::IsLoaded()) return {};
        return DragonHouseManager::MergeRequiresOverlap() ? "True" : "False";
    },
    "settings");

bool DragonHouseManager::MergeRequiresOverlap() {
    return !SaveData || SaveData->MergeRequiresOverlap;
}

void DragonHouseManager::SetMergeRequiresOverlap(bool required) {
    if (SaveData) SaveData->MergeRequiresOverlap = required;
}

void DragonHouseManager::AddMoodPoints(const DrawnObject&) {
    PENDING("the rooms of the dragon house don't count moods");
}
void DragonHouseManager::ReduceMoodPoints(const DrawnObject&) {}

} // namespace game
