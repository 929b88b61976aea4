#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

class Component_NGUI_DrawnObjectIcon;
class DrawnObject;
class LootOrb;
class MatchObjectDefinition;
struct BuildMenu_ItemDefinition;
struct ItemSource;
struct SaveData_DrawnObject;

// How board objects come into being. DrawnObject does the same; who only makes some includes this file
// instead of that large one.
class DrawnObjectCreation {
public:
    // Null, and a report, for a name without a kind. "LEVEL_EGG" stands for an egg of the current level.
    static DrawnObject* Create(const std::string& prefabName, const ItemSource& source,
                               const std::string& particles = {});
    // Near the middle of the screen or another point. On a full board: a loot orb with it inside, or null.
    struct FreeCellOptions {
        std::string particles;
        bool shakeCamera = false;
        bool allowLootOrb = true, forceLootOrb = false;
        std::optional<engine::Vec2> searchCenter;
    };
    static DrawnObject* CreateInFreeCell(const std::string& prefabName, const ItemSource& source,
                                         const FreeCellOptions& options);
    // It flies from the point to a free place.
    // On a full board it lies in the given loot orb, or in a new one, which is then the result.
    static DrawnObject* CreateAtPointAndSwoopToFreeCell(const std::string& prefabName,
                                                        engine::Vec2 creationPoint, const ItemSource& source,
                                                        LootOrb* collectingOrb = nullptr);
    // The kind that Create uses for the name.
    static MatchObjectDefinition* GetDefinition(const std::string& prefabName);
    static bool CanCreateObjectPrefab(const std::string& prefabName); // its art is there

    // --- Icons: objects that the interface shows ---

    struct IconOptionsDescription {
        engine::Ref<Component_NGUI_DrawnObjectIcon> container; // the piece of the interface
        bool anchorToBottomOfBounds = false;
        bool removeParticleSystems = false;
        std::function<void(DrawnObject*)> onPlaceholderSwapped; // gets the real one, if that came later
    };
    // In its container: one that shows the kind already is kept, another goes.
    static DrawnObject* CreateIcon_ForNGUI(const std::string& prefabName,
                                           const IconOptionsDescription& options);
    static DrawnObject* CreateIcon_ForInWorld(const std::string& prefabName,
                                              const IconOptionsDescription& options);

    // --- Records ---

    // Of a new object of the kind that isn't on the board yet.
    static SaveData_DrawnObject Create_SaveData(const MatchObjectDefinition& kind, const ItemSource& source);
    // Of the site on which the building will grow. None, and a report, when there is no such site.
    static std::optional<SaveData_DrawnObject> Create_SaveData_BuildSite(const BuildMenu_ItemDefinition& item,
                                                                         const ItemSource& source);
    // Makes the object again; a loot orb with the record, when there is no such kind any more. Throws when
    // something that it can't be without is missing. The creator places it, except while a level loads.
    static DrawnObject* LoadFromSave_Entity(const SaveData_DrawnObject& saved, bool droppedFromInstanceLoot);
};

} // namespace game
