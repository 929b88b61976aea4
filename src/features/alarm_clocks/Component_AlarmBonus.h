#pragma once

#include "board/objects/ObjectPart.h"
#include "engine/object/Component.h"

#include <cstdint>

namespace game {

class Component_ProgressMeter;
struct VGAlarmClock;

// On an alarm clock that fell onto the board: the time for which it is offered.
class Component_AlarmBonus : public engine::Component, public ObjectPart {
    COMPONENT(Component_AlarmBonus, engine::Component)

public:
    const VGAlarmClock* Clock() const { return m_clock; } // null: none is left for it
    float GetTimeRemaining() const;                       // seconds

    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;

    void Tick() override;

private:
    const VGAlarmClock* m_clock = nullptr;
    std::int64_t m_startingTime = 0; // UTC ticks
    engine::Ref<Component_ProgressMeter> m_meter;
    int m_shownSeconds = -1;
};

// On what two bought clocks merge into.
class Component_AlarmBonus_Merged : public engine::Component {
    COMPONENT(Component_AlarmBonus_Merged, engine::Component)

public:
    void BeginOnFirstFrame() override;
};

} // namespace game
