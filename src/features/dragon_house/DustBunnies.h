#pragma once

namespace game {

// They hide in the dragon house and leave dragon dust.
class DustBunnies {
public:
    static int GetVisibleBunniesCount();
    static int GetSecondsUntilNextSpawn();
};

} // namespace game
