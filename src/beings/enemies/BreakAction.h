#pragma once

#include "beings/actions/BeingAction.h"

namespace game {

class Enemy;

// Goes to an object and throws things at it for a while. Meanwhile nobody else can use the object.
class BreakAction : public BeingAction {
public:
    BreakAction(Enemy& zomblin, DrawnObject& target);

    bool Step() override;
    void Stop() override;
    bool TryInterrupt(bool) override { return false; }
    DrawnObject* Target() const override { return m_target; }

private:
    bool TryBegin(); // it has arrived

    Enemy& m_zomblin;
    engine::Ref<DrawnObject> m_target;
    bool m_claimed = false;
    float m_secondsLeft = 0;
};

} // namespace game
