#pragma once

#include "save/records/features/SaveData_CloudIsle.h"

namespace game {

struct CloudIsleBucket;

// Draws the chain of locks for a new isle: what the player can make with what stands in his camp, nothing
// twice and nothing of the isle before. The record tells what he has seen. Empty when nothing suits him.
std::vector<SaveData_CloudIsleLock> DrawCloudIsleLocks(const SaveData_CloudIsle& isle,
                                                       const CloudIsleBucket& bucket);

} // namespace game
