#pragma once

#include "beings/actions/BeingAction.h"

namespace game {

class Enemy;

// The end of a beaten zomblin: a big yawn, a smile, and it sleeps at last.
class FallAsleepAction : public BeingAction {
public:
    explicit FallAsleepAction(Enemy& zomblin);

    bool Step() override;
    bool TryInterrupt(bool) override { return false; }

private:
    Enemy& m_zomblin;
    float m_secondsLeft = 0.7f; // of the clip
};

} // namespace game
