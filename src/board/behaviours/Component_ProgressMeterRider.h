#pragma once

#include "engine/object/Component.h"

#include <functional>

namespace engine {
class Label;
}

namespace game {

// What a progress bar shows besides the bar: texts, and a button for those who don't want to wait.
class Component_ProgressMeterRider : public engine::Component {
    COMPONENT(Component_ProgressMeterRider, engine::Component)

public:
    engine::Ref<engine::Label> OptionalLabel_1, OptionalLabel_2;
    engine::Ref<engine::Object> SpeedUpButton;
    FIELDS(Component_ProgressMeterRider, OptionalLabel_1, OptionalLabel_2, SpeedUpButton)

    void OfferSpeedUp(std::function<void()> speedUp);
    bool OffersSpeedUp() const { return bool(m_speedUp); }

    void OnClick_SpeedUp();
    METHODS(Component_ProgressMeterRider, OnClick_SpeedUp)

private:
    std::function<void()> m_speedUp;
};

} // namespace game
