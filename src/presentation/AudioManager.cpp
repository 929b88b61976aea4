#include "presentation/AudioManager.h"

#include "engine/base/Pending.h"

namespace game {

void AudioManager::Play(SoundClipId) {
    PENDING("sounds of the game");
}
void AudioManager::Play(SoundBundleId) {
    PENDING("sounds of the game");
}
void AudioManager::PlayAt(SoundClipId clip, engine::Object*, engine::Vec3) {
    Play(clip);
}
void AudioManager::PlayAtGui(SoundClipId clip, engine::Object*) { Play(clip); }

} // namespace game
