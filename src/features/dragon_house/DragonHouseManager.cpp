#include "features/dragon_house/DragonHouseManager.h"

#include "engine/base/Pending.h"

namespace game {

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
