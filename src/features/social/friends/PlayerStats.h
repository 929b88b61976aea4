#pragma once

namespace game {

// How far the player has come, for all who know him: at most every five seconds, when something has changed.
void ShareStats();
void ShareStatsAtOnce(); // he has just got a name

} // namespace game
