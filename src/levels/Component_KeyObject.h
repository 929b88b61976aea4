#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace game {

class Component_KeyIndicator;

// The silhouette of the key that fits a keyhole.
class Component_KeyObject : public engine::Component {
    COMPONENT(Component_KeyObject, engine::Component)

public:
    engine::Ref<Component_KeyIndicator> keyIndicator; // over it

    void MakeDead();
    void MakeAlive();
    void ValidUnlockPending(); // its key lies on it
    void ValidUnlockPending_Ended();

    void SetUpOnCreate() override;
    void OnDestroyed() override;

private:
    void LookLikeASilhouette();
    void AddIndicator();
};

} // namespace game
