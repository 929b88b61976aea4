#include "features/alarm_clocks/Modal_TimedBonus.h"

#include "beings/homes/MonsterHomeManager.h"
#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/time/Timer.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "features/alarm_clocks/VGAlarmClockManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_TimedBonus)

static constexpr const char* k_kind = "Alarm_Bonus_1";

void Modal_TimedBonus::Show(const VGAlarmClock& clock, float secondsLeft) {
    PopupManager::Show(std::make_shared<TimedBonusDefinition>(clock, secondsLeft), PopupAdditionMode::STACK);
    AudioManager::Play(SoundClipId::SFX_OpenSpecialMenu);
    VGAlarmClockManager::SendAlarmFunnelEvent("click", clock);
}

void Modal_TimedBonus::Fill(const TimedBonusDefinition& definition) {
    const VGAlarmClock& clock = *definition.Clock;
    UIUtils::SafeSetText(m_label_header, MatchObjectDefinition::Find("Alarm_Bonus_0")->Name()); // the offer's
    UIUtils::SafeSetText(m_label_body, VGAlarmClockManager::OfferText("Dialogs/TimedBonus_Alarm_Offer_Body",
                                                                      MonsterHomeManager::SleepReduction +
                                                                          VGAlarmClock::k_sleepReduction));
    const auto* pack = PremiumCurrencyPackDefinition::GetDefinitionById(clock.id);
    UIUtils::SafeSetText(m_label_cost, pack ? pack->LocalizedCost : "");
    UIUtils::SafeSetActive(m_discountBadge.Get(), clock.discount > 0);
    UIUtils::SafeSetText(m_discountAmount, "-" + Localization::Translate("Format/Percent", clock.discount));
    if (m_drawnIcon_BonusObject)
        DrawnObjectCreation::CreateIcon_ForNGUI(k_kind, {.container = m_drawnIcon_BonusObject});
}

void Modal_TimedBonus::Tick() {
    if (!IsShowing()) return;
    float& left = Offer().SecondsLeft;
    left -= engine::Time::Delta();
    if (left < 0) return Hide();
    UIUtils::SafeSetText(m_label_timer_time, Timer::GetDisplayString(left, false));
    UIUtils::SafeSetSlider(m_progressMeter, left / float(Offer().Clock->timeout));
}

void Modal_TimedBonus::Event_CloseButtonPressed() {
    VGAlarmClockManager::SendAlarmFunnelEvent("close", *Offer().Clock);
    Hide();
}
void Modal_TimedBonus::Event_PurchaseButtonPressed() {
    VGAlarmClockManager::SendAlarmFunnelEvent("buyClick", *Offer().Clock);
    const auto* pack = PremiumCurrencyPackDefinition::GetDefinitionById(Offer().Clock->id);
    Hide();
    if (pack) Billing::TryMakePurchase(*pack);
}

void Modal_TimedBonus::Event_PurchaseSuccess() {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/SuccessExclamation",
                           VGAlarmClockManager::OfferText("Dialogs/TimedBonus_Alarm_Success_Body",
                                                          MonsterHomeManager::SleepReduction),
                           "Script/Button_Awesome", true, MatchObjectDefinition::Find(k_kind), true),
                       PopupAdditionMode::STACK);
    AudioManager::Play(SoundClipId::SFX_PremiumPurchased);
}

} // namespace game
