#pragma once

#include <cstdint>
#include <string>

namespace game {

// Who has found all dust bunnies of the house finds some of them in the camp for a while. All of those give a
// stamp, and every third stamp a crate: one crate a day.
namespace BunnyMayhem {

constexpr int MaxMayhemStampCount = 3;

bool IsMayhemFeatureEnabled(); // for this player, now
bool IsMayhemActive();
bool IsMayhemAvailable(); // one can begin
bool TryStartMayhem();
void StopMayhem(); // the bunnies of the camp are gone

// All but the last count as 0 while the feature is off.
std::int64_t GetMayhemSecondsElapsed();
std::int64_t GetMayhemSecondsRemaining();
int GetMayhemBunniesRemaining();
int GetMayhemBunniesCollected();
int GetMayhemStampCount();
bool DidCollectMayhemCrateToday();

std::string GetNextMayhemRewardId(); // the crate for which stamps are collected now; "" while it is off

void UpdateCamp(); // each frame there

} // namespace BunnyMayhem
} // namespace game
