#pragma once

#include "board/objects/ObjectPart.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace game {

class Component_KeyIndicator;

// The silhouette of the key that fits a keyhole.
class Component_KeyObject : public engine::Component, public ObjectPart {
    COMPONENT(Component_KeyObject, engine::Component)

public:
    engine::Ref<Component_KeyIndicator> keyIndicator; // over it

    void MakeDead();
    void MakeAlive();
    void ValidUnlockPending(); // its key lies on it
    void ValidUnlockPending_Ended();

    void SetUpOnCreate() override;
    void OnDestroyed() override;
    bool AllowsSelection() const override { return false; }

private:
    void LookLikeASilhouette();
    void GrowUntilKnown();
    void AddIndicator();
};

} // namespace game
