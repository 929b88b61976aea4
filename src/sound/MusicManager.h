#pragma once

#include "engine/base/Enum.h"

namespace game {

ENUM(MusicTrackId, int, Undefined = 0, WorldMap, LevelFriendly, LevelSuspense, Home, Friend)

// The music of the places. content/tables/Music.csv says which file each of them has.
class MusicManager {
public:
    static inline bool IsMusicOn = true;
    static void ToggleMusic(bool on); // what plays goes on unheard

    // The track of the place where the player is; one that plays already goes on.
    static void StartTrack();
    static void TryStartOrContinueTrack(); // back to full volume, if it was lowered or paused
    static void StopTrack();

    static constexpr float k_defaultFadeTime = 1;
    static void FadeOut(float seconds = k_defaultFadeTime, float shareOfVolume = 0);
    static void FadeOutAndPause(float seconds);
    static void FadeInDefault();
    static void MakeWay(float seconds); // quieter while a feast sounds, whatever fades meanwhile
};

} // namespace game
