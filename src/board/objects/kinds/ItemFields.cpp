/*
 * Writes the item part of an analytics event, with the same six fields whether the item is a known
 * kind or only a name. EventItem::Of takes the kind and the id from a board object, and
 * AddItemFields turns them into text.
 */
#include "board/objects/kinds/ItemFields.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Text.h"
#include "texts/Localization.h"

using engine::ReplaceAll;

namespace game {

EventItem EventItem::Of(const DrawnObject* object) {
    return object ? EventItem{object->Definition, std::int64_t(object->GUID())} : EventItem{};
}

void VGAnalyticsHelper::AddItemFields(EventFields& fields, const EventItem& item) {
    const auto add = [&fields](const std::string& name, int level, const std::string& family,
                               std::int64_t instance, const std::string& kind, int chainPosition) {
        fields.Set("item", name);
        fields.Set("item_level", std::to_string(level));
        fields.Set("item_fid", family);
        fields.Set("item_iid", std::to_string(instance));
        fields.Set("item_id", kind);
        fields.Set("item_co", std::to_string(chainPosition));
    };
    const MatchObjectDefinition* definition = item.definition;
    // Without a kind the numbers become -1 and the id stays empty, so the fields are still
    // present.
    if (!definition) return add(item.objectName, -1, item.objectFID, -1, "", -1);
    // English keeps the value the same in each player's language. Spaces are then removed: "Red
    // Egg" is sent as "RedEgg".
    const std::string name = Localization::Exists(definition->m_locKey_Name)
                                 ? Localization::GetEnglish(definition->m_locKey_Name)
                                 : "";
    add(ReplaceAll(name, " ", ""), definition->ItemLevel, ReplaceAll(definition->m_locKey_Chain, " ", ""),
        item.itemIID, definition->PrefabName, definition->ChainPosition);
}

} // namespace game
