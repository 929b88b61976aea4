#include "data/views/CurrencyHit.h"

#include "engine/anim/Tween.h"
#include "engine/object/Template.h"
#include "sound/AudioManager.h"

using namespace engine;

namespace game {

static const char* ParticlesFor(CurrencyID currency) {
    switch (currency) {
    case CurrencyID::Emblems:
        return "ParticleRoot_EmblemHitUI";
    case CurrencyID::Stone:
        return "ParticleRoot_StoneHitUI";
    case CurrencyID::Premium:
        return "ParticleRoot_PremiumHitUI";
    case CurrencyID::Energy:
        return "ParticleRoot_EnergyHitUI";
    default:
        return nullptr;
    }
}

void PlayCurrencyHit(Object* icon, CurrencyID currency) {
    if (!icon) return;
    if (const char* particles = ParticlesFor(currency)) Template::Create(particles, icon);
    AudioManager::PlayAtGui(SoundClipId::SFX_EmblemHitsUI, icon);
    Tween::PunchScale(icon, {0.25f, 0.25f}, 1).Named("Punch " + EnumName(currency));
}

} // namespace game
