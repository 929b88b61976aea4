/*
 * Drives a panel by one number, its share, which SetShare turns into position, scale and alpha.
 * Showing runs it towards 1 and hiding towards 0, each from where it stands, so turning round
 * midway makes no jump. The tweens are named "Transition" and "HideLater" so that a new call can
 * stop the earlier ones.
 */
#include "ui/widgets/Component_NGUI_UITransition.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "sound/AudioManager.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_UITransition)

void Component_NGUI_UITransition::Show(bool playOpenPageSound) {
    const bool wasShowing = std::exchange(m_isShowing, true);
    Owner()->SetActive(true);
    if (playOpenPageSound) AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    // OnDisabled leaves the share at 1, so a panel that wasn't showing and has 1 starts from 0;
    // any other goes on from its present share.
    Play(wasShowing || m_share < 1 ? m_share : 0, 1);
    Tween::StopNamed(Owner(), "HideLater"); // each showing has its own time
    if (hidesAfter > 0)
        Tween::Delay(Owner(), hidesAfter, [this] { HideWithParams(false); }).Named("HideLater");
}

void Component_NGUI_UITransition::HideWithParamsEx(bool playCloseSound, bool) {
    Tween::StopNamed(Owner(), "HideLater");
    // A panel that is active without having been shown through Show is still hidden.
    if (!std::exchange(m_isShowing, false) && !Owner()->IsActive()) return;
    if (playCloseSound) AudioManager::Play(SoundClipId::SFX_UI_DialogClosed);
    Play(m_share, 0);
}

void Component_NGUI_UITransition::HideImmediate() {
    m_isShowing = false;
    Owner()->SetActive(false);
}

// Something else may switch the panel off; it must be whole when it comes back.
void Component_NGUI_UITransition::OnDisabled() {
    Tween::StopNamed(Owner(), "Transition");
    Tween::StopNamed(Owner(), "HideLater");
    m_isShowing = false;
    SetShare(1);
}

void Component_NGUI_UITransition::Play(float from, float to) {
    Tween::StopNamed(Owner(), "Transition");
    SetShare(from);
    // The time shrinks with the way left: from 0.4 to 1 with seconds at 0.25 takes 0.15.
    const float way = std::fabs(to - from);
    Tween::Value(Owner(), from, to, seconds * way, [this](float share) { SetShare(share); })
        .Named("Transition")
        .With(to > from && kind != TransitionKind::Fade ? Ease::OutBack : Ease::InQuad)
        .OnComplete([this, to] {
            if (to == 0) Owner()->SetActive(false);
        });
}

void Component_NGUI_UITransition::SetShare(float share) {
    constexpr float k_slideWay = 300;
    // Only at 1 does the panel stand in its place, so only then is that place remembered. Taking
    // it midway would make the panel drift with each showing.
    if (m_share == 1) {
        m_restingPlace = Owner()->LocalPosition();
        m_restingScale = Owner()->LocalScale();
    }
    if (kind == TransitionKind::Slide)
        Owner()->SetLocalPosition(m_restingPlace - Vec3{0, k_slideWay * (1 - share)});
    if (kind == TransitionKind::Scale) Owner()->SetLocalScale(m_restingScale * (0.7f + 0.3f * share));
    // Fully opaque from a share of 2/3 on; the clamp also catches the overshoot of Ease::OutBack
    // past 1.
    Owner()->GetOrAdd<CanvasGroup>()->SetAlpha(Clamp01(share * 1.5f));
    m_share = share;
}

} // namespace game
