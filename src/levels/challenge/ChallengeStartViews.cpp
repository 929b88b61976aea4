#include "levels/challenge/ChallengeStartViews.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "levels/challenge/Component_NGUI_LevelTimer.h"
#include "levels/data/LevelData.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalChallengeIntro)
REGISTER_COMPONENT(Component_NGUI_ModalChallengeCountdown)

void Component_NGUI_ModalChallengeIntro::Fill(const ChallengeIntroDefinition& definition) {
    const LevelData& level = definition.Level;
    if (ItemTarget) ItemTarget->CreateLayeredObject(level.LevelCompletion_PrefabName, true);
    UIUtils::SafeSetText(ItemTargetCount, "x " + std::to_string(level.LevelCompletion_PrefabAmount));
    UIUtils::SafeSetText(
        TimeLimit, Localization::Translate("Script/Time Limit") + " " +
                       Component_NGUI_LevelTimer::FormatTimeSpan(level.GetChallengeData()->TimeLimit()));
}

void Component_NGUI_ModalChallengeCountdown::Show() {
    NGUI_ModalDialog::Show();
    m_count = 3;
    m_timer.Reset();
    ShowCount();
}

void Component_NGUI_ModalChallengeCountdown::Tick() {
    m_timer.Update(engine::Time::Delta());
    if (!m_timer.Done() || !IsShowing()) return;
    m_timer.Reset();
    if (--m_count < 0) return Hide();
    ShowCount();
}

void Component_NGUI_ModalChallengeCountdown::ShowCount() {
    if (!CountdownText) return;
    CountdownText->SetText(m_count > 0 ? std::to_string(m_count) + "!"
                                       : Localization::Translate("Script/Challenge_Start_Go"));
    engine::Tween::PunchScale(CountdownText->Owner(), {0.35f, 0.35f}, 0.5f);
    AudioManager::Play(m_count > 0 ? SoundClipId::SFX_ButtonClick1 : SoundClipId::SFX_Challenge_TimeAdded);
    if (m_count == 0) m_timer.Set(0.5f);
}

} // namespace game
