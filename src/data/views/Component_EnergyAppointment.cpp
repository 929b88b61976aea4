#include "data/views/Component_EnergyAppointment.h"

#include "data/Currencies.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace game {

REGISTER_COMPONENT(Component_EnergyAppointment)

void Component_EnergyAppointment::BeginOnFirstFrame() {
    CashInApptAndResetIfDone();
    UpdateCountdown();
}

void Component_EnergyAppointment::Tick() {
    m_timeToAppt.Update(Time::Delta());
    m_secondTimer.Update(Time::Delta());
    if (m_secondTimer.Going()) return;
    UpdateCountdown();
    m_secondTimer.Reset();
}

void Component_EnergyAppointment::OnAppPaused(bool isPaused) {
    if (!isPaused) CashInApptAndResetIfDone();
}

void Component_EnergyAppointment::CashInApptAndResetIfDone() {
    Currencies::UpdateEnergyFromAppointment();
    m_timeToAppt.Set(float(Currencies::s_nextEnergyTime->SecondsLeft()));
}

void Component_EnergyAppointment::UpdateCountdown() {
    if (m_timeToAppt.Done()) CashInApptAndResetIfDone();
    if (m_labelTime) m_labelTime->SetText(m_timeToAppt.GetDisplayString(1));
}

} // namespace game
