#pragma once

namespace game {

// The music of the places.
class MusicManager {
public:
    static inline bool IsMusicOn = true;
    static void ToggleMusic(bool on);
};

} // namespace game
