#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/behaviours/LootOrb.h"
#include "engine/base/Errors.h"
#include "save/records/PlayerSection.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "ui/GuiManager.h"

namespace game {

static const PlayerSection s_harvesters("harvesters",
                                        &SaveData_PlayerData::m_earnedAdditionalConcurrentHarvesters,
                                        Monster::s_earnedAdditionalConcurrentHarvesters);

// Dragons that have a camp are saved with it, wherever they are.
bool Monster::ShouldSaveToLevelFile() const {
    return ShouldSave() && !HasAHome();
}

// What it works on isn't kept: it begins anew. What it carries is.
void Monster::SaveTo(SaveData_DrawnObject& saved) const {
    const DrawnObject* item = CarriedObject();
    saved.m_monsterData = SaveData_Monster{
        .m_homeLevelID = m_homeLevelID,
        .m_currentLevelID = m_currentLevelID,
        .m_carryObject = item ? std::make_shared<SaveData_DrawnObject>(item->GetSaveDataObject()) : nullptr,
        .m_workCapacityLeft = m_workCapacityLeft,
        .m_name = FirstName};
    saved.m_objectLabelComponent.reset(); // its name, which shows while it is selected
}

// A thing that can't be restored doesn't take its carrier away: it waits in a bubble.
static DrawnObject* RestoreCarried(const SaveData_DrawnObject& item) {
    try {
        return DrawnObject::LoadFromSave_Entity(item, false);
    } catch (const engine::Error& error) {
        GuiManager::ErrorMessage(error, "A dragon carried what can't be restored: " + item.m_prefabName);
        return LootOrb::Create({item}, LootOrbSource::Unknown);
    }
}

void Monster::RestoreFrom(const SaveData_DrawnObject& saved) {
    m_active = true;
    if (!saved.m_monsterData) return RefreshWorkCapacity(0); // from before it had any
    const SaveData_Monster& data = *saved.m_monsterData;
    if (data.m_currentLevelID.empty()) { // bought or given, it begins its life here
        RefreshWorkCapacity(0);
        return TakeName();
    }
    m_homeLevelID = data.m_homeLevelID;
    m_currentLevelID = data.m_currentLevelID;
    FirstName = data.m_name;
    m_workCapacityLeft = m_workCapacityInitial = data.m_workCapacityLeft;
    if (!data.m_carryObject)
        Component_MonsterHome::TryGoBackInside(*this, saved.m_guid);
    else if (DrawnObject* item = RestoreCarried(*data.m_carryObject))
        CarryAndDrop(*item);
}

} // namespace game
