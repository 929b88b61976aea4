#include "board/objects/HCUtils.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"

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
        const std::size_t index = std::min(std::size_t(owned ? *owned : 0), poolWeights.size() - 1);
        pool.insert(pool.end(), std::size_t(std::max(poolWeights[index], 0)), egg);
    }
    return pool.empty() ? spawnEggs : pool;
}

} // namespace game
