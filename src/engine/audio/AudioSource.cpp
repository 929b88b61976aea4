#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioDevice.h"
#include "engine/base/Time.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"

#include <algorithm>
#include <vector>

namespace engine {

REGISTER_COMPONENT(AudioSource)

// Moves those that play, once a frame.
class AudioClock {
public:
    static AudioClock& Instance() {
        static AudioClock clock;
        return clock;
    }
    void Add(AudioSource* source) {
        const auto known = [&](const Ref<AudioSource>& other) { return other.Get() == source; };
        if (std::ranges::none_of(m_playing, known)) m_playing.push_back(source);
    }

private:
    AudioClock() { Frame::On(FramePhase::Late, {this, &AudioClock::Advance}); }

    void Advance() {
        for (const auto& source : m_playing)
            if (source) source->Advance(Time::UnscaledDelta());
        std::erase_if(m_playing,
                      [](const Ref<AudioSource>& source) { return !source || !source->IsPlaying(); });
    }

    std::vector<Ref<AudioSource>> m_playing;
};

void AudioSource::BeginOnFirstFrame() {
    if (playOnStart && m_state == State::Silent) Play();
}

void AudioSource::Play(float delay) {
    Stop();
    if (!clip) return;
    m_sounding = clip;
    m_time = -delay;
    m_state = State::Playing;
    AudioClock::Instance().Add(this);
    if (delay <= 0) m_channel = AudioDevice::Play(m_sounding->m_samples, loop, Loudness());
}

void AudioSource::Advance(float seconds) {
    if (m_state != State::Playing) return;
    const bool waited = m_time < 0;
    m_time += seconds;
    if (waited && m_time >= 0) m_channel = AudioDevice::Play(m_sounding->m_samples, loop, Loudness());
    AudioDevice::SetVolume(m_channel, Loudness());
    if (m_time < m_sounding->Seconds()) return;
    if (loop)
        m_time -= m_sounding->Seconds();
    else
        Stop();
}

void AudioSource::Pause() {
    if (m_state != State::Playing) return;
    m_state = State::Paused;
    AudioDevice::SetPaused(m_channel, true);
}

void AudioSource::Resume() {
    if (m_state != State::Paused) return;
    m_state = State::Playing;
    AudioClock::Instance().Add(this);
    AudioDevice::SetPaused(m_channel, false);
}

void AudioSource::OnAppPaused(bool paused) {
    if (m_state == State::Playing) AudioDevice::SetPaused(m_channel, paused);
}

void AudioSource::Stop() {
    AudioDevice::Stop(m_channel);
    m_channel = -1;
    m_sounding.reset();
    m_state = State::Silent;
}

} // namespace engine
