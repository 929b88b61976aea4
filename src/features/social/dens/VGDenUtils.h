#pragma once

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <string>

namespace game {

// Small questions about the dens.
namespace VGDenUtils {

inline bool IsDenChestPrefabName(const std::string& name) {
    return name.starts_with("DenChest_");
}
inline bool IsDenChest(const DrawnObject& object) {
    return object.Definition && IsDenChestPrefabName(object.Definition->PrefabName);
}

void OnDragonPowerChanged(int dragonPower); // enough of it unlocks the dens

} // namespace VGDenUtils
} // namespace game
