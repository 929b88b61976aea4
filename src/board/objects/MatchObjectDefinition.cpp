/*
 * Holds the dictionary of board object kinds and creates objects from them. A kind is registered
 * under its PrefabName, which Find takes as key and CreateInMetaCell as template name. Created
 * objects point back to their kind without owning it.
 */
#include "board/objects/MatchObjectDefinition.h"

#include "board/grid/MetaCell.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"

#include <algorithm>

namespace game {

static engine::OrderedMap<std::string, std::shared_ptr<MatchObjectDefinition>>& Definitions() {
    // Built on first use, so kinds can be registered regardless of the order in which static
    // objects are set up.
    static engine::OrderedMap<std::string, std::shared_ptr<MatchObjectDefinition>> definitions;
    return definitions;
}

const MatchObjectDefinition* MatchObjectDefinition::Find(const std::string& prefabName) {
    const auto* found = Definitions().Find(prefabName);
    return found ? found->get() : nullptr;
}

void MatchObjectDefinition::AddDefinitionToDictionary(std::shared_ptr<MatchObjectDefinition> definition) {
    // The definition must not be null, and its name must be filled in before, as it is the key.
    Definitions().Set(definition->PrefabName, definition);
}

bool MatchObjectDefinition::HasCategory(CategoryID category) const {
    return std::find(Categories.begin(), Categories.end(), category) != Categories.end();
}

DrawnObject* MatchObjectDefinition::CreateInMetaCell(const MetaCell& target, bool, const ItemSource&,
                                                     bool isFromFreshMapData) const {
    // Applies to hovering kinds as well, although they take no cell.
    if (target.Occupied()) return nullptr;
    engine::Object* object = engine::Template::Create(PrefabName);
    DrawnObject* created = object ? object->GetInChildren<DrawnObject>() : nullptr;
    if (!created) return nullptr;
    // Set before the object takes its cell, so that its kind is known by then.
    created->Definition = this;
    created->CreatedDuringFreshMapLoad = isFromFreshMapData;
    created->SetRootPosition(target.X(), target.Y());
    if (RequiresCellPlacement) created->OccupyMetaCell(target);
    return created;
}

} // namespace game
