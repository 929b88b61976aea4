#pragma once

#include "beings/actions/BeingAction.h"
#include "engine/base/Math.h"

namespace game {

class Monster;

// Goes to an object and works on it, until that is done, the object is gone or the player takes it up.
class WorkAction : public BeingAction {
public:
    bool Step() final;
    void Stop() override;
    DrawnObject* Target() const override { return m_target; }
    bool IsAtWork() const { return m_arrived; }

protected:
    WorkAction(Monster& dragon, DrawnObject& target);
    virtual void Begin() = 0; // it has arrived
    virtual bool Work() = 0;  // a frame of it; false: it is done

    Monster& m_dragon;
    engine::Ref<DrawnObject> m_target;

private:
    bool m_arrived = false;
};

} // namespace game
