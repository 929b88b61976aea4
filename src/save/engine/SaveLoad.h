#pragma once

#include <string>
#include <vector>

namespace game {

struct ItemSource;

class SaveLoad {
public:
    // The player finds these objects, in one bubble, when that level opens next.
    static void AddItemToSavedBringHomeRewards(const std::vector<std::string>& objectKinds,
                                               const ItemSource& source, const std::string& levelID);
};

} // namespace game
