#pragma once

#include "beings/actions/BeingAction.h"

namespace game {

// On a mission. Nobody sees the dragon until it is called back.
class AwayAction : public BeingAction {
public:
    bool Step() override { return true; }
    bool TryInterrupt(bool) override { return false; }
    MonsterStateID MonsterState() const override { return MonsterStateID::OnDragonMission; }
};

} // namespace game
