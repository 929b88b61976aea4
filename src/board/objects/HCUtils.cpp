/*
 * Counts what the player owns of given kinds and turns such counts into a weighted pool of eggs.
 * GetAllItemCountMap leaves a kind that it didn't find out of its map, and GetSpawnPool reads that
 * gap as 0. The pool repeats an egg by its weight, so an even draw from it favours eggs with a
 * higher weight.
 */
#include "board/objects/HCUtils.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "data/Globals.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

bool HCUtils::IsGemLockedChest(const DrawnObject& object) {
    return object.HasCategory(CategoryID::EggChests) || object.HasCategory(CategoryID::NestVaults);
}

HCUtils::ItemCounts HCUtils::GetAllItemCountMap(const std::vector<std::string>& kinds) {
    ItemCounts counts;
    const auto count = [&](const std::string& kind) {
        if (std::ranges::find(kinds, kind) != kinds.end()) ++counts[kind];
    };
    for (DrawnObject* object : DrawnObject::All()) {
        if (object->Dead()) continue;
        if (object->m_metaCell) count(object->GetOriginalPrefabName());
        // An orb adds what it holds, which is peeked at and not drawn.
        if (object->HasCategory(CategoryID::LootOrbs))
            for (const std::string& kind : object->CustomLootBundle().PeekAllPrefabIds()) count(kind);
    }
    return counts;
}

std::vector<std::string> HCUtils::GetSpawnPool(const ItemCounts& playerEggCount,
                                               const std::vector<std::string>& spawnEggs,
                                               const std::vector<int>& poolWeights) {
    std::vector<std::string> pool;
    for (const std::string& egg : spawnEggs) {
        const int* owned = playerEggCount.Find(egg);
        const int count = owned ? *owned : 0;
        // With weights {5, 3, 1}, owning 0 gives 5; owning 4 gives index min(4, 2) = 2, so 1.
        // There must be at least one weight.
        const int weight = poolWeights[std::min(std::size_t(count), poolWeights.size() - 1)];
        Globals::LogEngineMessage(
            fmt::format("Populating Pool: {} with {} - User Has {}", egg, weight, count));
        pool.insert(pool.end(), std::size_t(std::max(weight, 0)), egg);
    }
    if (!pool.empty()) return pool;
    Globals::LogEngineMessage("Pool Is Empty. Adding 1 weight for all Eggs");
    return spawnEggs;
}

} // namespace game
