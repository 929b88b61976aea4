#include "presentation/TomeTipManager.h"

#include "engine/base/Pending.h"
#include "save/records/SaveData_Tutorial.h"

namespace game {

bool TomeTipManager::ShowDialog(const std::string&) {
    PENDING("the tutorial's tips");
    return false;
}

void TomeTipManager::ResetAllProgress() {
    TipsShownBefore.clear();
}

SaveData_Tutorial TomeTipManager::GetSaveDataObject() {
    return {TipsShownBefore};
}
void TomeTipManager::InitFromSaveData(const SaveData_Tutorial& saved) {
    TipsShownBefore = saved.m_tipsShownBefore;
}

} // namespace game
