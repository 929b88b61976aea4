#include "features/events/VGEventRerunManager.h"

#include "features/events/VGEventManager.h"
#include "framework/infra/VGJson.h"
#include "framework/services/VGServices.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <algorithm>

namespace game {

static constexpr const char* k_reruns = "RERUN_LEVEL_DATA_SAVE_KEY";
using Reruns = ReadableMembers<std::string, std::string>; // the old level by the new one

static Reruns SavedReruns() {
    const std::string text = VGServices::GetDB()->GetString(k_reruns);
    return text.empty() ? Reruns() : VGJson::Deserialize<Reruns>(text).value_or(Reruns());
}

static void MakeLevel(const std::string& baseLevelId, const std::string& levelId) {
    if (!levelId.empty() && LevelDataManager::AddRerun(baseLevelId, levelId))
        GoalManager::AddGoalsOfRerun(baseLevelId, levelId);
}

void VGEventRerunManager::Add(const std::string& baseLevelId, const std::string& levelId) {
    MakeLevel(baseLevelId, levelId);
    Reruns reruns = SavedReruns();
    if (reruns.GetOr(levelId, "") == baseLevelId) return;
    reruns.Set(levelId, baseLevelId);
    for (auto rerun = reruns.begin(); rerun != reruns.end();) { // those of forgotten events go
        const bool isNeeded =
            rerun->first == levelId ||
            std::ranges::find(VGEventManager::userEventData, rerun->first, &SaveData_Event::m_eventLevelId) !=
                VGEventManager::userEventData.end();
        rerun = isNeeded ? std::next(rerun) : reruns.Erase(rerun);
    }
    VGServices::GetDB()->SetString(k_reruns, VGJson::Serialize(reruns), true);
}

void VGEventRerunManager::LoadRerunEventData() {
    for (const auto& [levelId, baseLevelId] : SavedReruns()) MakeLevel(baseLevelId, levelId);
}

} // namespace game
