#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/anim/Tween.h"
#include "engine/object/Component.h"

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace game {

struct SystemEvent;

// One currency on the screens of features: its amount, which glides to a new value, and when it refills.
class UGUI_CurrencyWidget final : public engine::Component {
    COMPONENT(UGUI_CurrencyWidget, engine::Component)

public:
    CurrencyID Type = CurrencyID::Premium;
    engine::Ref<engine::Label> Amount;
    engine::Ref<engine::Slider> Slider;
    // What flying rewards aim at; may be missing, like the next ones.
    engine::Ref<engine::Object> DooberTarget;
    engine::Ref<engine::Object> LockIcon; // for gems while purchases are switched off
    engine::Ref<engine::Object> TimerContainer;
    engine::Ref<engine::Label> TimerLabel;
    bool AutoUpdate = true; // follows the wallet; else its owner moves it
    bool ShowsCap = false;  // "12/20"
    FIELDS(UGUI_CurrencyWidget, Type, Amount, Slider, DooberTarget, LockIcon, TimerContainer, TimerLabel,
           AutoUpdate, ShowsCap)

    void Render();
    void UpdateCurrentValue(bool tween);
    void TweenToValue(int amount); // any, as to show a price being paid
    void SetValue(int amount);
    int GetCurrentAmount() const;
    int GetDisplayedAmount() const { return m_displayedAmount; }
    void PlayParticles();

    // Defined in features/dragon_missions/MissionWallet.cpp.
    void BT_OnGemWidgetTapped();
    void BT_OnDragonMissionEnergyWidgetTapped();
    METHODS(UGUI_CurrencyWidget, BT_OnGemWidgetTapped, BT_OnDragonMissionEnergyWidgetTapped)

    void OnEnabled() override;
    void OnDisabled() override;
    void Tick() override;

private:
    static constexpr float TWEEN_TEXT_DURATION = 0.5f;

    void OnCurrencyChanged(const SystemEvent& event);

    int m_displayedAmount = 0;
    engine::Tween m_tween;
};

} // namespace game
