#pragma once

#include "beings/actions/BeingAction.h"
#include "beings/homes/HomeEnterReasonID.h"
#include "data/time/Timer.h"

namespace game {

class Component_MonsterHome;
class Monster;

// Goes into a home to sleep, or to make room for others. Inside it lasts until the home lets the dragon out.
class RestAction : public BeingAction {
public:
    RestAction(Monster& dragon, Component_MonsterHome& home, HomeEnterReasonID reason);
    static constexpr struct Inside {
    } k_inside{};
    RestAction(Monster& dragon, Component_MonsterHome& home, HomeEnterReasonID reason, Inside);

    bool Step() override;
    void Stop() override;
    bool TryInterrupt(bool) override { return false; }
    DrawnObject* Target() const override { return m_home; }
    MonsterStateID MonsterState() const override {
        return m_reason == HomeEnterReasonID::Sleep ? MonsterStateID::Sleep : MonsterStateID::Relax;
    }

private:
    enum class Progress { OnTheWay, GoingInside, Inside };

    void NodOffNowAndThen();

    HomeEnterReasonID m_reason;
    Monster& m_dragon;
    engine::Ref<DrawnObject> m_home;
    Progress m_progress = Progress::OnTheWay;
    Timer m_goingInside;
    Timer m_nodsOff{RangeF(4, 7)};
};

} // namespace game
