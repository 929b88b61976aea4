#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Ref.h"

#include <cstdint>

namespace game {

class AMonsterBailiff;
class Component_MonsterHome;
class DrawnObject;
class Monster;
enum class DeathReasonID : int;
enum class HomeEnterReasonID : int;

// The dragon homes of the level.
class MonsterHomeManager {
public:
    // By the GUID of their board object, in the order in which they came.
    static inline engine::OrderedMap<std::uint64_t, Component_MonsterHome*> AllHomesLookup;

    static inline int SleepReduction = 0; // percent; alarm clocks do that

    static AMonsterBailiff& Bailiff();
    static inline bool (*KeepsHardCap)() = [] { return false; }; // never more dragons outside than may be

    static inline engine::Ref<Component_MonsterHome> FocusedHome; // the one that shows its buttons
    static void SetHomeFocus();                                   // on the one in which most are asleep

    static void AddHome(Component_MonsterHome& home);
    // Who is inside finds another place.
    static void RemoveHome(Component_MonsterHome& home, DeathReasonID reason);
    static void ForgetHome(const Component_MonsterHome& home); // it goes with its scene
    static void CatchUp();                                     // on the time for which the game was paused

    // Null without any. Nobody goes where the land is dead.
    static Component_MonsterHome* GetBestHome(); // in which one is rested first
    static Component_MonsterHome* GetRandomHome();

    // A dragon that thinks what to do: to sleep when it is tired, or inside because too many are out. False:
    // it stays and does something else.
    static bool TrySendToRest(Monster& dragon);
    static void TrySendToRelax(Monster& dragon); // because it shall not work now
    static Monster* TryCallOneOut();             // when the player needs one and nobody is free; or null

    // Without any home it waits, out of sight, for the one that may take the old one's place.
    static void RelocateToRandomHome(Monster& dragon, HomeEnterReasonID reason);

    static bool IsOnlyHome(const DrawnObject& object);
};

} // namespace game
