#pragma once

#include "data/loot/LootTable.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <string>
#include <vector>

namespace game {

// What one object carries and gives out item by item: kinds, whose objects are made when they drop, and after
// them whole saved objects.
class LootBundle {
public:
    LootBundle() = default;
    explicit LootBundle(const SaveData_LootBundle& saved);
    SaveData_LootBundle GetSaveDataObject() const { return {PrefabLoot, InstanceLoot}; }

    std::vector<std::string> PrefabLoot;
    std::vector<SaveData_DrawnObject> InstanceLoot;
    bool IsLevelReward = false, IsSeasonReward = false;

    int Count() const { return int(PrefabLoot.size() + InstanceLoot.size()); }
    bool HasLoot() const { return Count() > 0; }
    std::vector<std::string> PeekAllPrefabIds() const;
    int GetItemLevelSumOfLoot() const;
    int GetSellValueOfLoot() const; // coins are worth themselves

    void AddLoot(const std::string& prefabName, const ItemSource& source);
    std::vector<std::string> AddLoot(LootTable& table, int rolls, const ItemSource& source); // what they gave
    void AddLoot(SaveData_DrawnObject saved) { InstanceLoot.push_back(std::move(saved)); }

    // Makes the next item into an object, which the caller places. What can't drop now stays inside.
    LootTable::LootDrop TryDrop_CheckFreeCells(const ItemSource& source);

private:
    LootTable::LootDrop TryDropAt(std::size_t place, const ItemSource& source);
};

} // namespace game
