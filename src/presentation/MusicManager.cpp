/*
 * Remembers in a flag, while the program runs, whether music is on.
 */
#include "presentation/MusicManager.h"

#include "engine/base/Pending.h"

namespace game {

void MusicManager::ToggleMusic(bool on) {
    IsMusicOn = on;
    PENDING("there is no music yet that could be switched");
}

} // namespace game
