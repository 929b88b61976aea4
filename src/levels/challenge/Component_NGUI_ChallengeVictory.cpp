#include "levels/challenge/Component_NGUI_ChallengeVictory.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "levels/challenge/Component_NGUI_LevelTimer.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <fmt/format.h>

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_ChallengeVictory)

static std::string NameOf(const MatchObjectDefinition& prize) {
    if (!prize.IsADragon()) return prize.Name();
    return fmt::format("{}\n{}: {}", prize.Name(), Localization::Translate("Script/DragonPower"),
                       prize.DragonPower);
}

void Component_NGUI_ChallengeVictory::Fill(const ChallengeVictoryDefinition& definition) {
    const MatchObjectDefinition& prize = *definition.Stage.Reward;
    for (Component_UGUI_DrawnObjectIcon* icon : {DrawnObjectIcon.Get(), DoubledDrawnObjectIcon.Get()})
        if (icon) icon->CreateLayeredObject(prize.PrefabName, true);
    UIUtils::SafeSetActive(DoubledDrawnObjectIcon.Get(), false);
    UIUtils::SafeSetText(RewardDescription, NameOf(prize));
    UIUtils::SafeSetText(TimeElapsedLabel,
                         Component_NGUI_LevelTimer::FormatTimeSpan(definition.SecondsTaken));
    UIUtils::SafeSetText(GemCost, std::to_string(definition.Stage.RewardDupeCostGems));
    UIUtils::SafeSetActive(Buttons, !definition.IsTaken);
    if (definition.IsTaken) StartRoutine(HideIn(0.5f)); // another popup came in front of it meanwhile
    AudioManager::Play(SoundClipId::SFX_ShowChallengeRewards);
}

void Component_NGUI_ChallengeVictory::Take(int count) {
    auto& definition = static_cast<ChallengeVictoryDefinition&>(*m_definition);
    if (definition.IsTaken) return;
    if (!definition.Take(count)) return Currencies::ShowNotEnoughPremiumCurrency();
    definition.IsTaken = true;
    UIUtils::SafeSetActive(Buttons, false);
    if (count > 1) ShowTwo();
    StartRoutine(HideIn(count > 1 ? 2.5f : 0.5f));
}

Routine Component_NGUI_ChallengeVictory::HideIn(float seconds) {
    co_await Seconds{seconds};
    Hide();
}

void Component_NGUI_ChallengeVictory::ShowTwo() {
    constexpr float k_apart = 90, k_seconds = 0.2f;
    UIUtils::SafeSetActive(DoubledDrawnObjectIcon.Get(), true);
    const auto move = [](Component* icon, float way) {
        if (!icon) return;
        const Vec2 place = icon->Owner()->LocalPosition().XY();
        Tween::MoveTo(icon->Owner(), place + Vec2{way, 0}, k_seconds).With(Ease::InOutQuad);
    };
    move(DrawnObjectIcon.Get(), -k_apart);
    move(DoubledDrawnObjectIcon.Get(), k_apart);
    AudioManager::Play(SoundClipId::SFX_Challenge_DoubleReward);
    if (CameraManager* camera = CameraManager::Instance()) camera->Shake({0.2f, 0.2f}, 1);
    if (DrawnObjectIcon) Template::Create("ParticleRoot_StarSlam", DrawnObjectIcon->Owner()->Parent());
}

} // namespace game
