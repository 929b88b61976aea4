#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/base/Enum.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace engine {
class AudioSource;
}

namespace game {

ENUM(AudioStateID, int, NotStarted = 0, PlayingNormally, Paused, FadingIn, FadingOut, Finished)

// Plays one piece of music after another, and fades.
class Component_PlayingAudio : public engine::Component {
    COMPONENT(Component_PlayingAudio, engine::Component)
public:
    AudioStateID State() const { return m_state; }
    float Volume() const;
    void SetMute(bool mute);

    void InitMusic(engine::AudioClipPtr clip, float volume, float delay, float fadeInSeconds = 0);
    void Silence(); // until somebody fades it in
    void FadeIn(float seconds);
    // To a share of the baseline. The callback runs when it has got there, also when that takes no time.
    void FadeOut(float seconds, float share, bool pauseAfterwards, Action whenDone = {});
    void Stop();
    void MakeWay(float seconds); // steps back for so long

    void SetUpOnCreate() override;
    void Tick() override;

private:
    void Fade(AudioStateID state, float target, float seconds);
    void EndFade();
    void StepBackOrReturn();

    engine::Ref<engine::AudioSource> m_source;
    AudioStateID m_state = AudioStateID::NotStarted;
    float m_baselineVolume = 0;
    float m_startVolume = 0, m_targetVolume = 0, m_fadeSeconds = 0, m_elapsed = 0;
    float m_secondsToMakeWay = 0;
    bool m_pauseAfterFade = false;
    Action m_whenFaded;
};

} // namespace game
