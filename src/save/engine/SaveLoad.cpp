#include "save/engine/SaveLoad.h"

#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"

namespace game {

void SaveLoad::AddItemToSavedBringHomeRewards(SaveData_DrawnObject item, const std::string& levelID) {
    const auto saved = VGSaveLoad::LoadBringHomeData(levelID);
    SaveData_BringHome waiting = saved ? *saved : SaveData_BringHome();
    waiting.m_drawnObjectsData.push_back(std::move(item));
    VGSaveLoad::SaveBringHomeData(waiting, levelID);
}

} // namespace game
