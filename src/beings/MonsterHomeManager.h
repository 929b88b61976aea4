#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Ref.h"

#include <cstdint>

namespace game {

class Component_MonsterHome;
class DrawnObject;
class Monster;

// The dragon homes of the level.
class MonsterHomeManager {
public:
    // By the GUID of their board object, in the order in which they came.
    static inline engine::OrderedMap<std::uint64_t, Component_MonsterHome*> AllHomesLookup;

    static inline engine::Ref<Component_MonsterHome> FocusedHome; // the one that shows its buttons

    static void AddHome(Component_MonsterHome& home);
    static void RemoveHome(const Component_MonsterHome& home);
    // A dragon that thinks what to do: to sleep when it is tired, or inside because too many are out. False:
    // it stays and does something else.
    static bool TrySendToRest(Monster& dragon);
    static void TrySendToRelax(Monster& dragon); // because it shall not work now
    static Monster* TryCallOneOut();             // when the player needs one and nobody is free; or null

    static bool IsOnlyHome(const DrawnObject& object);
};

} // namespace game
