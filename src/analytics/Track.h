#pragma once

namespace game {

// The older analytics events, which go to a service of their own.
class Track {
public:
    static void SpendGems_UnlockChest(int gems);
};

} // namespace game
