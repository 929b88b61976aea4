#include "board/behaviours/Component_ProgressMeterRider.h"

#include "config/HalcyraAppConfig.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "levels/Level.h"

namespace game {

REGISTER_COMPONENT(Component_ProgressMeterRider)

// Players who can wake their dragons themselves aren't asked for gems, nor are those without a camp.
void Component_ProgressMeterRider::OfferSpeedUp(std::function<void()> speedUp) {
    m_speedUp = std::move(speedUp);
    if (SpeedUpButton)
        SpeedUpButton->SetActive(Level::UnlockedAnyCamps && !HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED());
}
void Component_ProgressMeterRider::OnClick_SpeedUp() {
    if (const auto speedUp = m_speedUp) speedUp();
}

} // namespace game
