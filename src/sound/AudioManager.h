#pragma once

#include "engine/base/Math.h"
#include "sound/SoundIds.h"

#include <string>

namespace engine {
class Object;
}

namespace game {

// Plays the game's sounds by their ids. One that has no file is silent.
class AudioManager {
public:
    static inline bool IsSoundOn = true;
    static void ToggleSound(bool on) { IsSoundOn = on; } // what plays goes on

    static void Play(SoundClipId clip);
    static void Play(SoundBundleId bundle, SoundBundleMode mode = SoundBundleMode::Random, int itemLevel = 0);
    static void PlayAt(SoundClipId clip, engine::Object* source, engine::Vec3 point);
    static void PlayAt(SoundBundleId bundle, SoundBundleMode mode, engine::Object* source, engine::Vec3 point,
                       int itemLevel = 0);
    // Until it is stopped, or its source is gone. Gives a number for StopLoop; -1 when nothing began.
    static int LoopAt(SoundClipId clip, engine::Object* source);
    static int LoopAt(SoundBundleId bundle, SoundBundleMode mode, engine::Object* source);
    static void StopLoop(int loop);
    static void PlayAtGui(SoundClipId clip, engine::Object* widget);
    // For ids that stand in data; those of bundles contain "Bundle".
    static void PlayByName(const std::string& id, engine::Object* source, engine::Vec3 point);
};

} // namespace game
