#pragma once

#include "beings/dragons/MonsterStateID.h"
#include "engine/object/Ref.h"

namespace game {

class Being;
class DrawnObject;

// What a being does now. Its being owns it and lets it take a step each frame, until the step says that it is
// over or something ends it: the player, another order, the end of the being. Stop comes in any case, exactly
// once, and gives back all that the action had reserved.
class BeingAction {
public:
    virtual ~BeingAction() = default;
    BeingAction(const BeingAction&) = delete;

    virtual bool Step() = 0; // a frame; false: it is over
    virtual void Stop() {}
    // Whether it may end now, because others need the being. One that carries something must get rid of it.
    virtual bool TryInterrupt(bool /*allowForceDropOfItem*/) { return true; }

    virtual const char* Clip() const { return nullptr; }       // how that looks; null: as it stands and goes
    virtual DrawnObject* Target() const { return nullptr; }    // what it works on, goes to or fights
    virtual MonsterStateID MonsterState() const { return {}; } // as a dragon's state is called

protected:
    BeingAction() = default;
};

} // namespace game
