/*
 * Turns a tile's prefab into a template name: decoration "Lamp" in level "Level_House_Red" becomes
 * "HouseDecor_Red_Lamp", while other tiles keep their Prefab.
 */
#include "board/grid/TiledTile.h"

namespace game {

std::string TiledTile::PrefabName(const std::string& levelName) const {
    if (!IsDecor || Prefab.empty() || levelName.empty()) return Prefab;
    std::string house = levelName;
    const std::string prefix = "Level_House_";
    for (std::size_t at; (at = house.find(prefix)) != std::string::npos;) house.erase(at, prefix.size());
    return "HouseDecor_" + house + "_" + Prefab;
}

} // namespace game
