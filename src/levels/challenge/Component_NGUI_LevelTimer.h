#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>

namespace engine {
class Label;
class Object;
class Picture;
class Slider;
} // namespace engine

namespace game {

// The time that is left in a race. In its last quarter the clock trembles, and a tap buys more.
class Component_NGUI_LevelTimer : public engine::Component {
    COMPONENT(Component_NGUI_LevelTimer, engine::Component)
public:
    engine::Ref<engine::Object> PlusButtonTransform, ClockTransform;
    engine::Ref<engine::Label> TimerLabel;
    engine::Ref<engine::Slider> Slider;
    engine::Ref<engine::Picture> sliderFill;
    FIELDS(Component_NGUI_LevelTimer, PlusButtonTransform, ClockTransform, TimerLabel, Slider, sliderFill)

    void OnTimerClicked();
    METHODS(Component_NGUI_LevelTimer, OnTimerClicked)

    static std::string FormatTimeSpan(float seconds); // "1m 15s"
    void Tick() override;

private:
    void SetTimerValue(float current, float total, bool isPaused);

    bool m_isBuyTimeActive = false;
    int m_shownSeconds = -1;
    const char* m_fill = nullptr; // its picture
    float m_clockX = 0;
};

} // namespace game
