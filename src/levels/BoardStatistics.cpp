#include "levels/BoardStatistics.h"

#include "board/behaviours/LootBundle.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <set>

namespace game {

BoardStatistics BoardStatistics::Of(const Board& board, const std::vector<DrawnObject*>& offGridObjects) {
    BoardStatistics found;
    std::set<const DrawnObject*> seen; // large ones stand on several cells
    for (const Cell* cell : board.AllCells()) {
        const DrawnObject* object = cell->Occupant();
        if (object && !object->Dead() && seen.insert(object).second)
            ++found.items[object->GetOriginalPrefabName()];
    }
    for (DrawnObject* object : offGridObjects) {
        if (!object || object->Dead() || !object->Definition ||
            !object->Definition->HasCategory(CategoryID::LootOrbs))
            continue;
        for (const std::string& kind : object->CustomLootBundle().PeekAllPrefabIds()) ++found.bubbles[kind];
    }
    return found;
}

} // namespace game
