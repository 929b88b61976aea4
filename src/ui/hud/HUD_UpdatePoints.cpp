#include "ui/hud/HUD_UpdatePoints.h"

#include "engine/anim/Tween.h"
#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/hud/HudButton.h"

namespace game {

REGISTER_COMPONENT(HUD_UpdatePoints)

static const HudButton s_score({.look = "hud/Score",
                                .group = HudGroup::Goals,
                                .order = 5,
                                .places = {HudButtonInfo::InNormalLevel, HudButtonInfo::InChallengeLevel}});

engine::Object* HUD_UpdatePoints::Place() {
    return s_shownScore ? s_shownScore->Owner() : nullptr;
}
void HUD_UpdatePoints::SetUpOnCreate() {
    s_shownScore = this;
}

void HUD_UpdatePoints::Tick() {
    const Level* level = Game::CurrentLevel();
    if (!level || !ScoreLabel || !UpdateUINumberIncrementally(*ScoreLabel, m_shown, level->Points, false))
        return;
    if (std::exchange(s_nextIsBonus, false)) {
        AudioManager::Play(SoundClipId::SFX_Points_MeterTickUp_Bonus);
        if (engine::Tween::CountNamed(ScoreLabel->Owner(), "Bonus") == 0)
            engine::Tween::PunchScale(ScoreLabel->Owner(), {0.3f, 0.3f}, 0.4f).Named("Bonus");
    } else
        AudioManager::Play(SoundBundleId::SFX_Bundle_ModularPointsBanked);
}

bool HUD_UpdatePoints::UpdateUINumberIncrementally(engine::Label& label, int& shown, int target,
                                                   bool fewerStepsForDecreases) {
    if (shown == target) return false;
    const std::int64_t gap = std::int64_t(target) - shown;
    const std::int64_t steps = gap < 0 && fewerStepsForDecreases ? 2 : 25;
    const std::int64_t step = std::max<std::int64_t>(std::abs(gap) / steps, 1);
    shown += int(gap < 0 ? -step : step);
    label.SetText(Localization::Number(shown));
    return true;
}

} // namespace game
