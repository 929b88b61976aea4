#pragma once

#include "beings/actions/WorkAction.h"

namespace game {

class Component_ProgressMeter;

// Takes something from an object that is reserved for this dragon's harvest, and carries it away.
class HarvestAction : public WorkAction {
public:
    HarvestAction(Monster& dragon, DrawnObject& reservedTarget) : WorkAction(dragon, reservedTarget) {}

    void Stop() override;
    MonsterStateID MonsterState() const override { return MonsterStateID::Harvest; }
    const char* Clip() const override { return IsAtWork() ? "Dragon_Harvest" : nullptr; }
    float SecondsLeft() const { return m_secondsLeft; } // 0 until it has arrived

private:
    void Begin() override;
    bool Work() override;

    float m_secondsLeft = 0, m_seconds = 0;
    engine::Ref<Component_ProgressMeter> m_meter;
};

} // namespace game
