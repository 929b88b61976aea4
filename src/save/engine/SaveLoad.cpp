#include "save/engine/SaveLoad.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"

namespace game {

void SaveLoad::AddItemToSavedBringHomeRewards(const std::vector<std::string>& objectKinds,
                                              const ItemSource& source, const std::string& levelID) {
    const auto saved = VGSaveLoad::LoadBringHomeData(levelID);
    SaveData_BringHome waiting = saved ? *saved : SaveData_BringHome();
    for (const std::string& name : objectKinds)
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name))
            waiting.m_drawnObjectsData.push_back(DrawnObject::Create_SaveData(*kind, source));
    VGSaveLoad::SaveBringHomeData(waiting, levelID);
}

} // namespace game
