#include "engine/audio/AudioDevice.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>

namespace engine::AudioDevice {
namespace {

constexpr int k_rate = 44100, k_speakers = 2, k_bytesPerSample = 2;
constexpr int k_channels = 48;
constexpr std::uintmax_t k_longFile = 150'000; // bytes; about half a minute

// Channels of long sounds are counted on from here, so that an old number never reaches its successor.
constexpr int k_firstLong = 1000;
int s_longChannel = k_firstLong;

[[noreturn]] void Fail(const std::filesystem::path& file) {
    throw FormatError(file.string() + ": " + Mix_GetError());
}

class ShortSamples final : public Samples {
public:
    explicit ShortSamples(const std::filesystem::path& file) : m_chunk(Mix_LoadWAV(file.c_str())) {
        if (!m_chunk) Fail(file);
    }
    ~ShortSamples() override { Mix_FreeChunk(m_chunk); }
    float Seconds() const override { return float(m_chunk->alen) / (k_rate * k_speakers * k_bytesPerSample); }
    int Play(bool loop) const override { return Mix_PlayChannel(-1, m_chunk, loop ? -1 : 0); }

private:
    Mix_Chunk* m_chunk;
};

class LongSamples final : public Samples {
public:
    explicit LongSamples(const std::filesystem::path& file) : m_music(Mix_LoadMUS(file.c_str())) {
        if (!m_music) Fail(file);
    }
    ~LongSamples() override { Mix_FreeMusic(m_music); }
    float Seconds() const override { return float(Mix_MusicDuration(m_music)); }
    int Play(bool loop) const override {
        return Mix_PlayMusic(m_music, loop ? -1 : 1) == 0 ? ++s_longChannel : -1;
    }

private:
    Mix_Music* m_music;
};

bool Open() {
    return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
           Mix_OpenAudioDevice(k_rate, AUDIO_S16SYS, k_speakers, 1024, nullptr, 0) == 0;
}

void OpenOnce() {
    static const bool tried = [] {
        if (!Open()) {
            Log::Info(std::string("No sound: ") + SDL_GetError());
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            SDL_setenv("SDL_AUDIODRIVER", "dummy", 1); // clips can be read all the same
            if (!Open()) Log::Error(std::string("No sounds can be read: ") + SDL_GetError());
        }
        Mix_AllocateChannels(k_channels);
        return true;
    }();
    (void)tried;
}

} // namespace

std::unique_ptr<Samples> Read(const std::filesystem::path& file) {
    OpenOnce();
    if (std::filesystem::file_size(file) > k_longFile) return std::make_unique<LongSamples>(file);
    return std::make_unique<ShortSamples>(file);
}

void SetVolume(int channel, float volume) {
    const int level = int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME);
    if (channel == s_longChannel) Mix_VolumeMusic(level);
    if (channel >= 0 && channel < k_firstLong) Mix_Volume(channel, level);
}
void SetPaused(int channel, bool paused) {
    if (channel == s_longChannel) paused ? Mix_PauseMusic() : Mix_ResumeMusic();
    if (channel >= 0 && channel < k_firstLong) paused ? Mix_Pause(channel) : Mix_Resume(channel);
}
void Stop(int channel) {
    if (channel == s_longChannel) Mix_HaltMusic();
    if (channel >= 0 && channel < k_firstLong) Mix_HaltChannel(channel);
}

} // namespace engine::AudioDevice
