#pragma once

struct Mix_Chunk;

// The sound card, or silence where there is none.
namespace engine::AudioDevice {

void EnsureOpen();
float SecondsOf(const Mix_Chunk& samples);

// The channel; -1 when all are taken.
int Play(Mix_Chunk* samples, bool loop, float volume);
void SetVolume(int channel, float volume);
void SetPaused(int channel, bool paused);
void Stop(int channel);

} // namespace engine::AudioDevice
