#pragma once

namespace game {

// Now and then a goal gives a purple star in place of its usual reward.
class PurpleStarManager {
public:
    static constexpr const char* k_star = "Purple_Star_1";

    static bool CanCreatePurpleStar(); // draws
    // `setting` is the one of the remote configuration: some make it depend on what the level costs.
    static float GetChance(int setting, int energyCost);
};

} // namespace game
