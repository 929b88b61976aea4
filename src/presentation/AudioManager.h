#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

namespace engine {
class Object;
}

namespace game {

ENUM(SoundClipId, int, None = 0, SFX_ReviveDeadLand = 4, SFX_InvalidPlacement, SFX_SelectObject1, SFX_TileKilled = 35,
     SFX_AllLandHealed = 67)

class AudioManager {
public:
    static void Play(SoundClipId clip);
    static void PlayAt(SoundClipId clip, engine::Object* source, engine::Vec3 point);
};

} // namespace game
