/*
 * Keeps loot as one queue over two lists: kind names first, saved objects after them. AddLoot
 * picks the list, and TryDrop_CheckFreeCells walks the queue and takes out the first item that
 * becomes an object. Sums and peeks read both lists without changing them.
 */
#include "board/behaviours/LootBundle.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Errors.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

// The saved objects are copied first, then the names go through AddLoot. A name whose kind
// disallows prefab loot thus becomes a saved object behind those already there.
LootBundle::LootBundle(const SaveData_LootBundle& saved) : InstanceLoot(saved.m_instanceLoot) {
    for (const std::string& name : saved.m_lootPrefabNames) AddLoot(name, ItemSource::Untracked);
}

std::vector<std::string> LootBundle::PeekAllPrefabIds() const {
    std::vector<std::string> names = PrefabLoot;
    for (const SaveData_DrawnObject& saved : InstanceLoot) names.push_back(saved.m_prefabName);
    return names;
}

// A kind that lies inside twice counts twice; a name without a definition adds nothing.
template <class Value> static int SumOver(const LootBundle& bundle, Value value) {
    int sum = 0;
    for (const std::string& name : bundle.PeekAllPrefabIds())
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name)) sum += value(*kind);
    return sum;
}
int LootBundle::GetItemLevelSumOfLoot() const {
    return SumOver(*this, [](const MatchObjectDefinition& kind) { return kind.ItemLevel; });
}
int LootBundle::GetSellValueOfLoot() const {
    return SumOver(*this, [](const MatchObjectDefinition& kind) {
        return kind.HasCategory(CategoryID::Coins) ? int(kind.Strength) : kind.GetSellValue();
    });
}

// An unknown name is kept as a name, so it isn't lost. The source matters here just for kinds
// stored as saved objects; a name gets its source when it drops.
void LootBundle::AddLoot(const std::string& prefabName, const ItemSource& source) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
    if (kind && kind->DisallowAsPrefabLoot)
        AddLoot(DrawnObjectCreation::Create_SaveData(*kind, source));
    else
        PrefabLoot.push_back(prefabName);
}

std::vector<std::string> LootBundle::AddLoot(LootTable& table, int rolls, const ItemSource& source) {
    std::vector<std::string> rolled;
    for (int i = 0; i < rolls; ++i) AddLoot(rolled.emplace_back(table.DropPrefab()), source);
    return rolled;
}

// An error becomes null, which makes TryDropAt keep the saved data.
static DrawnObject* Restore(const SaveData_DrawnObject& saved) {
    try {
        return DrawnObjectCreation::LoadFromSave_Entity(saved, true);
    } catch (const engine::Error& error) {
        GuiManager::ErrorMessage(error, "Can't restore " + saved.m_prefabName);
        return nullptr;
    }
}

// What can't be made, perhaps only by this version of the game, stays inside. It must not lock up the rest.
LootTable::LootDrop LootBundle::TryDrop_CheckFreeCells(const ItemSource& source) {
    LootTable::LootDrop first;
    for (int place = 0; place < Count(); ++place) {
        const LootTable::LootDrop drop = TryDropAt(std::size_t(place), source);
        // A full board ends the search, so later items don't overtake this one. Other failures are
        // passed over: if place 0 fails and place 1 works, the second item drops and the first
        // stays in front.
        if (drop.droppedObject || drop.result == DropLootResult::BoardTooFull) return drop;
        if (place == 0) first = drop;
    }
    return first;
}

// The place counts through both lists and must be below Count(). With 2 names, place 3 means
// InstanceLoot[1].
LootTable::LootDrop LootBundle::TryDropAt(std::size_t place, const ItemSource& source) {
    const bool isPrefab = place < PrefabLoot.size();
    if (!isPrefab) place -= PrefabLoot.size();
    LootTable::LootDrop drop{.lootObjectName =
                                 isPrefab ? PrefabLoot[place] : InstanceLoot[place].m_prefabName};
    const MatchObjectDefinition* kind = DrawnObjectCreation::GetDefinition(drop.lootObjectName);
    // Erases the item just when there is an object, by the place within its own list.
    const auto isMade = [&](auto& list, DrawnObject* object, DropLootResult failure) {
        drop.droppedObject = object;
        drop.result = object ? DropLootResult::Success : failure;
        if (object) list.erase(list.begin() + std::ptrdiff_t(place));
    };
    if (drop.lootObjectName.empty())
        drop.result = DropLootResult::LootUndefined;
    else if (!kind)
        drop.result = DropLootResult::LootDefinitionNotFound;
    else if (Board::Instance()->BoardTooFullFor(*kind))
        drop.result = DropLootResult::BoardTooFull;
    else if (isPrefab)
        isMade(PrefabLoot, DrawnObjectCreation::Create(drop.lootObjectName, source),
               DropLootResult::FailedToCreateLoot);
    else
        isMade(InstanceLoot, Restore(InstanceLoot[place]), DropLootResult::FailedToLoadFromSave);
    return drop;
}

} // namespace game
