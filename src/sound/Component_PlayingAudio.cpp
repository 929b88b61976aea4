/*
 * Drives one looping AudioSource through start, fades, pause and stop. FadeIn and FadeOut only
 * record a fade through Fade; Tick moves the volume along it, and EndFade sets the final volume,
 * pauses if asked and runs the callback. Stepping back for other sounds works on the source's
 * share, apart from its volume, so it can overlap a fade. SetUpOnCreate has to run first, because
 * it fetches the source that playing and fading use.
 */
#include "sound/Component_PlayingAudio.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_PlayingAudio)

void Component_PlayingAudio::SetUpOnCreate() {
    m_source = Owner()->GetOrAdd<AudioSource>();
    m_source->loop = true;
}

float Component_PlayingAudio::Volume() const {
    return m_source->volume;
}
void Component_PlayingAudio::SetMute(bool mute) {
    m_source->mute = mute;
}

void Component_PlayingAudio::InitMusic(AudioClipPtr clip, float volume, float delay, float fadeInSeconds) {
    // Set before FadeIn, which takes the baseline as its target.
    m_baselineVolume = volume;
    m_source->clip = std::move(clip);
    m_source->volume = fadeInSeconds > 0 ? 0 : volume;
    m_source->Play(delay);
    m_state = AudioStateID::PlayingNormally;
    if (fadeInSeconds > 0) FadeIn(fadeInSeconds);
}

void Component_PlayingAudio::Silence() {
    m_source->volume = 0;
}

void Component_PlayingAudio::FadeIn(float seconds) {
    if (m_state == AudioStateID::Paused) m_source->Resume();
    Fade(AudioStateID::FadingIn, m_baselineVolume, seconds);
}

void Component_PlayingAudio::FadeOut(float seconds, float share, bool pauseAfterwards, Action whenDone) {
    // Replaces a callback that is still waiting, which then never runs.
    m_whenFaded = std::move(whenDone);
    m_pauseAfterFade = pauseAfterwards;
    Fade(AudioStateID::FadingOut, m_baselineVolume * share, seconds);
    // With nothing audible to fade it ends at once, without waiting for Tick.
    if (!m_source->IsPlaying() || Volume() <= 0) EndFade();
}

void Component_PlayingAudio::Stop() {
    m_source->Stop();
    m_state = AudioStateID::Finished;
}

void Component_PlayingAudio::Fade(AudioStateID state, float target, float seconds) {
    m_state = state;
    m_startVolume = Volume();
    m_targetVolume = target;
    m_fadeSeconds = seconds;
    m_elapsed = 0;
}

void Component_PlayingAudio::MakeWay(float seconds) {
    m_secondsToMakeWay = std::max(m_secondsToMakeWay, seconds);
}

void Component_PlayingAudio::StepBackOrReturn() {
    constexpr float k_shareLeft = 0.35f, k_secondsBack = 0.15f, k_secondsToReturn = 1;
    const bool makesWay = m_secondsToMakeWay > 0;
    m_secondsToMakeWay = std::max(m_secondsToMakeWay - Time::UnscaledDelta(), 0.f);
    // Covers the whole way of 0.65 in 0.15 seconds down or 1 second up: a frame of 0.03 seconds
    // lowers the share by 0.13.
    const float step =
        (1 - k_shareLeft) * Time::UnscaledDelta() / (makesWay ? k_secondsBack : k_secondsToReturn);
    m_source->share = MoveTowards(m_source->share, makesWay ? k_shareLeft : 1, step);
}

void Component_PlayingAudio::Tick() {
    StepBackOrReturn();
    if (m_state != AudioStateID::FadingIn && m_state != AudioStateID::FadingOut) return;
    m_elapsed += Time::UnscaledDelta();
    // Also keeps a fade of zero seconds from reaching the division below.
    if (m_elapsed >= m_fadeSeconds) return EndFade();
    m_source->volume = Lerp(m_startVolume, m_targetVolume, m_elapsed / m_fadeSeconds);
}

void Component_PlayingAudio::EndFade() {
    const bool hasFadedOut = m_state == AudioStateID::FadingOut;
    m_source->volume = m_targetVolume;
    m_state = AudioStateID::PlayingNormally;
    if (!hasFadedOut) return;
    if (m_pauseAfterFade) {
        m_source->Pause();
        m_state = AudioStateID::Paused;
    }
    // Runs last and with the member already emptied, so the callback can start new music or
    // another fade without its state being overwritten here.
    Run(std::exchange(m_whenFaded, {}));
}

} // namespace game
