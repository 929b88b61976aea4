#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

class DrawnObject;

ENUM(ShoutCategoryID, int, EnemyAppear = 0, UserDirect, BattleCry, Hi)
ENUM(ShoutPrefabID, int, FloatingTextPro_ShoutRed = 0, FloatingTextPro_ShoutYelloPurple)

// Short lines that a creature calls out over its head. They stand in a table; events may add some for one
// chain.
class Shouts {
public:
    static constexpr const char* k_DefaultOwner = "Default";

    static void LoadShouts();
    static void AddShout(ShoutCategoryID category, std::string term, const std::string& owner);
    // In quotation marks; "" when there is none. An owner with lines of its own uses no others.
    static std::string GetShout(ShoutCategoryID category, const std::string& owner);
    static void Shout(ShoutCategoryID category, ShoutPrefabID look, const DrawnObject& object);
};

} // namespace game
