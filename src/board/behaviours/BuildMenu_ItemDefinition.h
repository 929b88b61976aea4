#pragma once

#include <string>

namespace game {

class MatchObjectDefinition;

// A building of the catalogue. What is bought is its site, on which the building grows.
struct BuildMenu_ItemDefinition {
    std::string SaveID;
    MatchObjectDefinition* ObjectDef = nullptr;
    std::string BuildSitePrefabName;
    float BuildSeconds = 0;
    int SpeedUpCost = 0; // gems

    static void Init_LoadDefinitions();                                         // after the kinds of objects
    static const BuildMenu_ItemDefinition* Find(const std::string& prefabName); // of the building; or null
};

} // namespace game
