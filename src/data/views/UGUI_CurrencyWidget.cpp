#include "data/views/UGUI_CurrencyWidget.h"

#include "data/currencies/Currencies.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "data/time/Timer.h"
#include "data/views/CurrencyHit.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "texts/Localization.h"

using namespace engine;

namespace game {

REGISTER_COMPONENT(UGUI_CurrencyWidget)

static void Show(const Ref<Object>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}

void UGUI_CurrencyWidget::OnEnabled() {
    if (AutoUpdate)
        SystemEventManager::Instance().Subscribe(SystemEventType::CurrencyChanged,
                                                 {this, &UGUI_CurrencyWidget::OnCurrencyChanged});
    Render();
}

void UGUI_CurrencyWidget::OnDisabled() {
    SystemEventManager::Instance().Unsubscribe(SystemEventType::CurrencyChanged,
                                               {this, &UGUI_CurrencyWidget::OnCurrencyChanged});
    m_tween.Stop();
}

void UGUI_CurrencyWidget::Render() {
    UpdateCurrentValue(false);
    Show(LockIcon, Type == CurrencyID::Premium && !Game::CanMakePurchase());
    Show(TimerContainer, RenewableCurrencyManager::Instance().GetSecondsUntilFull(Type) > 0);
}

void UGUI_CurrencyWidget::Tick() {
    if (!TimerContainer || !TimerContainer->IsActive()) return;
    const std::int64_t seconds = RenewableCurrencyManager::Instance().GetSecondsUntilNextRenew(Type);
    if (seconds <= 0) return TimerContainer->SetActive(false);
    if (!TimerLabel) return;
    std::string text = Localization::Translate("Dialogs/Currency_Widget_Timer_Label");
    text = ReplaceAll(std::move(text), "{Amount}", "1");
    TimerLabel->SetText(
        ReplaceAll(std::move(text), "{Time}", Timer::GetDisplayString(float(seconds), false)));
}

void UGUI_CurrencyWidget::OnCurrencyChanged(const SystemEvent& event) {
    const CurrencyID* currency = event.DataAs<CurrencyID>();
    if (!currency) return Log::Error("currency changed event with bad data");
    if (*currency != Type) return;
    const int change = GetCurrentAmount() - m_displayedAmount;
    const bool arePaidGems = change < 0 && Type == CurrencyID::Premium;
    if (change > 0 || arePaidGems) PlayParticles();
    UpdateCurrentValue(true);
    Show(TimerContainer, RenewableCurrencyManager::Instance().IsRenewableCurrency(Type));
}

void UGUI_CurrencyWidget::UpdateCurrentValue(bool tween) {
    if (tween) return TweenToValue(GetCurrentAmount());
    m_tween.Stop();
    SetValue(GetCurrentAmount());
}

void UGUI_CurrencyWidget::TweenToValue(int amount) {
    m_tween.Stop();
    m_tween = Tween::Value(Owner(), 0, 1, TWEEN_TEXT_DURATION,
                           [this, from = m_displayedAmount, amount](float share) {
                               SetValue(from + int((std::int64_t(amount) - from) * double(share)));
                           });
}

void UGUI_CurrencyWidget::SetValue(int amount) {
    m_displayedAmount = amount;
    const int cap = Currencies::GetCurrencyCapWithBoost(Type);
    if (Amount) Amount->SetText(Localization::Number(amount) + (ShowsCap ? "/" + std::to_string(cap) : ""));
    if (Slider) Slider->SetValue(cap > 0 ? float(amount) / float(cap) : 0);
}

int UGUI_CurrencyWidget::GetCurrentAmount() const {
    return Currencies::GetCurrencyAmount(Type);
}
void UGUI_CurrencyWidget::PlayParticles() {
    PlayCurrencyHit(DooberTarget, Type);
}

} // namespace game
