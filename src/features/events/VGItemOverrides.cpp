#include "features/events/VGItemOverrides.h"

#include "engine/base/Pending.h"
#include "game/Game.h"

namespace game {

std::string VGItemOverrides::GetLootOverride(const std::string& id) {
    if (Game::InAnEventArea()) PENDING("live events don't replace loot");
    return id;
}
std::string VGItemOverrides::GetMergeOverride(const std::string&, const std::string& defaultOutput) {
    if (Game::InAnEventArea()) PENDING("live events don't replace what merges make");
    return defaultOutput;
}

} // namespace game
