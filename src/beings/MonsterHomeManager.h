#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Ref.h"

#include <cstdint>

namespace game {

class Component_MonsterHome;
class DrawnObject;

// The dragon homes of the level.
class MonsterHomeManager {
public:
    // By the GUID of their board object, in the order in which they came.
    static inline engine::OrderedMap<std::uint64_t, Component_MonsterHome*> AllHomesLookup;

    static inline engine::Ref<Component_MonsterHome> FocusedHome; // the one that shows its buttons

    static void AddHome(Component_MonsterHome& home);
    static void RemoveHome(const Component_MonsterHome& home);
    static bool IsOnlyHome(const DrawnObject& object);
};

} // namespace game
