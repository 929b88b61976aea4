#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_NGUI_DrawnObjectIcon;
struct VGAlarmClock;

struct TimedBonusDefinition : ModalDialogDefinition {
    TimedBonusDefinition(const VGAlarmClock& clock, float secondsLeft)
        : ModalDialogDefinition("Modal_TimedBonus"), Clock(&clock), SecondsLeft(secondsLeft) {}

    const VGAlarmClock* Clock;
    float SecondsLeft;
};

// Sells an alarm clock while its time runs.
class Modal_TimedBonus : public ModalView<TimedBonusDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_TimedBonus, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> m_label_header, m_label_body, m_label_timer_time, m_label_cost,
        m_discountAmount;
    engine::Ref<engine::Slider> m_progressMeter;
    engine::Ref<Component_NGUI_DrawnObjectIcon> m_drawnIcon_BonusObject;
    engine::Ref<engine::Object> m_discountBadge;
    FIELDS(Modal_TimedBonus, m_label_header, m_label_body, m_label_timer_time, m_label_cost, m_discountAmount,
           m_progressMeter, m_drawnIcon_BonusObject, m_discountBadge)

    static void Show(const VGAlarmClock& clock, float secondsLeft);
    static void Event_PurchaseSuccess(); // thanks the player

    void Event_CloseButtonPressed();
    void Event_PurchaseButtonPressed();
    METHODS(Modal_TimedBonus, Event_CloseButtonPressed, Event_PurchaseButtonPressed)

    void Tick() override;

protected:
    void Fill(const TimedBonusDefinition& definition) override;

private:
    TimedBonusDefinition& Offer() { return static_cast<TimedBonusDefinition&>(*m_definition); }
};

} // namespace game
