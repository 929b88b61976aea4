#include "beings/enemies/Component_ZomblinTower.h"

#include "data/Globals.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "sound/AudioManager.h"

namespace game {

REGISTER_COMPONENT(Component_ZomblinTower)
REGISTER_COMPONENT(Component_ZomblinTower_Anim)

void Component_ZomblinTower::CycleTapText() {
    for (std::size_t i = 0; i < TapTexts.size(); ++i)
        if (TapTexts[i]) TapTexts[i]->SetActive(i == std::size_t(tapCount) % TapTexts.size());
}
void Component_ZomblinTower::HideTapText() {
    for (const auto& text : TapTexts)
        if (text) text->SetActive(false);
}

void Component_ZomblinTower_Anim::BeginOnFirstFrame() {
    if (animator) animator->Advance(Globals::Random(1));
}
void Component_ZomblinTower_Anim::PlayTapAnim() {
    if (animator) animator->Play(TapClip);
}
void Component_ZomblinTower_Anim::PlayDestroyAnim() {
    if (animator) animator->Play(DestroyClip);
    AudioManager::PlayAt(SoundClipId::SFX_ZomblinTowerDestroyed, Owner(), Owner()->Position());
}

} // namespace game
