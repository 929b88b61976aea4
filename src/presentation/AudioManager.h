#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

namespace engine {
class Object;
}

namespace game {

ENUM(SoundClipId, int, None = 0, SFX_ReviveDeadLand = 4, SFX_InvalidPlacement, SFX_SelectObject1,
     SFX_EmblemHitsUI = 10, SFX_TileKilled = 35, SFX_RefillEnergy = 44, SFX_AllLandHealed = 67,
     SFX_ShowNeedChalices = 90)

ENUM(SoundBundleId, int, None = 0, SFX_Bundle_DareAppear_Fireworks = 17)

class AudioManager {
public:
    static void Play(SoundClipId clip);
    static void Play(SoundBundleId bundle); // one of its clips at random
    static void PlayAt(SoundClipId clip, engine::Object* source, engine::Vec3 point);
    static void PlayAtGui(SoundClipId clip, engine::Object* widget);
};

} // namespace game
