#pragma once

namespace game {

// Once, to players with many stars: the rarest eggs that the shop has.
void CheckToShowLegendaryShowcase();

} // namespace game
