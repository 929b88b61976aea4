#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioDevice.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/WorkList.h"

namespace engine {

REGISTER_COMPONENT(AudioSource)

static WorkList<AudioSource>& Playing() {
    static WorkList<AudioSource> playing(FramePhase::Late);
    return playing;
}

void AudioSource::BeginOnFirstFrame() {
    if (playOnStart && m_state == State::Silent) Play();
}

void AudioSource::Play(float delay) {
    Stop();
    if (!clip) return;
    m_sounding = clip;
    m_time = -delay;
    m_state = State::Playing;
    Playing().Add(this);
    if (delay <= 0) Sound();
}

void AudioSource::Sound() {
    m_channel = m_sounding->m_samples->Play(loop);
    AudioDevice::SetVolume(m_channel, Loudness());
}

bool AudioSource::Work() {
    if (!IsPlaying()) return false;
    const bool waited = m_time < 0;
    m_time += Time::UnscaledDelta();
    if (waited && m_time >= 0) Sound();
    AudioDevice::SetVolume(m_channel, Loudness());
    if (m_time >= m_sounding->Seconds()) {
        if (loop)
            m_time -= m_sounding->Seconds();
        else
            Stop();
    }
    return IsPlaying();
}

void AudioSource::Pause() {
    if (m_state != State::Playing) return;
    m_state = State::Paused;
    AudioDevice::SetPaused(m_channel, true);
}

void AudioSource::Resume() {
    if (m_state != State::Paused) return;
    m_state = State::Playing;
    Playing().Add(this);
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
