#pragma once

// How many videos the player has watched lately. The first one begins a span of time; when that is over,
// counting begins anew.
namespace game::VGPlayer {

int RvChaliceWatchCount(); // for energy on the world map
void IncrementRvChaliceCount();

int RvDragonSleepWatchCount(); // to wake a dragon
void IncrementRvDragonSleepCount();

} // namespace game::VGPlayer
