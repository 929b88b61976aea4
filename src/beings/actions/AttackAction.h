#pragma once

#include "beings/actions/BeingAction.h"

namespace game {

class Monster;

// Shoots at a zomblin, or at an object that dragons break. It shoots on its way already.
class AttackAction : public BeingAction {
public:
    AttackAction(Monster& dragon, DrawnObject& enemy);

    bool Step() override;
    void Stop() override;
    const char* Clip() const override;
    DrawnObject* Target() const override { return m_enemy; }
    MonsterStateID MonsterState() const override { return MonsterStateID::Attack; }

private:
    Monster& m_dragon;
    engine::Ref<DrawnObject> m_enemy;
    bool m_inPosition = false;
};

} // namespace game
