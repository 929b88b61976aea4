#include "save/engine/SaveLoad.h"

#include "engine/base/Pending.h"

namespace game {

void SaveLoad::AddItemToSavedBringHomeRewards(const std::vector<std::string>&, const ItemSource&,
                                              const std::string&) {
    PENDING("rewards for the camp are lost while it isn't open");
}

} // namespace game
