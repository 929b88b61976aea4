#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"

namespace engine {

template <class T> class WorkList;

// Plays one clip at a time. Its clock runs with the frames, so it also ends where there is no sound card.
class AudioSource final : public Component {
    COMPONENT(AudioSource, Component)
public:
    AudioClipPtr clip;
    float volume = 1;
    float share = 1;   // of the volume, while something else comes first
    bool mute = false; // the clip goes on unheard
    bool loop = false;
    bool playOnStart = false;
    FIELDS(AudioSource, clip, volume, mute, loop, playOnStart)

    void Play(float delay = 0); // from the beginning
    void Pause();
    void Resume();
    void Stop();
    METHODS(AudioSource, Pause, Resume, Stop)

    bool IsPlaying() const { return m_state == State::Playing; }
    bool IsPaused() const { return m_state == State::Paused; }
    float Position() const { return float(m_time); } // in seconds; below 0 during the delay

    void BeginOnFirstFrame() override;
    void OnDisabled() override { Stop(); }
    void OnAppPaused(bool paused) override;

private:
    friend class WorkList<AudioSource>;
    enum class State { Silent, Playing, Paused };

    bool Work();
    void Sound();
    float Loudness() const { return mute ? 0 : volume * share; }

    State m_state = State::Silent;
    double m_time = 0;
    int m_channel = -1;
    AudioClipPtr m_sounding; // kept while a channel reads it
};

} // namespace engine
