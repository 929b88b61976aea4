#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

ENUM(AndroidBackPathItemTypeID, int, LoadWorldMap = 0, LoadLevel)

// The way that the player came, the latest place last. Developers have it written to the log; what the back
// key does stands in game/BackKey.cpp.
struct AndroidBackPathItem {
    AndroidBackPathItemTypeID Type;
    std::string TargetLevelID; // empty for the world map
    bool operator==(const AndroidBackPathItem&) const = default;

    static void AddWorldMap();
    static void AddLevel(const std::string& levelID);
    static void LevelJustWonOrLost(const std::string& levelID); // nothing leads back there
    static void ResetAndInitStack();

    static void TryPrintDebugBackButtonStack(); // when the switch for it is on
    static std::string GetAsString();
};

} // namespace game
