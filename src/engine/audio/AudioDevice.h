#pragma once

#include <filesystem>
#include <memory>

// The sound card, or silence where there is none.
namespace engine::AudioDevice {

// What a sound file holds. Long ones are decoded while they play; only one of them can play at a time.
class Samples {
public:
    virtual ~Samples() = default;
    virtual float Seconds() const = 0;
    // Gives the channel: a number for the calls below, -1 when all are taken.
    virtual int Play(bool loop) const = 0;
};

// Throws FormatError.
std::unique_ptr<Samples> Read(const std::filesystem::path& file);

// Those that have ended, and -1, are ignored.
void SetVolume(int channel, float volume);
void SetPaused(int channel, bool paused);
void Stop(int channel);

} // namespace engine::AudioDevice
