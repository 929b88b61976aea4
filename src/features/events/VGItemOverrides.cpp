#include "features/events/VGItemOverrides.h"

#include "data/loot/LootTable.h"
#include "engine/base/Pending.h"
#include "game/Game.h"

namespace game {

std::string VGItemOverrides::GetLootOverride(const std::string& id) {
    if (Game::InAnEventArea()) PENDING("live events don't replace loot");
    return id;
}
std::string LootTable::GetOverride(const std::string& kind) {
    return VGItemOverrides::GetLootOverride(kind);
}
std::string VGItemOverrides::GetMergeOverride(const std::string&, const std::string& defaultOutput) {
    if (Game::InAnEventArea()) PENDING("live events don't replace what merges make");
    return defaultOutput;
}

} // namespace game
