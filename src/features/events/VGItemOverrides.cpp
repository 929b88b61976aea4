#include "features/events/VGItemOverrides.h"

#include "data/loot/LootTable.h"
#include "features/events/VGEventManager.h"

#include <algorithm>

namespace game {

static std::string Replaced(ReadableEntries<OverrideItem> ItemOverrideData::* list, const std::string& id,
                            const std::string& otherwise) {
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) return otherwise;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const auto& overrides = event->Custom().itemOverrides.*list;
    const auto found = std::ranges::find(overrides, id, &OverrideItem::ItemFrom);
    return found == overrides.end() ? otherwise : found->ItemTo;
}

std::string VGItemOverrides::GetLootOverride(const std::string& id) {
    return Replaced(&ItemOverrideData::LootOverrides, id, id);
}
std::string LootTable::GetOverride(const std::string& kind) {
    return VGItemOverrides::GetLootOverride(kind);
}
std::string VGItemOverrides::GetMergeOverride(const std::string& inputId, const std::string& defaultOutput) {
    return Replaced(&ItemOverrideData::MergeOverrides, inputId, defaultOutput);
}

} // namespace game
