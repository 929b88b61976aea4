#pragma once

#include "board/objects/CategoryID.h"
#include "board/objects/ItemSource.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class MetaCell;

// One kind of board object. Game data, fixed once loaded.
class MatchObjectDefinition {
public:
    virtual ~MatchObjectDefinition() = default;

    std::string PrefabName; // the template, and the kind's key
    int WidthInTiles = 1, HeightInTiles = 1;
    bool RequiresCellPlacement = true; // else it hovers off the grid
    bool CanDropFarOutOfBounds = false;
    bool Draggable = false;
    bool Selectable = false;
    bool IsEgg = false;
    std::string m_locKey_Chain; // identity and name of its chain
    bool HasChain = false;
    int ChainPosition = -1; // from 1
    std::string WinProxyPrefab; // stands in its place once the level has been won

    std::vector<CategoryID> Categories;

    bool HasCategory(CategoryID category) const;
    int AreaInTiles() const { return WidthInTiles * HeightInTiles; }

    // Null when there is none of that name.
    static const MatchObjectDefinition* Find(const std::string& prefabName);
    static void AddDefinitionToDictionary(std::shared_ptr<MatchObjectDefinition> definition);

    DrawnObject* CreateInMetaCell(const MetaCell& target, bool isLevelLoad, const ItemSource& source,
                                  bool isFromFreshMapData) const;
};

} // namespace game
