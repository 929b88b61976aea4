/*
 * Lets any code start a sound without holding an object; no call returns anything by which the
 * sound could be stopped.
 */
#pragma once

#include "engine/base/Math.h"
#include "presentation/SoundClipId.h"

namespace engine {
class Object;
}

namespace game {

class AudioManager {
public:
    static void Play(SoundClipId clip);
    static void Play(SoundBundleId bundle); // one of its clips at random
    static void PlayAt(SoundClipId clip, engine::Object* source, engine::Vec3 point);
    static void PlayAtGui(SoundClipId clip, engine::Object* widget);
};

} // namespace game
