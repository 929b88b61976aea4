#pragma once

#include "beings/dragons/MonsterTypeID.h"
#include "engine/base/Math.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {
class Object;
}

namespace game {

enum class DragonMissionDragonAttribute : int;

class Monster;
struct SaveData_DrawnObject;
struct SaveData_OwnedMonsters;

// The dragons that belong to the player for good, in whatever level they are: those who have a camp as their
// home. Other dragons are saved with their level.
class OwnedMonsterManager {
public:
    static void Init(SaveData_OwnedMonsters owned);
    static const SaveData_OwnedMonsters* GetSaveData(); // null before Init

    static int GetOwnedMonstersCount();
    static const SaveData_DrawnObject* GetMonsterSaveDataWithGUID(std::uint64_t guid); // or null
    static std::vector<SaveData_DrawnObject> GetMonstersWithCurrentLevel(const std::string& levelID);
    static void RestoreMonstersOf(const std::string& levelID); // on the board, while it loads

    static bool MonsterBelongsInOwnedList(const Monster& dragon);
    static void UpdateMonsterData(const Monster& dragon); // it joins them, or leaves them
    static void TryRemoveMonster(const Monster& dragon);
    static void UpdateAllOwnedMonsterDataFromCurrentLevel();

    // For missions: of the breeds with that attribute the strongest so many, of these the ones that suit.
    // "Any" are all that have one.
    using Suits = std::function<bool(const SaveData_DrawnObject&)>;
    static std::vector<SaveData_DrawnObject> GetDragonsByAttribute(DragonMissionDragonAttribute attribute,
                                                                   int numberToGet, const Suits& suits = {});
    // Whether it is on a mission, wherever the player is. Nobody may see it anywhere then. The missions
    // answer.
    static inline bool (*IsAway)(std::uint64_t guid) = [](std::uint64_t) { return false; };
    // Those who are in their camp, any of them first.
    static std::vector<SaveData_DrawnObject>
    GetRandomMonstersOfTypeFromHomeArea(MonsterTypeID type, bool allowMonstersThatAreCarryingSomething,
                                        int limit, const std::vector<std::uint64_t>& exclude = {});

    // It still stands in a level that is over, but wherever the game goes on, it is home.
    static void EndVisit(Monster& dragon);
    // It flies home from there, and shrinks out of sight.
    static void UnSummon(Monster& dragon);
    static void UnSummonAll();

    // A dragon as scenery, which belongs to no board and walks about. Null when its art isn't there.
    static engine::Object* SpawnHeadlessDragon(const std::string& prefabName, engine::Vec2 place,
                                               engine::Object* parent,
                                               std::function<engine::Vec2(int zone)> getDestination,
                                               int zoneId);
};

} // namespace game
