#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace game {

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
};

} // namespace game
