#pragma once

#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace game {

class Board;
class DrawnObject;

// How many living objects of each kind there are: on the board, and packed in the bubbles that float over it.
struct BoardStatistics {
    engine::OrderedMap<std::string, int> items, bubbles;

    static BoardStatistics Of(const Board& board, const std::vector<DrawnObject*>& offGridObjects);
};

} // namespace game
