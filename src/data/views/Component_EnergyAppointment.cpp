#include "data/views/Component_EnergyAppointment.h"

#include "data/currencies/Currencies.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"

using namespace engine;

namespace game {

REGISTER_COMPONENT(Component_EnergyAppointment)

void Component_EnergyAppointment::BeginOnFirstFrame() {
    Update();
}
void Component_EnergyAppointment::Tick() {
    m_secondTimer.Update(Time::Delta());
    if (m_secondTimer.Going()) return;
    Update();
    m_secondTimer.Reset();
}

// By the clock: the machine may have slept between two frames.
void Component_EnergyAppointment::Update() {
    Currencies::UpdateEnergyFromAppointment();
    if (m_labelTime)
        m_labelTime->SetText(Currencies::IsFull(CurrencyID::Energy)
                                 ? ""
                                 : Currencies::s_nextEnergyTime->GetDisplayStringOfCountdown(false, 1));
}

} // namespace game
