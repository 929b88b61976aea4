// How others find the objects of the level, and the dragon power of all of them.

#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Lifetime.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/data/LevelDataManager.h"
#include "ui/GuiManager.h"

namespace game {

using Objects = BoardObjects::List;

DrawnObject::Handler DrawnObject::OnMergeStart("a merge began"),
    DrawnObject::OnBecomeAlive("dead land set an object free"), DrawnObject::OnObjectSpawn("an object came"),
    DrawnObject::OnObjectDestroy("an object goes");

const Objects& DrawnObject::Harvestables() {
    return BoardObjects::Here().harvestables;
}
const Objects& DrawnObject::OffGridObjects() {
    return BoardObjects::Here().offGrid;
}
const Objects& DrawnObject::Buildables() {
    return BoardObjects::Here().buildables;
}
const Objects& DrawnObject::Stealables() {
    return BoardObjects::Here().stealables;
}
const Objects& DrawnObject::EnemyBreakables() {
    return BoardObjects::Here().enemyBreakables;
}
const Objects& DrawnObject::LivingDragonBreakables() {
    return BoardObjects::Here().livingDragonBreakables;
}

const Objects& DrawnObject::ObjectsOfKind(const MatchObjectDefinition& kind) {
    static const Objects none;
    const Objects* found = BoardObjects::Here().byKind.Find(&kind);
    return found ? *found : none;
}
const Objects& DrawnObject::ObjectsOfCategory(CategoryID category) {
    static const Objects none;
    const Objects* found = BoardObjects::Here().byCategory.Find(category);
    return found ? *found : none;
}

Objects DrawnObject::All() {
    Objects all;
    for (const auto& [guid, object] : BoardObjects::Here().byGuid) all.push_back(object);
    return all;
}

Objects DrawnObject::GetCanBringHomeList() {
    Objects list = All();
    std::erase_if(list, [](const DrawnObject* object) { return !object->CanBringHome(); });
    std::ranges::stable_sort(list, {}, [](const DrawnObject* object) {
        return std::pair(!object->IsAMonster(), -object->Definition->CreationScore);
    });
    return list;
}

bool DrawnObject::GuidExists(std::uint64_t guid) {
    return BoardObjects::Here().byGuid.Contains(guid);
}
DrawnObject* DrawnObject::TryGetFromGuidMap(std::uint64_t guid) {
    if (DrawnObject** found = BoardObjects::Here().byGuid.Find(guid)) return *found;
    GuiManager::ErrorMessage("There is no board object with the GUID " + std::to_string(guid));
    return nullptr;
}

void DrawnObject::ReserveGuid(std::uint64_t guid) {
    Lifetime::ReserveGuid(guid);
}

// --- Dragon power ---

int DrawnObject::TotalDragonPower() {
    return BoardObjects::Here().dragonPower;
}
bool DrawnObject::ShouldCountDragonPower() const {
    return HasSavablePosition() && Definition && Definition->HasDragonPower();
}

int DrawnObject::GetCampDragonPower() {
    if (Game::InAHomeArea() && Game::GameState() != GameStateID::LoadingLevel && TotalDragonPower() > 0)
        return TotalDragonPower();
    return LevelDataManager::HomeStats.m_dragonPower;
}

} // namespace game
