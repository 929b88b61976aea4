#pragma once

#include <map>

namespace game {

// How dead a tile can be, from the land table. Level 10 can't be healed by the player.
struct DeadLevel {
    int Level = 0;
    int HP = 1; // life that heals it
    float DeadSaturation = 0, DeadBrightness = 1;
    int RevivalScore = 0;

    static constexpr int k_immune = 10;
    static const std::map<int, DeadLevel>& All(); // from low to high
    static int Highest();                         // 0 before any is known
    static void Add(const DeadLevel& level);
};

} // namespace game
