#include "levels/challenge/Component_NGUI_LevelTimer.h"

#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupFactory.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(Component_NGUI_LevelTimer)

static const HudButton s_levelTimer({.look = "hud/LevelTimer",
                                     .group = HudGroup::Place,
                                     .order = 2,
                                     .places = {HudButtonInfo::InChallengeLevel},
                                     .staysWhileDragging = true});

std::string Component_NGUI_LevelTimer::FormatTimeSpan(float seconds) {
    const int whole = int(seconds), minutes = whole / 60 % 60;
    const std::string rest = Localization::Translate("Script/Time_Second_Unit", whole % 60);
    return minutes < 1 ? rest : Localization::Translate("Script/Time_Minute_Unit", minutes) + " " + rest;
}

void Component_NGUI_LevelTimer::Tick() {
    if (!VGChallengeLevelController::Exists()) return;
    const VGChallengeLevelController& race = *VGChallengeLevelController::Instance();
    SetTimerValue(race.TimeLeftInSeconds(), race.TotalTimeInSeconds(), race.IsPaused());
}

void Component_NGUI_LevelTimer::SetTimerValue(float current, float total, bool isPaused) {
    constexpr float k_shakeAmplitude = 4, k_shakeFrequency = 60; // pixels of the interface; a second
    const float share = total > 0 ? std::clamp(current / total, 0.f, 1.f) : 0;
    UIUtils::SafeSetSlider(Slider, share);
    const char* fill = share < 0.25f ? "ui_bar_fill_red" : share < 0.5f ? "ui_bar_fill" : "ui_bar_fill_green";
    if (std::exchange(m_fill, fill) != fill)
        UIUtils::SafeSetSprite(sliderFill, engine::SpriteLibrary::Get(fill));
    m_isBuyTimeActive = share < 0.25f;
    UIUtils::SafeSetActive(PlusButtonTransform, m_isBuyTimeActive);
    if (ClockTransform) {
        auto* clock = engine::RectTransform::Of(ClockTransform);
        if (m_clockX == 0) m_clockX = clock->AnchoredPosition().x;
        const float shake = m_isBuyTimeActive && !isPaused
                                ? k_shakeAmplitude * std::sin(k_shakeFrequency * engine::Time::Now())
                                : 0;
        clock->SetAnchoredPosition({m_clockX + shake, clock->AnchoredPosition().y});
    }
    const int shown = isPaused ? -2 : int(current);
    if (std::exchange(m_shownSeconds, shown) != shown)
        UIUtils::SafeSetText(TimerLabel,
                             isPaused ? Localization::Translate("Script/Paused") : FormatTimeSpan(current));
}

void Component_NGUI_LevelTimer::OnTimerClicked() {
    if (m_isBuyTimeActive) PopupFactory::ShowBuyTimePopup();
}

} // namespace game
