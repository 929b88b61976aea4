#pragma once

namespace game {

class DrawnObject;
class Monster;

// How a whole dragon moves at its birth, at work and into its home. What its limbs do besides are clips.
class MonsterAnim {
public:
    static constexpr float k_PlayGoInside_AnimTime = 0.5f;
    static constexpr float k_shellBursts = 0.78f; // after the birth of a hatchling,
    static constexpr float k_stands = 1.35f;      // who then hops out

    // A hatchling ducks in its egg, which rocks until it bursts; others step out of the burst of their merge.
    static void PlayBirth(Monster& dragon);
    static void PlayHarvest(Monster& dragon); // it rocks
    static void StopHarvest(Monster& dragon);
    static void PlayBuild(Monster& dragon); // it hops over the site
    static void StopBuild(Monster& dragon);
    static void PlayGoInside(Monster& dragon, DrawnObject& home);
    static void StopGoInside(Monster& dragon); // it has its size again
};

} // namespace game
