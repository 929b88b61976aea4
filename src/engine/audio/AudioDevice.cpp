#include "engine/audio/AudioDevice.h"

#include "engine/base/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>

namespace engine::AudioDevice {
namespace {

constexpr int kRate = 44100, kSpeakers = 2, kBytesPerSample = 2;
constexpr int kChannels = 48;

bool Open() {
    return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
           Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, kSpeakers, 1024, nullptr, 0) == 0;
}

} // namespace

void EnsureOpen() {
    static const bool tried = [] {
        if (!Open()) {
            Log::Info(std::string("No sound: ") + SDL_GetError());
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            SDL_setenv("SDL_AUDIODRIVER", "dummy", 1); // clips can be read all the same
            if (!Open()) Log::Error(std::string("No sounds can be read: ") + SDL_GetError());
        }
        Mix_AllocateChannels(kChannels);
        return true;
    }();
    (void)tried;
}

float SecondsOf(const Mix_Chunk& samples) {
    return float(samples.alen) / (kRate * kSpeakers * kBytesPerSample);
}

int Play(Mix_Chunk* samples, bool loop, float volume) {
    const int channel = Mix_PlayChannel(-1, samples, loop ? -1 : 0);
    SetVolume(channel, volume);
    return channel;
}
void SetVolume(int channel, float volume) {
    if (channel >= 0) Mix_Volume(channel, int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}
void SetPaused(int channel, bool paused) {
    if (channel >= 0) paused ? Mix_Pause(channel) : Mix_Resume(channel);
}
void Stop(int channel) {
    if (channel >= 0) Mix_HaltChannel(channel);
}

} // namespace engine::AudioDevice
