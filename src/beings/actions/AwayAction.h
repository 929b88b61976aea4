#pragma once

#include "beings/actions/BeingAction.h"
#include "beings/dragons/Monster.h"

namespace game {

// On a mission. Nobody sees the dragon until it is called back.
class AwayAction : public BeingAction {
public:
    explicit AwayAction(Monster& dragon) : m_dragon(dragon) { dragon.SetActiveState(false); }

    bool Step() override { return true; }
    void Stop() override {
        if (m_dragon.Root()) m_dragon.SetActiveState(true);
    }
    bool TryInterrupt(bool) override { return false; }
    MonsterStateID MonsterState() const override { return MonsterStateID::OnDragonMission; }

private:
    Monster& m_dragon;
};

} // namespace game
