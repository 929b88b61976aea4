/*
 * Sends analytics events about single objects. Discover and destroy share SendItemEvent, which
 * puts the level first and lets AddItemFields add the item's own fields; chest events also tell
 * where the chest came from and its price.
 */
#include "board/objects/BoardEvents.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

namespace game::VGAnalyticsHelper {

static void SendItemEvent(const std::string& name, const std::string& levelId, const DrawnObject& object) {
    EventFields fields = {{"level", levelId}};
    AddItemFields(fields, EventItem::Of(&object));
    SendEvent(name, fields);
}

void SendDiscoverEvent(const std::string& levelId, const DrawnObject& object) {
    SendItemEvent("discover", levelId, object);
}

void SendDestroyItemEvent(const std::string& levelId, const DrawnObject& object) {
    SendItemEvent("destroy", levelId, object);
}

void SendChestEvent(const std::string& type, const std::string& levelId, const DrawnObject& chest) {
    const ItemSource& source = chest.Source();
    // Values are text, so a missing source id goes out as "" and the flag as a word.
    EventFields fields = {{"type", type},
                          {"level", levelId},
                          {"source_action", engine::EnumName(source.Type)},
                          {"source_item_id", source.Id.value_or("")},
                          {"source_item_merged", source.Merged ? "True" : "False"}};
    AddItemFields(fields, EventItem::Of(&chest));
    // A chest without a definition is sent without a price.
    if (chest.Definition) fields.Set("price", std::to_string(chest.Definition->OnTapGemCost()));
    SendEvent("chest", fields);
}

} // namespace game::VGAnalyticsHelper
