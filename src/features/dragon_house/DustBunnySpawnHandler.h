#pragma once

#include "engine/base/Math.h"
#include "save/records/features/SaveData_DustBunnies.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Dust bunnies hide in the things of the dragon house, sometimes of the camp. A tap on a thing lets them out;
// what they leave behind in the house is dragon dust.
class DustBunnySpawnHandler {
public:
    static SaveData_DustBunnies& Here(); // those of the place where the player is
    static int GetVisibleBunniesCount() { return Here().GetVisibleBunniesCount(); }

    // Of the house, wherever the player is.
    static int GetSecondsUntilNextSpawn(); // after the last was found; 0: they are due
    static bool IsTimeToClean();
    static bool IsTutorialComplete(); // the player has been there

    static bool HasBunnies(std::uint64_t guid);
    static bool DoesReleaseBunnyOnTap(const DrawnObject& object); // true: the tap let them out
    static bool AddBunnyForced(const DrawnObject& object, const std::string& bunny, bool isHidden);

    static void OnEntered(); // the house or the camp
    static void UpdateHouse();
    static bool SpawnHouseBunnies(int dust = -1, int hiddenAmount = -1); // else the document says how many
    static bool SpawnMayhemBunnies();
    static std::vector<std::string> GetBunniesFromDust(int dust); // the largest first

    static engine::Vec2 LastFoundAt();
};

} // namespace game
