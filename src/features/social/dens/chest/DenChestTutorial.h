#pragma once

namespace game {

class DensViewChest;

// Three tips explain the den's chest, each when it is time for it.
namespace DenChestTutorial {

void Check(DensViewChest& view); // when it opens, and when the chest's state has changed

} // namespace DenChestTutorial
} // namespace game
