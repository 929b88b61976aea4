/*
 * Keeps the lookup of homes, which Component_MonsterHome fills and empties as its objects come and
 * go.
 */
#include "beings/MonsterHomeManager.h"

#include "beings/Component_MonsterHome.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"

namespace game {

void MonsterHomeManager::AddHome(Component_MonsterHome& home) {
    AllHomesLookup.Set(home.Get<DrawnObject>()->GUID(), &home);
}

void MonsterHomeManager::RemoveHome(const Component_MonsterHome& home) {
    // Searches by address, so an entry that belongs to another home is left alone. It returns
    // right after the erase and never goes on over the changed map.
    for (const auto& [guid, known] : AllHomesLookup)
        if (known == &home) {
            AllHomesLookup.Erase(guid);
            return;
        }
}

bool MonsterHomeManager::TrySendToRest(Monster&) {
    PENDING("tired dragons don't go home to sleep");
    return false;
}
void MonsterHomeManager::TrySendToRelax(Monster&) {
    PENDING("dragons don't rest in their homes");
}
Monster* MonsterHomeManager::TryCallOneOut() {
    return nullptr; // nobody is inside
}

bool MonsterHomeManager::IsOnlyHome(const DrawnObject& object) {
    // False for an object that isn't listed, even if there is just one home.
    return AllHomesLookup.Size() == 1 && AllHomesLookup.Contains(object.GUID());
}

} // namespace game
